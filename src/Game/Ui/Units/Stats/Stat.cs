/*
 * Draws one row of name and value, and supplies Beside, which other views use to add a default
 * value in brackets.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One stat: its name, its value and, where it differs, its default value in brackets.</summary>
public sealed class Stat : Component
{
    private const string WithDefault = "{0} [00ff00]({1})[-]";

    private Label? m_labelName, m_labelValue;

    public static string Beside(string value, string? defValue) =>
        string.IsNullOrEmpty(defValue) || defValue == value ? value : Utils.Format(WithDefault, value, defValue);

    public void SetStat(string name, string value, string? defValue)
    {
        m_labelName.Print(name);
        m_labelValue.Print(Beside(value, defValue));
    }

    /// <summary>
    /// The raw values are compared first and Beside compares the texts again, so values that differ
    /// but read alike still show no default.
    /// </summary>
    public void SetStat(Stats.Stats stat, Stats.Stats? defStat) => SetStat(TextTable.Localization("STAT_" + stat.m_name), Stats.Stats.MakeString(stat),
        defStat is not null && defStat.m_curValue != stat.m_curValue ? Stats.Stats.MakeString(defStat) : null);
}
