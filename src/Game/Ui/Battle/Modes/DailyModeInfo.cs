using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Shows how many battles of a daily mode are left today.</summary>
public sealed class DailyModeInfo : Component
{
    private EDAILY_MODES m_mode;

    /// <summary>The time left of the day, shown when no battle is left; otherwise empty.</summary>
    private string m_dayEnd = "";

    public void SetMode(EDAILY_MODES mode)
    {
        m_mode = mode;
        UpdateInfo();
    }

    protected override void OnCreate() => Bus.Listen(Message.SYSTEM_NEW_DAY, UpdateInfo);

    public void UpdateInfo()
    {
        if (Manager.GetSystem<ModeSystem>() is not { } modes)
            return;
        var left = modes.GetRemainedCount(m_mode);
        m_dayEnd = modes.IsKnown && left == 0 ? DayEnd.TimeLeft : "";
        var text = modes.IsKnown
            ? TextTable.Format("DAILY_RUNS_LEFT", left, modes.GetMaxAvailableCount(m_mode))
            : TextTable.Localization("DAILY_RUNS_UNKNOWN");
        Get<Label>().Print(m_dayEnd.Length > 0 ? $"{text} · {TextTable.Format("DAY_ENDS_IN", m_dayEnd)}" : text);
    }

    protected override void OnUpdate()
    {
        if (m_dayEnd.Length > 0 && m_dayEnd != DayEnd.TimeLeft)
            UpdateInfo();
    }
}
