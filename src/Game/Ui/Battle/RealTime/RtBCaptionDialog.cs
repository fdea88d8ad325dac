namespace OVMod.UI;

/// <summary>The title before a live battle. It stays until the room starts the battle, and counts down the seconds that this takes at most.</summary>
public sealed class RtBCaptionDialog : CaptionDialog
{
    private MissionInfo? m_missionInfo;
    private int m_shownSeconds = -1;

    public override void SetScene(Scene.Scene scene)
    {
        m_missionInfo.OrNull()?.SetTitle(TextTable.Localization("RTB_UI_TITLE_1"));
        ShowSeconds();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        ShowSeconds();
    }

    private void ShowSeconds()
    {
        var seconds = Math.Max(0, (int)MathF.Ceiling(RtBManager.Instance.PlayWaitTime - (float)GameTime.Now));
        if (seconds == m_shownSeconds)
            return;
        m_shownSeconds = seconds;
        m_missionInfo.OrNull()?.SetComment(seconds > 0 ? TextTable.Format("RTB_UI_TITLE_2", seconds) : TextTable.Localization("UI_RTB_USER_WAIT"));
    }
}
