namespace OVMod.UI;

/// <summary>
/// The rewards of the daily check-in. Opened for a new one, it hands over to the day's own reward when it closes, and
/// whoever waits for it waits for that.
/// </summary>
public class CheckInRewardListDialog : Dialog
{
    private DailyRewardPanel? m_dailyRewardPanel;

    /// <summary>Today's place in the round of rewards; 0 when it was not told.</summary>
    private uint m_days;

    public void SetDays(uint days) => m_days = days;

    public override void Close()
    {
        if (!IsClosing && m_days != 0 && DialogManager.Open<CheckInRewardDialog>("CHECK_IN_REWARD_DIALOG") is { } reward)
        {
            reward.SetDays(m_days);
            reward.AddCloseCallback(OnCloseCallback);
            OnCloseCallback = null;
        }
        base.Close();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_dailyRewardPanel.OrNull()?.SetDays(m_days != 0 ? m_days : (uint)Prefs.GetInt(Prefs.Type.Player, "STORED_CHECK_IN_DAYS"));
    }
}
