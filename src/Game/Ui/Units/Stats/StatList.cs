/*
 * Fills rows with stats or ability totals, depending on the view mode, whenever the base class
 * asks for a redraw.
 */
namespace OVMod.UI;

/// <summary>Stats as rows of name and value, with the default in brackets where it differs.</summary>
public class StatList : StatRows<Stat>
{
    public void AddStat(Stats.Stats stat, Stats.Stats? defStat) => NextRow()?.SetStat(stat, defStat);

    public void AddStat(string textId, string value, string? defValue) => NextRow()?.SetStat(TextTable.Localization(textId), value, defValue);

    protected override void UpdateStatus()
    {
        Clear();
        // Ranges need at least two variants. A single variant takes the branches below, which work
        // because SetVariants also loads the first variant as the ordinary stat list.
        if (m_variants.Count > 1 && m_abilityView)
            foreach (var (textId, value) in Ranges(m_variants))
                AddStat(textId, value, null);
        else if (m_statList is not null && m_abilityView)
            foreach (var (now, def) in Abilities(m_statController, m_defStatList is null ? null : m_defStatController))
                AddStat(now.TextId, now.Text, def?.Text);
        else
            foreach (var stat in Shown(m_statList))
                AddStat(stat, m_defStatList?.Find(stat.m_statType));
        // Clear only resets the count of used rows, so this call is what hides rows left over from
        // a longer list.
        Alignment();
    }
}
