/*
 * Describes a buff as the reference data has it; nothing here counts down its time or changes a
 * unit. Load fills the object from the current row of a query, stats included, while Name and
 * Comment look up their texts by tag when they are read. TeamBonus and Technique store a buff's id
 * and get the object through BuffTable.Instance.Find.
 */
namespace OVMod.Data;

/// <summary>A timed change of a unit's stats, and the abnormal state it causes.</summary>
public sealed class Buff : Row
{
    public enum BuffCategory
    {
        NONE,
        SYSTEM,
        BUFF,
        DEBUFF,
    }

    public enum Abnormal
    {
        NONE,
        INVINCIBLE,
        CURE,
        DISPEL,
        CHAOS,
        STUN,
        SLOW,
        PUSH,
        PUSH_STUN,
        PUSH_SLOW,
        PUSH_CHAOS,
        PULL,
        PULL_STUN,
        PULL_SLOW,
    }

    /// <summary>
    /// A Technique row carries this value, not the buff, so techniques with different targets can
    /// use one buff.
    /// </summary>
    public enum Target
    {
        SELF,
        TEAM,
        ENEMY,
        NONE,
    }

    private string m_nameTag = "";
    private string m_commentTag = "";

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public BuffCategory Category { get; private set; }
    /// <summary>Buffs of one kind can be removed together.</summary>
    public string Type { get; private set; } = "";
    public string Icon { get; private set; } = "";
    /// <summary>The effect template shown while the buff runs.</summary>
    public string FxPrefab { get; private set; } = "";
    public float Duration { get; private set; }
    public Abnormal AbnormalType { get; private set; }
    public float AbnormalIntensity { get; private set; }
    public int Grade => 0;
    public Stats.Collection StatList { get; } = new();

    public string Name => TextTable.Localization(m_nameTag);
    public string Comment => TextTable.Localization(m_commentTag);
    public bool IsDebuff => Category == BuffCategory.DEBUFF;

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Category = row.Enum("CATEGORY", BuffCategory.NONE);
        Type = row.String("TYPE");
        Icon = row.String("ICON");
        FxPrefab = row.String("FX");
        Duration = row.Float("DURATION");
        AbnormalType = row.Enum("ABNORMAL_TYPE", Abnormal.NONE);
        AbnormalIntensity = row.Float("ABNORMAL_INTENSITY");
        m_nameTag = row.String("NAME_TAG");
        m_commentTag = row.String("COMMENT_TAG");
        StatList.Load(row);
        return true;
    }
}

public sealed partial class BuffTable : GenericTable<BuffTable, Buff>
{
    /// <summary>
    /// Must name the column that Load puts in Id: Find keeps a row under the key it searched for,
    /// AddData under Key.
    /// </summary>
    public override string KeyField => "ID";
}
