/*
 * Fills a fixed set of label rows with the stats of one item and their differences from another.
 * Show gathers the stat types of both items, then ShowRow prints one type a row.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>An item's values, one a row, and how they differ from those of another.</summary>
public sealed partial class ItemStatRows : Component
{
    private static readonly Color s_better = Color.Parse("#5BE08A"), s_worse = Color.Parse("#FF5A4F");

    /// <summary>
    /// The arrays run in parallel: one index means the same row in each, so their lengths must
    /// match.
    /// </summary>
    private Label[] m_names = [], m_values = [], m_differences = [];

    public void Show(Instance.Item? item, Instance.Item? other)
    {
        // Both references are updated before the stat lists are read below.
        item?.UpdateReference();
        other?.UpdateReference();
        var types = new List<Stats.Type>();
        foreach (var stat in item?.FinalStatList ?? [])
            types.Add(stat.m_statType);
        // Stats found only on the other item follow at the end, so that a loss is listed too.
        foreach (var stat in other?.FinalStatList ?? [])
            if (!types.Contains(stat.m_statType))
                types.Add(stat.m_statType);
        for (var i = 0; i < m_names.Length; i++)
        {
            m_names[i].Node.Parent!.SetActive(i < types.Count);
            if (i < types.Count)
                ShowRow(i, types[i], item!.FinalStatList.GetValue(types[i]), other?.FinalStatList.GetValue(types[i]));
        }
    }

    private void ShowRow(int row, Stats.Type type, float value, float? other)
    {
        m_names[row].Text = TextTable.Localization("STAT_" + Stats.Stats.TYPE2STR(type));
        m_values[row].Text = Stats.Stats.MakeString(type, value, false);
        // The subtraction binds tighter than ??, so a missing other value gives 0 and hides the
        // label. 12 against 10 gives 2, in the better colour.
        var difference = value - other ?? 0;
        m_differences[row].Node.SetActive(difference != 0);
        m_differences[row].Text = (difference > 0 ? "+" : "-") + Stats.Stats.MakeString(type, difference, true).TrimStart('+');
        m_differences[row].Color = difference > 0 ? s_better : s_worse;
    }
}
