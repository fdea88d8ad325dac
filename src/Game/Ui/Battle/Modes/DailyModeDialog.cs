using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The episodes of a daily mode, in a row that scrolls. Late in the week it opens at the later episodes.</summary>
public abstract class DailyModeDialog : Dialog
{
    private const float LateWeekScroll = -990;

    private DailyModeInfo? m_modeInfo;
    private DayOfWeekInfo[] m_dayOfWeekInfoArray = [];
    private ScrollView? m_scrollView;

    protected abstract EDAILY_MODES Mode { get; }

    protected override void OnStart()
    {
        base.OnStart();
        if (Manager.GetSystem<ModeSystem>() is not { } modes)
            return;
        m_modeInfo.OrNull()?.SetMode(Mode);
        foreach (var entry in m_dayOfWeekInfoArray)
            entry.SetMode(modes.GetModeInfo(Mode));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (Manager.GetSystem<ModeSystem>()?.DayOfWeek is not (DayOfWeek.Thursday or DayOfWeek.Friday) || !m_scrollView.Alive())
            return;
        m_scrollView.MoveRelative(new Vector2(LateWeekScroll, 0));
        m_scrollView.RestrictWithinBounds(true);
    }
}
