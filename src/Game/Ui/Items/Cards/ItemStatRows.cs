/*
 * Fills a fixed set of label rows from two stat collections: Show merges their stat types and
 * hides spare rows, and ShowRow writes name, value and coloured difference.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>An item's values, one a row, and how they differ from those of another.</summary>
public sealed class ItemStatRows : Component
{
    private static readonly Color s_better = Color.Parse("#5BE08A"), s_worse = Color.Parse("#FF5A4F");

    private Label[] m_names = [], m_values = [], m_differences = [];

    public void Show(Stats.Collection? stats, Stats.Collection? other)
    {
        // The first collection's types come first, then those that only the other has; types
        // beyond the last row are dropped.
        var types = (stats ?? []).Concat(other ?? []).Select(stat => stat.m_statType).Distinct().ToList();
        for (var i = 0; i < m_names.Length; i++)
        {
            m_names[i].Node.Parent!.SetActive(i < types.Count);
            if (i < types.Count)
                ShowRow(i, types[i], stats?.GetValue(types[i]) ?? 0, other?.GetValue(types[i]));
        }
    }

    private void ShowRow(int row, Stats.Type type, float value, float? other)
    {
        m_names[row].Text = TextTable.Localization("STAT_" + Stats.Stats.TYPE2STR(type));
        m_values[row].Text = Stats.Stats.MakeString(type, value, false);
        // The subtraction binds tighter than ??, so a stat that the other lacks gives 0 and no
        // difference; 12 against 10 gives 2.
        var difference = value - other ?? 0;
        m_differences[row].Node.SetActive(difference != 0);
        m_differences[row].Text = (difference > 0 ? "+" : "-") + Stats.Stats.MakeString(type, difference, true).TrimStart('+');
        m_differences[row].Color = difference > 0 ? s_better : s_worse;
    }
}
