using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Says on its label what is left of a daily mode today.</summary>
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
        var left = modes.GetRemainedCount(m_mode);
        var textId = left == 0 && modes.HasTicketFor(m_mode) ? "DAILY_TAKES_TICKET" : "DAILY_RUNS_LEFT";
        Get<Label>().Print(TextTable.Format(textId, left, modes.GetMaxAvailableCount(m_mode)));
    }
}
