/*
 * Reads the prizes of the wheels and picks those that suit a player. GetList with a type and a
 * level filters the table's full list in memory and keeps its order. A prize stores just the id of
 * its article, which GetReward resolves.
 */
using System.Globalization;

namespace OVMod.Data;

/// <summary>A prize on the wheel.</summary>
public sealed class RouletteReward : Row
{
    public override string? Key => Id.ToString(CultureInfo.InvariantCulture);

    public uint Id { get; private set; }
    /// <summary>The wheel that it is on.</summary>
    public uint Type { get; private set; }
    /// <summary>
    /// Both level bounds are inclusive: a prize with 10 and 20 is offered at level 10 and at level
    /// 20, but not at 21.
    /// </summary>
    public uint MInLevel { get; private set; }
    public uint MaxLevel { get; private set; }
    public uint Pattern { get; private set; }
    public string Article { get; private set; } = "";
    public uint Min { get; private set; }
    public uint Max { get; private set; }

    /// <summary>
    /// Looked up at each access and not stored; null if ArticleTable has no such id.
    /// </summary>
    public Article? GetReward => ArticleTable.Instance.Find(Article);

    public override bool Load(Query row)
    {
        Id = row.UInt("ID");
        Type = row.UInt("TYPE");
        MInLevel = row.UInt("MIN_LEVEL");
        MaxLevel = row.UInt("MAX_LEVEL");
        Pattern = row.UInt("PATTERN");
        Article = row.String("ARTICLE");
        Min = row.UInt("MIN");
        Max = row.UInt("MAX");
        return true;
    }
}

public sealed class RouletteRewardTable : GenericTable<RouletteRewardTable, RouletteReward>
{
    public override string KeyField => "_ID";

    /// <summary>The prizes of a wheel for a player's level, in their order on it.</summary>
    public List<RouletteReward> GetList(uint type, uint level) =>
        GetList().FindAll(prize => prize.Type == type && prize.MInLevel <= level && level <= prize.MaxLevel);
}
