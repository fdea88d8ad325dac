using System.Globalization;

namespace OVMod.Data;

/// <summary>One upgrade step of a technique, the active skill that a technique item gives.</summary>
public sealed class Technique : Row
{
    /// <summary>The technique's own numbers that a description may name.</summary>
    public enum TechValueType
    {
        SKILL_DMG,
        HIT_NUM,
        UNKNOWN,
    }

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    /// <summary>The name of the icon; the ids of the name and the description contain it too.</summary>
    public string Icon { get; private set; } = "";
    public int Upgrade { get; private set; }
    public uint Grade { get; private set; }
    public string Implement { get; private set; } = "";
    public float CoolTime { get; private set; }
    /// <summary>Damage factor of each hit.</summary>
    public float DmgIncrease { get; private set; }
    public float UpValue { get; private set; }
    public int HitCount { get; private set; }
    public string Buff { get; private set; } = "";
    public Buff.Target BuffTarget { get; private set; }
    public string DescType { get; private set; } = "";

    public string Name => TextTable.Localization("SKILL_" + Icon);

    /// <summary>The description, with the values of this step in place of the names in braces.</summary>
    public string MakeDesc(uint upgrade)
    {
        var text = TextTable.Localization($"SKILL_{Icon}_DESC");
        var buff = BuffTable.Instance.Find(Buff);
        while (findTag(ref text, out var tag) is var at and >= 0)
            text = text.Insert(at, GetValueString(buff, tag));
        return text;
    }

    public string GetValueString(Buff? buff, string tag) => GetTechValueType(tag) switch
    {
        TechValueType.UNKNOWN when buff is null => "",
        TechValueType.UNKNOWN when tag == "DURATION" => GetBuffDuration(buff),
        TechValueType.UNKNOWN => GetFromBuff(buff, Stats.Stats.STR2TYPE(tag)),
        var type => GetFromTech(type),
    };

    public static TechValueType GetTechValueType(string tag) => tag switch
    {
        nameof(TechValueType.SKILL_DMG) => TechValueType.SKILL_DMG,
        nameof(TechValueType.HIT_NUM) => TechValueType.HIT_NUM,
        _ => TechValueType.UNKNOWN,
    };

    public string GetFromTech(TechValueType type) => type switch
    {
        // As floats, 0.7 × 3 is slightly less than 2.1; without the small addition the cast would give 209%.
        TechValueType.SKILL_DMG => $"{(int)(MathF.Abs(DmgIncrease * HitCount * 100) + 0.005f)}%",
        TechValueType.HIT_NUM => HitCount.ToString(CultureInfo.InvariantCulture),
        _ => "",
    };

    public static string GetFromBuff(Buff buff, Stats.Type statType) =>
        Stats.Stats.MakeString(statType, buff.StatList.GetValue(statType), true);

    public static string GetBuffDuration(Buff buff) => Utils.Format("{0}", buff.Duration);

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Icon = row.String("ICON");
        Upgrade = row.Int("UPGRADE");
        Grade = row.UInt("GRADE");
        Implement = row.String("IMPLEMENT");
        CoolTime = row.Float("COOLTIME");
        DmgIncrease = row.Float("DIC");
        UpValue = row.Float("UPGRADE_VALUE");
        HitCount = row.Int("HIT_NUM");
        Buff = row.String("BUFF") is var buff and not "NONE" ? buff : "";
        BuffTarget = row.Enum("TARGET", Data.Buff.Target.SELF);
        DescType = row.String("DESC");
        return true;
    }

    /// <summary>Removes the first name in braces from a text. Returns its position, or -1 if there is none. A brace that is not closed is plain text.</summary>
    private static int findTag(ref string text, out string tag)
    {
        var open = text.IndexOf('{');
        var close = open < 0 ? -1 : text.IndexOf('}', open);
        tag = close < 0 ? "" : text[(open + 1)..close];
        if (close < 0)
            return -1;
        text = text.Remove(open, close + 1 - open);
        return open;
    }
}

public sealed partial class TechniqueTable : GenericTable<TechniqueTable, Technique>
{
    private readonly Dictionary<(string, uint), Technique?> m_steps = [];

    public override string KeyField => "ID";

    /// <summary>The technique at an upgrade step.</summary>
    public Technique? Find(string id, uint upgrade)
    {
        if (id.Length == 0 || !DBMS.IsOpen)
            return null;
        if (!m_steps.TryGetValue((id, upgrade), out var step))
            m_steps.Add((id, upgrade), step = First("IID = ?1", id + upgrade.ToString(CultureInfo.InvariantCulture)));
        return step;
    }

    public override void Clear()
    {
        base.Clear();
        m_steps.Clear();
    }
}
