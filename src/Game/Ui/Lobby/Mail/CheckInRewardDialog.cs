namespace OVMod.UI;

/// <summary>Shows the reward of one day's check-in.</summary>
public class CheckInRewardDialog : Dialog
{
    private DailyRewardInfo? m_dailyInfo;
    private uint m_days;

    public void SetDays(uint days)
    {
        m_days = days;
        UpdateData();
    }

    public void UpdateData() => m_dailyInfo.OrNull()?.Initialize(m_days, 0);

    public void CheckedReward() => DialogManager.Message("DAILY_REWARD_COMMENT", () =>
    {
        if (this.Alive())
            Close();
    });

    /// <summary>Opens the list of all days again and passes the close callbacks on to it.</summary>
    public void OnAll()
    {
        if (DialogManager.Open<CheckInRewardListDialog>("CHECK_IN_REWARD_LIST_DIALOG") is { } list)
        {
            list.SetDays(m_days);
            list.AddCloseCallback(OnCloseCallback);
            OnCloseCallback = null;
        }
        Close();
    }
}
