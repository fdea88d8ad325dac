/*
 * Looks up one stat, chosen by m_statType, in the two controllers it is given and prints the
 * current value with the base value beside it.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows one stat of a unit, with its base value in brackets where that differs.</summary>
public sealed class SpecifyStatInfo : Component
{
    private Stats.Type m_statType;
    private Label? m_labelName, m_labelValue;
    private Stats.Stats? m_stat, m_statBase;

    public void SetStatControler(Stats.Controller? controller, Stats.Controller? baseController)
    {
        (m_stat, m_statBase) = (controller?.GetStat(m_statType), baseController?.GetStat(m_statType));
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_labelName.Print(TextTable.Localization("STAT_" + Stats.Stats.TYPE2STR(m_statType)));
        // Without the stat it prints a dash; without a base, the null makes Beside leave out the
        // brackets.
        m_labelValue.Print(m_stat is null ? "-" : Stat.Beside(Stats.Stats.MakeString(m_stat), m_statBase is null ? null : Stats.Stats.MakeString(m_statBase)));
    }
}
