/*
 * Offers a gift once the player has played long enough, and shows the time left until then.
 * UpdateInfo picks the gift by the player's ContactRewardCount and sets the time it needs;
 * OnUpdate then lets UpdateTime compare that with App.PlayTime. Claiming sends App.PlayDeltaTime
 * to the server, takes over the play time it returns and fills the dialog again before the reward
 * is shown.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Rewards for time spent in the game.</summary>
public class TimeRewardDialog : Dialog
{
    private ArticleInfo? m_rewardInfo;
    private Button? m_adsBtn;
    private Label? m_nameLabel, m_timeLabel;
    private DayEnd? m_dayEnd;
    /// <summary>
    /// True while the play time is still below m_coolTime; OnViewAd does nothing then.
    /// </summary>
    private bool m_bTimeUpdate;
    private uint m_coolTime, m_shownTime;

    public void UpdateInfo()
    {
        var number = PlayerManager.LocalPlayer?.ContactRewardCount ?? 0;
        var id = Configure.Instance.GetString(Utils.Format("CONTACT_REWARD_ASSET_{0}", number), "");
        var article = id.Length > 0 ? ArticleTable.Instance.Find(id) : null;
        m_rewardInfo.Reveal(article is not null);
        m_nameLabel.Reveal(article is not null);
        m_dayEnd.Reveal(article is null);
        // The zero cool time stops OnUpdate from calling UpdateTime, which would replace this text
        // and allow the button again.
        if (article is null)
        {
            (m_bTimeUpdate, m_coolTime) = (false, 0);
            m_timeLabel.Print(TextTable.Localization("TIME_REWARD_NOT"));
            m_adsBtn.Allow(false);
            return;
        }
        m_rewardInfo.OrNull()?.SetArticle(article, Settings.Number(Utils.Format("CONTACT_REWARD_AMOUNT_{0}", number), 0));
        m_coolTime = Settings.Number(Utils.Format("CONTACT_REWARD_TIME_{0}", number), 0);
        // Differs from any play time reached in practice, so that UpdateTime prints even within
        // the same second.
        m_shownTime = uint.MaxValue;
        UpdateTime();
    }

    public void OnViewAd()
    {
        if (m_bTimeUpdate)
            return;
        ServerCall.Send<SContactRecv>((http, answer) => http.ReqContactReward((uint)App.PlayDeltaTime, 1, answer), answer =>
        {
            (App.PlayTime, App.PlayDeltaTime) = (answer.PlayTime, 0);
            if (this.Alive())
                UpdateInfo();
            if (answer.DataAsset is { } reward)
                RewardDialog.Open(TextTable.Localization("LOBBY_PLAY_TIME"), reward);
        }, () => this.OrNull()?.Close());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.AD_WATCH_LIST, UpdateInfo); // follows a new count, as on a new day
        UpdateInfo();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_coolTime > 0) // also while a gift is due: at midnight the time begins anew
            UpdateTime();
    }

    private void UpdateTime()
    {
        var played = (uint)App.PlayTime;
        if (played == m_shownTime)
            return;
        m_shownTime = played;
        m_bTimeUpdate = played < m_coolTime;
        // Used only while waiting, since the unsigned difference has no meaning once the time is
        // up. With 300 needed and 175 played, 125 is printed as 02:05.
        var left = m_coolTime - played;
        m_timeLabel.Print(m_bTimeUpdate ? Utils.Format("{0} {1:00}:{2:00}", TextTable.Localization("TIME_REWARD_INFO"), left / 60, left % 60) : "");
        m_adsBtn.Allow(!m_bTimeUpdate);
    }
}
