using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Shows how many battles of a daily mode are left today.</summary>
public sealed class DailyModeInfo : Component
{
    private EDAILY_MODES m_mode;

    public void SetMode(EDAILY_MODES mode)
    {
        m_mode = mode;
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        if (Manager.GetSystem<ModeSystem>() is not { } modes)
            return;
        Get<Label>().Print(modes.IsValidList
            ? TextTable.Format("DAILY_RUNS_LEFT", modes.GetRemainedCount(m_mode), modes.GetMaxAvailableCount(m_mode))
            : TextTable.Localization("DAILY_RUNS_UNKNOWN"));
    }
}
