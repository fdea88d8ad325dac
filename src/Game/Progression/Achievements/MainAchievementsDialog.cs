using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The missions in the lobby. Daily missions can be replaced for crystals or by watching a clip.</summary>
public class MainAchievementsDialog : AchievementsDialog
{
    private const EWATCHAD_TYPE Clip = EWATCHAD_TYPE.WATCHAD_TYPE_RESETACHIEVE;
    private const float RoomBelow = 12, RoomForReset = 92;

    private Label? m_cashLabel, m_refreshCountLabel;
    private Button? m_cashButton;
    private ClipCountdown? m_clip;

    /// <summary>Says when the missions of the day or the week end.</summary>
    private DayEnd? m_dayEnd;
    private Node? m_refreshInfo;

    public override void UpdateList()
    {
        var isDaily = m_filter == "DAILY";
        if (m_scrollView?.Panel is { } panel)
            panel.Bottom = isDaily ? RoomForReset : RoomBelow;
        m_refreshInfo.Reveal(isDaily);
        m_dayEnd.Reveal(isDaily || m_filter == "WEEKLY");
        m_dayEnd.OrNull()?.Show("MISSIONS_NEXT", !isDaily);
        base.UpdateList();
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_cashLabel.Print(Utils.Format("{0} {1}", Prices.NewMissions, TextTable.Localization("ACHIEVEMENT_REFRESH")));
        m_refreshCountLabel.Print(Utils.Format("{0}: {1} / {2}", TextTable.Localization("ACHIEVEMENT_REWARD"),
            AchievementManager.Counters?.DailyReward ?? 0, Ach.Orders.MostRewards));
        var canReplace = CountNew() > 0;
        m_cashButton.Allow(canReplace);
        var clips = PlayerManager.LocalPlayer?.GetAdInfo(Clip);
        var hasClips = clips is not { } watched || watched.m_viewCount < watched.m_viewMaxCount;
        m_clip.OrNull()?.Show(clips?.m_endTime ?? default, TextTable.Localization(hasClips ? "ACHIEVEMENT_REFRESH" : "LOBBY_TOMORROW"), canReplace && hasClips);
    }

    public void OnCash()
    {
        if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, Prices.NewMissions) == true)
            AskToReplace(() => Send(1));
        else
            DialogManager.Notice("NOT_ENOUGH_CASH_POINTS");
    }

    public void OnAdBtn()
    {
        if (m_clip is { IsWaiting: true })
            return;
        AskToReplace(() =>
        {
            if (GoogleMobileAdsManager.IsValidInstance)
                GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => Send(0), null);
        });
    }

    /// <summary>Asks for new missions: 1 pays with crystals, 0 follows a watched clip.</summary>
    public static void Send(byte bCash) =>
        ServerCall.Send((http, answer) => http.ReqAchieveReset(bCash, answer), () => ClipCountdown.RequestCounters(Clip));

    /// <summary>How many missions that the player does not have today can come for others. Those whose reward waits to be collected stay.</summary>
    private static int CountNew()
    {
        if (AchievementManager.Counters is not { } missions || PlayerManager.LocalPlayer is not { } player)
            return 0;
        var staying = missions.GetAchievementList("DAILY").FindAll(static each => each.IsCompletion).ConvertAll(static each => each.Status);
        return Math.Min(Ach.Orders.Room(missions.DailyReward, staying), AchievementTable.Instance.GetListByCategory("DAILY", player.Level)
            .Count(row => missions.GetAchievement(row.Id) is null && (row.UnlockConstant is not { } constant || player.HasReached(constant))));
    }

    /// <summary>Asks before today's missions are replaced. A new day that begins meanwhile brings new ones anyway.</summary>
    private static void AskToReplace(Action replace)
    {
        var day = UCTime.Now;
        DialogManager.OptionalMessageIndirect(TextTable.Format("ACHIEVEMENT_REFRESH_NOTI", CountNew()), () =>
        {
            if (UCTime.IsToday(day))
                replace();
            else
                DialogManager.Notice("OV_RESET_DAILY_ACHIEVEMENTS");
        });
    }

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

    /// <summary>Asks for the clips' counters quietly: else their answer would take away the cover of the page's own report.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        ServerCall.Quietly(static () => ClipCountdown.RequestCounters(Clip));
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
}
