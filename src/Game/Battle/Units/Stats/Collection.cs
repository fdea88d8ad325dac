/*
 * Merges stats by name but looks them up by type, where the first match wins. The Add overloads
 * end in the one for a single stat, which sums into an entry of the same name or appends a new
 * object, so the source's own entry is not shared. The indexer, Find and the enumerator hand out
 * the stored entries themselves, and a change to one of those changes the list. Upgrade steps
 * leave the list alone: GetUpgradeStat returns the increase as a separate stat.
 */
using System.Collections;
using System.Text;
using OVMod.Data;

namespace OVMod.Stats;

/// <summary>
/// A list of stats with one entry a name, and optionally one kind that every upgrade step raises.
/// It is also the row of every stat table.
/// </summary>
public class Collection : Row, IEnumerable<Stats>
{
    private readonly List<Stats> m_statList = [];
    private string? m_id;
    private Type m_upgradeTargetStat = Type._UNKNOWN;
    private float m_upgradeIncreaseRate;

    public Collection()
    {
    }

    public Collection(Collection? src) => Add(src);

    public Collection(List<Stats>? src) => Add(src);

    public override string? Key => m_id;

    public int Count => m_statList.Count;

    /// <summary>
    /// The cast turns a negative index into a huge one, so one comparison covers both ends: -1
    /// becomes 4294967295 and gives null.
    /// </summary>
    public Stats? this[int index] => (uint)index < (uint)m_statList.Count ? m_statList[index] : null;

    /// <summary>The kind that upgrade steps raise; <see cref="Type._UNKNOWN"/> when none.</summary>
    public Type UpgradeTarget => m_upgradeTargetStat;

    public override bool Load(Data.Query row)
    {
        m_id = row.String("ID");
        m_statList.Clear();
        m_statList.AddRange(Stats.Load(row));
        // An unknown code leaves the list without an upgrade rule, like an empty one.
        m_upgradeTargetStat = Stats.STR2TYPE(row.String("UPGRADE_STAT"));
        // Without a target the rate keeps its former value, which GetUpgradeStat then does not
        // read.
        if (m_upgradeTargetStat != Type._UNKNOWN)
            m_upgradeIncreaseRate = (float)row.Double("UPGRADE_VALUE");
        return true;
    }

    public override void Clear()
    {
        m_id = null;
        m_statList.Clear();
    }

    public void Add(Stats? srcStat)
    {
        // A current value of 0 neither creates an entry nor touches an existing one.
        if (srcStat is null || srcStat.m_curValue == 0)
            return;
        foreach (var stat in m_statList)
        {
            if (stat.m_name != srcStat.m_name)
                continue;
            stat.Sum(srcStat);
            return;
        }
        m_statList.Add(new Stats(srcStat));
    }

    public void Add(Collection? src) => Add(src?.m_statList);

    public void Add(List<Stats>? src)
    {
        // By index: a list may be added to itself.
        for (var i = 0; i < (src?.Count ?? 0); i++)
            Add(src![i]);
    }

    public void Reset() => m_statList.Clear();

    public void Reset(Collection? list) => Reset(list?.m_statList);

    public void Reset(List<Stats>? list)
    {
        m_statList.Clear();
        Add(list);
    }

    public void Remove(Type type)
    {
        if (Find(type) is { } stat)
            m_statList.Remove(stat);
    }

    /// <summary>
    /// Replaces where Add would sum, and stores an entry even for a value of 0.
    /// </summary>
    public void SetValue(Type type, float value)
    {
        if (Find(type) is { } stat)
            stat.m_curValue = stat.m_maxValue = value;
        else
            m_statList.Add(new Stats(type, value));
    }

    /// <summary>
    /// Reads the maximum, not the current value; a missing kind counts as 0.
    /// </summary>
    public float GetValue(Type type) => Find(type)?.m_maxValue ?? 0;

    public Stats? Find(Type type)
    {
        foreach (var stat in m_statList)
            if (stat.m_statType == type)
                return stat;
        return null;
    }

    public void SetForceRate(float rate)
    {
        foreach (var stat in m_statList)
            stat.m_curValue = stat.m_maxValue = rate;
    }

    /// <summary>
    /// The second stat is a share on top of the first: maximums of 200 and 0.5 give 200 * 1.5 =
    /// 300.
    /// </summary>
    public static float CalculateStat(Stats dst, Stats additional) => dst.m_maxValue * (additional.m_maxValue + 1);

    public void Log()
    {
        Logger.Info("Stats Collection - id: " + m_id);
        foreach (var stat in m_statList)
            Logger.Info($" - Stat type: {Stats.TYPE2STR(stat.m_statType)}, value: {stat.m_curValue}");
    }

    /// <summary>What an upgrade step adds; null for step 0 and for lists that upgrades do not raise.</summary>
    public Stats? GetUpgradeStat(uint upgradeStep)
    {
        if (upgradeStep == 0 || m_upgradeTargetStat == Type._UNKNOWN)
            return null;
        // Only the increase, not the new total: a value of 100 with a rate of 0.25 gives 100 * (2
        // * 0.25) = 50 at step 2.
        return new Stats(m_upgradeTargetStat, GetValue(m_upgradeTargetStat) * (upgradeStep * m_upgradeIncreaseRate));
    }

    public static string MakeStatString(Collection statList, bool withCR)
    {
        var text = new StringBuilder();
        foreach (var stat in statList.m_statList)
        {
            if (stat.m_curValue == 0)
                continue;
            // Tests the text and not the position, so that a skipped first entry leaves no
            // separator at the start.
            if (text.Length > 0)
                text.Append(withCR ? '\n' : '/');
            text.Append(TextTable.Localization(stat.DisplayName)).Append(':').Append(Stats.MakeString(stat));
        }
        return text.ToString();
    }

    /// <summary>
    /// Returns the list's struct enumerator, so a foreach over a Collection allocates nothing.
    /// Adding or removing entries inside such a loop makes its next step throw.
    /// </summary>
    public List<Stats>.Enumerator GetEnumerator() => m_statList.GetEnumerator();

    IEnumerator<Stats> IEnumerable<Stats>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
