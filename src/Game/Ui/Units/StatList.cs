/*
 * Lists stats as rows cloned from a hidden template. UpdateStatus removes the old rows and builds
 * new ones, either five ability totals from the controllers or the non-zero stats that have a
 * localized name. Both ways get their rows from NewRow, which places them and records them in
 * m_statUIList so that Clear can destroy them.
 */
using OVMod.Data;
using OVMod.Stats;

namespace OVMod.UI;

/// <summary>Stats as rows, each a copy of one that the template holds.</summary>
public partial class StatList : StatInfo
{
    private Node? m_statPrefab;
    private bool m_displayZPoint;
    /// <summary>
    /// The step from one row to the next: with two rows present, the third is placed at (0, -40).
    /// </summary>
    private Vector2 m_offset = new(0, -20);
    private readonly List<Stat> m_statUIList = [];

    /// <summary>
    /// The template itself stays hidden; NewRow switches on each copy.
    /// </summary>
    protected override void OnCreate() => m_statPrefab.OrNull()?.SetActive(false);

    protected override void UpdateStatus()
    {
        Clear();
        if (m_statList is null)
            return;
        if (m_abilityView)
            AddAbilities(m_statController, m_defStatList is null ? null : m_defStatController);
        else
            foreach (var stat in m_statList)
                if (stat.m_curValue != 0 && TextTable.Localization("STAT_" + stat.m_name).Length > 0)
                    NewRow()?.SetStat(stat, m_defStatList?.Find(stat.m_statType));
    }

    protected override void Clear()
    {
        foreach (var row in m_statUIList)
            row.OrNull()?.Node.Destroy();
        m_statUIList.Clear();
    }

    /// <summary>
    /// A comparison value that is missing or 0 is passed as null. Without def, every row gets null
    /// there.
    /// </summary>
    private void AddAbilities(Controller now, Controller? def)
    {
        Add("ATTACK_POWER", now.TotalAttack, now.TotalAttackString, def is { TotalAttack: not 0 } ? def.TotalAttackString : null);
        Add("DEFENSE_POWER", now.TotalArmor, now.PhyscalArmorString, def is { TotalArmor: not 0 } ? def.PhyscalArmorString : null);
        Add("LIFE", now.MaxLife, now.MaxLifeString, def is { MaxLife: not 0 } ? def.MaxLifeString : null);
        Add("STAT_CRC", now.CriticalChance, now.CriticalChanceString, def is { CriticalChance: not 0 } ? def.CriticalChanceString : null);
        Add("STAT_DOC", now.DodgeChance, now.DodgeChanceString, def is { DodgeChance: not 0 } ? def.DodgeChanceString : null);

        void Add(string textId, float amount, string value, string? defValue)
        {
            // Amounts within 0.00001 of zero count as zero, and get a row only if m_displayZPoint
            // is set.
            if (m_displayZPoint || Math.Abs(amount) > 1e-5f)
                NewRow()?.SetStat(TextTable.Localization(textId), value, defValue);
        }
    }

    /// <summary>
    /// Returns null without a living template, or if the copy has no Stat; such a copy is destroyed
    /// so that it does not stay under this node. Callers then skip the row.
    /// </summary>
    private Stat? NewRow()
    {
        if (!m_statPrefab.Alive())
            return null;
        var copy = m_statPrefab.Clone(Node);
        if (copy.Get<Stat>() is not { } row)
        {
            copy.Destroy();
            return null;
        }
        // Uses the number of rows before this one is added, so the first row lies at the origin.
        copy.Position = new Vector3(m_offset * m_statUIList.Count, 0);
        copy.SetActive(true);
        m_statUIList.Add(row);
        return row;
    }
}
