using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Says on its label what is left of a daily mode today.</summary>
public sealed class DailyModeInfo : Component
{
    private EDAILY_MODES m_mode;

    public void UpdateInfo()
    {
        if (Manager.GetSystem<ModeSystem>() is not { } modes)
            return;
        var (textId, part, whole) = m_mode == EDAILY_MODES.BREAK_THROUGH
            ? ("DAILY_BAYS_DONE", (int)modes.GetModeInfo(m_mode).DailyBay, BThroughTable.Instance.GetList().Count)
            : ("DAILY_RUNS_LEFT", modes.GetRemainedCount(m_mode), modes.GetMaxAvailableCount(m_mode));
        Get<Label>().Print(Utils.SafeFormat(TextTable.Localization(textId), part, whole));
    }

    protected override void OnStart() => UpdateInfo();
}
