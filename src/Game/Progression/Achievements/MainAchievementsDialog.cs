using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>The lobby's missions. Those of the day can be replaced, for crystals or for a watched clip.</summary>
public class MainAchievementsDialog : AchievementsDialog
{
    private const EWATCHAD_TYPE Clip = EWATCHAD_TYPE.WATCHAD_TYPE_RESETACHIEVE;
    private const float RoomBelow = 12, RoomForReset = 88;

    private Label? m_cashLabel, m_adsLabel, m_refreshCountLabel;
    private Button? m_adsBtn;
    private Node? m_refreshInfo;
    private DateTime m_endTime;
    private bool m_tiemUpdate;
    private int m_shownSeconds = -1;

    private static int Price => Configure.Instance.GetInteger("DAILY_ACHIEVE_PRICE", 0);

    public override void UpdateList()
    {
        var isDaily = m_filter == "DAILY";
        if (m_scrollView?.Panel is { } panel)
            panel.Bottom = isDaily ? RoomForReset : RoomBelow;
        m_refreshInfo.Reveal(isDaily);
        base.UpdateList();
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_cashLabel.Print(Utils.Format("{0} {1}", Price, TextTable.Localization("ACHIEVEMENT_REFRESH")));
        m_refreshCountLabel.Print(Utils.Format("{0}: {1} / {2}", TextTable.Localization("ACHIEVEMENT_REWARD"),
            AchievementManager.Counters?.DailyReward ?? 0, Configure.Instance.GetInteger("DAILY_ACHIEVE_REWARD_MAX", 0)));
        m_endTime = PlayerManager.LocalPlayer?.GetAdInfo(Clip)?.m_endTime ?? default;
        m_tiemUpdate = UCTime.Now < m_endTime;
        m_shownSeconds = -1;
        if (m_adsBtn.Alive())
            m_adsBtn.Enabled = !m_tiemUpdate;
        if (m_adsLabel.Alive())
            m_adsLabel.Color = m_tiemUpdate ? new Color(0.5f, 0.5f, 0.5f) : new Color(1, 1, 1);
        if (m_tiemUpdate)
            ShowWait();
        else
            m_adsLabel.Print(TextTable.Localization("ACHIEVEMENT_REFRESH"));
    }

    public void OnCash()
    {
        if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, Price) == true)
            DialogManager.OptionalMessage("ACHIEVEMENT_REFRESH_NOTI", () => Send(1));
        else
            DialogManager.Notice("NOT_ENOUGH_CASH_POINTS");
    }

    public void OnAdBtn()
    {
        if (m_tiemUpdate)
            return;
        DialogManager.OptionalMessage("ACHIEVEMENT_REFRESH_NOTI", () =>
        {
            if (GoogleMobileAdsManager.IsValidInstance)
                GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => Send(0), null);
        });
    }

    /// <summary>1 pays, 0 has watched a clip.</summary>
    public static void Send(byte bCash) => HttpNetworkManager.Instance?.ReqAchieveReset(bCash, _ => AskForClips());

    public void UpdateDailyAchievements()
    {
        UpdateList();
        DialogManager.Message("OV_RESET_DAILY_ACHIEVEMENTS");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.AD_WATCH_LIST, UpdateInfo);
    }

    protected override void OnStart()
    {
        base.OnStart();
        AskForClips();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        if (PlayerManager.LocalPlayer?.IsAvailableAchievements == true || DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG") is not { } guide)
            return;
        guide.SetMessage("ACHIEVEMENTS_EXPLAIN");
        guide.AddCloseCallback(() =>
        {
            if (this.Alive() && !TryBackKey())
                Close();
        });
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_tiemUpdate)
            return;
        if (UCTime.Now < m_endTime)
            ShowWait();
        else
            UpdateInfo();
    }

    private void ShowWait()
    {
        var left = Math.Max(0, (int)(m_endTime - UCTime.Now).TotalSeconds);
        if (left == m_shownSeconds)
            return;
        m_shownSeconds = left;
        m_adsLabel.Print(Utils.Format("{0:00}:{1:00}", left / 60, left % 60));
    }

    private static void AskForClips() => HttpNetworkManager.Instance?.ReqRecvWatchadReward(Clip, 0, 0, null);
}
