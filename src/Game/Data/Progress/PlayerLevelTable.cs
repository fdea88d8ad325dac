/*
 * Holds the player levels, with the total experience at which each begins, and the rewards tied to
 * levels. Each row fills itself from a query, and its table hands it out: levels sorted upward,
 * rewards filtered by level on each call. Progress is the share of the experience between two
 * level starts: with starts at 100 and 300, a total of 150 gives 0.25.
 */
using System.Globalization;

namespace OVMod.Data;

public sealed class PlayerLevel : Row
{
    public override string? Key => Level.ToString(CultureInfo.InvariantCulture);

    public uint Level { get; private set; }
    /// <summary>The total experience at which the level begins.</summary>
    public uint Exp { get; private set; }
    public uint TechPoints { get; private set; }

    /// <summary>The progress from one level to the next; 1 when either is missing.</summary>
    public static float CalculateRelative(long curExp, PlayerLevel? curInfo, PlayerLevel? nextInfo) =>
        curInfo is null || nextInfo is null ? 1 : (float)(curExp - curInfo.Exp) / (nextInfo.Exp - curInfo.Exp);

    public override bool Load(Query row)
    {
        Level = row.UInt("_LEV");
        Exp = row.UInt("_EXP");
        TechPoints = row.UInt("_TECH_POINTS");
        return true;
    }
}

public sealed class PlayerLevelTable : GenericTable<PlayerLevelTable, PlayerLevel>
{
    public override string KeyField => "_LEV";

    /// <summary>All levels from the first up.</summary>
    public List<PlayerLevel> List => [.. Values.Order(Comparer<PlayerLevel>.Create(CompareFunc))];

    public static int CompareFunc(PlayerLevel a, PlayerLevel b) => (int)(a.Level - b.Level);

    /// <summary>
    /// The descending order does not reach callers of List, which sorts upward by itself.
    /// </summary>
    public override bool LoadFromSQL() => LoadAll(" ORDER BY _LEV DESC");
}

/// <summary>A reward for reaching a player level.</summary>
public sealed class PlayerLevelReward : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public int Level { get; private set; }
    public string Div { get; private set; } = "";
    public string Type { get; private set; } = "";
    public string Value { get; private set; } = "";

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Level = row.Int("PLAYER_LEV");
        Div = row.String("REWARD_DIV");
        Type = row.String("REWARD_TYPE");
        Value = row.String("REWARD_VALUE");
        return true;
    }
}

public sealed class PlayerLevelRewardTable : GenericTable<PlayerLevelRewardTable, PlayerLevelReward>
{
    public override string KeyField => "ID";

    public override bool LoadFromSQL() => LoadAll();

    /// <summary>
    /// Scans all rewards and returns a new list, empty when the level has none.
    /// </summary>
    public List<PlayerLevelReward> GetList(uint level) => [.. Values.Where(reward => reward.Level == level)];

    /// <summary>
    /// Takes the first reward of the type at that level and parses its text as a whole number. -1
    /// means that there is no such reward; text that is no integer throws.
    /// </summary>
    public int GetValue(uint level, string type) =>
        GetList(level).Find(reward => reward.Type == type) is { } found ? int.Parse(found.Value, CultureInfo.InvariantCulture) : -1;
}
