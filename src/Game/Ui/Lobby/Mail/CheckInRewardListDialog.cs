namespace OVMod.UI;

/// <summary>
/// Lists the rewards of the daily check-in. After a new check-in, closing it opens the day's own reward, which also takes
/// over the close callbacks.
/// </summary>
public class CheckInRewardListDialog : Dialog
{
    private DailyRewardPanel? m_dailyRewardPanel;

    /// <summary>The day of the new check-in in the round of rewards; 0 if there was none.</summary>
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
