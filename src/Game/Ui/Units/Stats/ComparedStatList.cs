using OVMod.Stats;

namespace OVMod.UI;

/// <summary>The stats of one collection (before) beside those of another (after). Only setting the after side redraws.</summary>
public sealed class ComparedStatList : StatRows<ComparedStat>
{
    /// <summary>The data of one row; 1 is the side before, 2 the side after.</summary>
    public sealed class StatsElement(string name, Stats.Type type, string zero)
    {
        public readonly string m_name = name;
        public readonly Stats.Type m_type = type;
        public double m_value1, m_value2;
        public string m_value1Str = zero, m_value2Str = zero;

        /// <summary>Whether the value after runs up from the one before.</summary>
        public bool m_runs;

        /// <summary>Null without a default that reads differently.</summary>
        public string? m_defValue1Str, m_defValue2Str;
    }

    private readonly List<StatsElement> m_statElementList = [];
    private readonly Controller m_comparePreview = new(), m_compareDefStatController = new();
    private Controller m_compareStatController;
    private Collection? m_compareStatList, m_compareDefStatList;

    public ComparedStatList() => m_compareStatController = m_comparePreview;

    protected override bool MarksWear => false;

    public void SetCompareStatList(Collection? statList, Collection? defStatList)
    {
        (m_compareStatList, m_compareDefStatList, m_compareStatController) = (statList, defStatList, m_comparePreview);
        Load(m_compareStatController, statList, m_statController.Level);
        Load(m_compareDefStatController, defStatList, 1);
        ComparedUpdateStatus();
    }

    /// <summary>Sets both sides at once, without defaults, with the values that they have at the given level.</summary>
    public void Compare(Collection? before, Collection? after, uint level)
    {
        SetLevel(level);
        SetStatList(before);
        SetCompareStatList(after, null);
    }

    /// <summary>Shows what a unit has now beside what it will have after a change, each with its items, its set and its wear.</summary>
    public void Compare(Instance.Character unit, Instance.Character.Change change)
    {
        SetStatList(unit);
        (m_defStatList, m_compareDefStatList, m_compareStatController) = (null, null, unit.StatsAfter(change));
        m_compareStatList = m_compareStatController.StatList;
        ComparedUpdateStatus();
    }

    /// <summary>Shows new stats. Their values run up from those that are shown now.</summary>
    public void RunUp(Action show)
    {
        var shown = m_statElementList.ToDictionary(row => row.m_name);
        show();
        foreach (var row in m_statElementList)
            if (shown.TryGetValue(row.m_name, out var before))
            {
                (row.m_runs, row.m_value1, row.m_value1Str) = (true, before.m_value1, before.m_value1Str);
                ShowDifference(row);
            }
        Alignment();
    }

    public void ClearOtherStatList() => SetCompareStatList(null, null);

    /// <summary>Rebuilds all rows. Without an after side, both columns show the before side.</summary>
    public void ComparedUpdateStatus()
    {
        Clear();
        if (m_statList is not null && m_abilityView)
        {
            foreach (var (now, def) in Abilities(m_statController, m_defStatList is null ? null : m_defStatController))
                AddStat(now.TextId, now.Value, now.Text, def?.Text, Stats.Type._UNKNOWN);
            var after = m_compareStatList is null ? m_statController : m_compareStatController;
            foreach (var (now, def) in Abilities(after, m_compareDefStatList is null ? null : m_compareDefStatController))
                AddOtherStat(now.TextId, now.Value, now.Text, def?.Text, Stats.Type._UNKNOWN);
        }
        else if (m_statList is not null)
        {
            foreach (var stat in Shown(m_statList))
                AddStat(stat, m_defStatList?.Find(stat.m_statType));
            foreach (var stat in Shown(m_compareStatList ?? m_statList))
                AddOtherStat(stat, m_compareDefStatList?.Find(stat.m_statType));
        }
        foreach (var row in m_statElementList)
            ShowDifference(row);
        Alignment();
    }

    public void AddStat(Stats.Stats stat, Stats.Stats? defStat) => AddStat(stat.DisplayName, stat.m_curValue, TextOf(stat)!, TextOf(defStat), stat.m_statType);

    public void AddOtherStat(Stats.Stats stat, Stats.Stats? defStat) =>
        AddOtherStat(stat.DisplayName, stat.m_curValue, TextOf(stat)!, TextOf(defStat), stat.m_statType);

    public void AddStat(string statName, double value, string text, string? defText, Stats.Type type)
    {
        var row = Append(statName, type);
        (row.m_value1, row.m_value1Str, row.m_defValue1Str) = (value, text, defText == text ? null : defText);
    }

    /// <summary>Sets the after side of the row of that name, or appends a row that has only this side.</summary>
    public void AddOtherStat(string statName, double value, string text, string? defText, Stats.Type type)
    {
        var row = m_statElementList.Find(known => known.m_name == statName) ?? Append(statName, type);
        (row.m_value2, row.m_value2Str, row.m_defValue2Str) = (value, text, defText == text ? null : defText);
    }

    public override void Alignment()
    {
        base.Clear();
        foreach (var element in m_statElementList)
            NextRow()?.SetComparedStats(element);
        base.Alignment();
    }

    protected override void UpdateStatus() { }

    protected override void Clear() => m_statElementList.Clear();

    private static string? TextOf(Stats.Stats? stat) => stat is { m_curValue: not 0 } ? Stats.Stats.MakeString(stat) : null;

    /// <summary>Writes both values with more digits if they would read alike, or differ by less than one: 7.2 and 7.5 are not 7 and 8.</summary>
    private static void ShowDifference(StatsElement row)
    {
        var difference = Math.Abs(row.m_value2 - row.m_value1);
        if (row.m_type == Stats.Type._UNKNOWN || difference == 0 || (difference >= 1 && row.m_value1Str != row.m_value2Str))
            return;
        var isShare = row.m_value1Str.Contains('%', StringComparison.Ordinal);
        var digits = 0;
        do
        {
            var form = $"{{0:{(isShare ? "p" : "n")}{++digits}}}";
            (row.m_value1Str, row.m_value2Str) = (Utils.Format(form, row.m_value1), Utils.Format(form, row.m_value2));
        }
        while (digits < 3 && row.m_value1Str == row.m_value2Str);
    }

    private StatsElement Append(string statName, Stats.Type type)
    {
        m_statElementList.Add(new StatsElement(statName, type, Stats.Stats.MakeString(type, 0, false)));
        return m_statElementList[^1];
    }
}
