/*
 * Builds a row for each compared value by cloning m_statPrefab and letting ComparedStat fill it
 * in. The first list goes in through SetStatList, the second through SetCompareStatList, which
 * ends by drawing. ComparedUpdateStatus discards the old rows, then takes either five totals from
 * the controllers or the single stats of the lists. UpdateStatus is empty, so after a change to
 * the first list alone, ComparedUpdateStatus has to be called to renew the rows.
 */
using OVMod.Engine.Ui;
using OVMod.Stats;

namespace OVMod.UI;

/// <summary>What something changes: each value before and after.</summary>
public sealed class ComparedStatList : StatInfo
{
    private Node? m_statPrefab;
    private bool m_displayZPoint;
    private Vector2 m_offset = new(0, -20);
    private readonly List<Node> m_statUIList = [];
    private readonly Controller m_compareStatController = new();
    private Collection? m_compareStatList;

    public void SetCompareStatList(Collection? statList, Collection? defStatList)
    {
        m_compareStatList = statList;
        Load(m_compareStatController, statList, m_statController.Level);
        ComparedUpdateStatus();
    }

    /// <summary>Both sides at once, as they would be at a level.</summary>
    public void Compare(Collection? before, Collection? after, uint level)
    {
        // SetCompareStatList reads the level of m_statController and draws the rows, so the level
        // and the first list have to be set before it.
        SetLevel(level);
        SetStatList(before);
        SetCompareStatList(after, null);
    }

    public void ClearOtherStatList() => SetCompareStatList(null, null);

    public void ComparedUpdateStatus()
    {
        Clear();
        if (m_statList is null)
            return;
        if (m_abilityView)
        {
            Controller before = m_statController, after = m_compareStatList is null ? before : m_compareStatController;
            Add("ATTACK_POWER", before.TotalAttack, after.TotalAttack, before.TotalAttackString, after.TotalAttackString);
            Add("DEFENSE_POWER", before.PhyscalArmor, after.PhyscalArmor, before.PhyscalArmorString, after.PhyscalArmorString);
            Add("LIFE", before.MaxLife, after.MaxLife, before.MaxLifeString, after.MaxLifeString);
            Add("STAT_CRC", before.CriticalChance, after.CriticalChance, before.CriticalChanceString, after.CriticalChanceString);
            Add("STAT_DOC", before.DodgeChance, after.DodgeChance, before.DodgeChanceString, after.DodgeChanceString);
            return;
        }
        // Without a second list each stat is compared with itself and shows no change. A stat
        // missing from the second list goes to 0.
        foreach (var stat in m_statList)
            AddStat(stat.m_statType, stat.m_curValue, (m_compareStatList ?? m_statList).Find(stat.m_statType)?.m_curValue ?? 0);
        // Stats found only in the second list follow and start from 0: a new stat of 5 gives a row
        // from 0 to 5.
        if (m_compareStatList is not null)
            foreach (var stat in m_compareStatList)
                if (m_statList.Find(stat.m_statType) is null)
                    AddStat(stat.m_statType, 0, stat.m_curValue);
    }

    protected override void OnCreate() => m_statPrefab.Reveal(false);

    protected override void OnStart() => m_started = true;

    protected override void UpdateStatus() { }

    protected override void Clear()
    {
        foreach (var row in m_statUIList)
            row.Destroy();
        m_statUIList.Clear();
    }

    private void AddStat(Stats.Type type, float before, float after)
    {
        // A stat that is zero on both sides gets no row, whatever m_displayZPoint says, so that
        // flag matters only for the five totals.
        if (before != 0 || after != 0)
            Add("STAT_" + Stats.Stats.TYPE2STR(type), before, after, Stats.Stats.MakeString(type, before, false), Stats.Stats.MakeString(type, after, false));
    }

    private void Add(string textId, double before, double after, string beforeText, string afterText)
    {
        if (!m_statPrefab.Alive() || (!m_displayZPoint && before == 0 && after == 0))
            return;
        var row = m_statPrefab.Clone(Node);
        // The number of rows so far is the index of this one: with the default offset the third
        // row stands at (0, -40).
        row.Position = new Vector3(m_offset * m_statUIList.Count, 0);
        row.SetActive(true);
        row.Get<ComparedStat>()?.SetComparedStats(TextTable.Localization(textId), before, after, beforeText, afterText);
        m_statUIList.Add(row);
    }
}

/// <summary>A row of it. More counts as better.</summary>
public sealed class ComparedStat : Component
{
    private Label? m_labelName, m_labelValue1, m_labelValue2;
    private Sprite? m_indicatorSprite;

    public void SetComparedStats(string name, double before, double after, string beforeText, string afterText)
    {
        // The numbers are compared, not the texts, so a difference too small to show in the text
        // still colours the row.
        var (code, color) = after > before ? ("[00FFFF]", new Color(0, 1, 1)) : after < before ? ("[ff0000]", new Color(1, 0, 0)) : ("[ffffff]", Color.White);
        if (m_labelName.Alive())
            m_labelName.Text = name;
        if (m_labelValue1.Alive())
            m_labelValue1.Text = beforeText;
        if (m_labelValue2.Alive())
            m_labelValue2.Text = $"{code}{afterText}[-]";
        if (m_indicatorSprite.Alive())
            m_indicatorSprite.Color = color;
    }
}
