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
        if (Manager.GetSystem<ModeSystem>() is { } modes)
            Get<Label>().Print(Utils.SafeFormat(TextTable.Localization("DAILY_RUNS_LEFT"), modes.GetRemainedCount(m_mode), modes.GetMaxAvailableCount(m_mode)));
    }

    protected override void OnStart() => UpdateInfo();
}
