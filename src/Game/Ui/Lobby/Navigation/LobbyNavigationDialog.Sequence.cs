using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.Social;
using OVMod.SubSystem;

namespace OVMod.UI;

// The steps that run one after another when the lobby opens, such as daily rewards and news. A step that fails does not
// stop the next one. The bar's buttons stay covered until the last step has ended.
public partial class LobbyNavigationDialog
{
    private const string GuideName = "COMMON_GUIDE_DIALOG", ToldMissions = "TOLD_MISSIONS";

    private static bool s_webNotice = true, s_webCampaign = true;

    /// <summary>When the server last answered whether there is a welcome gift.</summary>
    private static DateTime s_rookieCheck;

    private Sequencer? m_sequencer;

    /// <summary>Whether a chapter of the tutorial was started. The steps after it are then skipped.</summary>
    private bool m_processedTutorial;

    /// <summary>Whether this visit has begun with a page of the diary. Completed missions are then pointed out at the next one.</summary>
    private bool m_hasTold;

    /// <summary>The battle that was chosen before a lesson.</summary>
    private Stage? m_postponedStage;

    /// <summary>The page to which the lesson has led.</summary>
    private string? m_lessonPage;

    /// <summary>The button that leads to that battle after the lesson.</summary>
    private Node? m_goOn;

    /// <summary>The unit with which the player comes from the proving ground.</summary>
    private Instance.Character? m_triedUnit;

    /// <summary>Whether all steps have ended.</summary>
    public bool IsSequenceCompleted { get; private set; }

    private Sequencer.Processor[] Steps =>
    [
        SeqProcTcpChannelConnect,
        SeqProcNotice,
        SeqProcRookie,
        SeqProcProductList,
        SeqProcAd,
        SeqProcDiary,
        SeqProcAchievementsList,
        SeqProcAchievements,
        SeqProcPlayerLevel,
        SeqProcTutorial,
        SeqProcDailyAttend,
        SeqUpdateMailList,
        SeqProcBoostingCampaign,
    ];

    public bool StartSequencedProcess(Action? endCallback, params Sequencer.Processor[] processorList)
    {
        m_sequencer = new Node("[Sequence processor]", Node).Add<Sequencer>();
        m_sequencer.Initialize(OnEndSequenceProcessor);
        foreach (var processor in processorList)
            m_sequencer.AddProcessor(processor);
        m_sequencer.Run();
        return true;
    }

    private static bool SeqProcTcpChannelConnect(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (ChannelManager.Instance.IsInRoom)
            return true;
        ChannelManager.Instance.EnsureRoom(_ => next());
        return false;
    }

    private static bool SeqProcNotice(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Ask((http, answer) => http.ReqScrollNotice(answer), next);

    private static bool SeqProcRookie(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (PlayerManager.LocalPlayer is not { RookieDays: 0 } && UCTime.IsToday(s_rookieCheck))
            return true;
        return Ask(CheckRookie, next, "ROOKIE_CHECK_IN_REWARD_LIST_DIALOG");
    }

    private static bool CheckRookie(HttpNetworkManager http, ReceiveCallback done) => http.ReqRookieCheck(answer =>
    {
        if (answer.isSuccess)
            s_rookieCheck = UCTime.Now;
        done(answer);
    });

    private static bool SeqProcProductList(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (Manager.GetSystem<Store>() is not { } store)
            return true;
        store.UpdateList(_ => next());
        return false;
    }

    private static bool SeqProcAd(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Ask((http, answer) => http.ReqRecvWatchadList(answer), next);

    /// <summary>
    /// False when the player is on his way to the next battle or to the store, or was quick and has opened a page already. What
    /// can wait is then told at his next visit.
    /// </summary>
    public bool TellsNews => !IsSequenceCompleted && !Scene.Play.IsGoingOn && !MainStoreDialog.IsReserved && CurrentPage == m_defaultPage;

    /// <summary>True when the player comes from a battle whose button leads on to another page than home.</summary>
    private bool IsLedOn => Scene.Play.Stage is not null || m_triedUnit is not null || FriendSystem.Instance is { VisitTarget.Length: > 0 }
        || Configure.LastPlayMode is "SIEGEWAR" or "RVR" or "PVP_TEAMPLAY" or "PVP_TAGMATCH";

    /// <summary>Shows the diary's newest page, if it is unread. Older pages that were passed over stay in the diary with their rewards.</summary>
    private bool SeqProcDiary(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (!TellsNews || AchievementManager.Counters?.GetNewestStory() is not { IsCompletion: true } story || DialogManager.Open<StoryDialog>("STORY_DIALOG") is not { } dialog)
            return true;
        m_hasTold = true;
        dialog.SetAchievement(story);
        dialog.AddCloseCallback(() => next());
        return false;
    }

    private static bool SeqProcAchievementsList(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (AchievementManager.Counters is not { IsValid: false } achievements)
            return true;
        achievements.Initialize(() => next(), () => next());
        return false;
    }

    /// <summary>
    /// Points out completed missions, once the player knows that page, and each mission once. The next step follows when the
    /// guide is closed or, if its button was pressed, when the missions are closed.
    /// </summary>
    private bool SeqProcAchievements(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (!TellsNews || IsLedOn || m_hasTold || PlayerManager.LocalPlayer?.IsAvailableAchievements != true || !HasNewlyCompletedMission()
            || DialogManager.Open<GuideDialog>(GuideName) is not { } guide)
            return true;
        Dialog? missions = null;
        guide.SetMessage("CHECK_YOUR_MISSION");
        guide.SetFucntions(() => missions = DialogManager.Open("ACHIEVEMENTS_DIALOG"), "CONFIRM");
        guide.AddCloseCallback(() =>
        {
            if (missions is { IsClosing: false } && missions.Alive())
                missions.AddCloseCallback(() => next());
            else
                next();
        });
        return false;
    }

    /// <summary>True when a mission was completed since the last call. What was told is remembered over restarts.</summary>
    private static bool HasNewlyCompletedMission()
    {
        var told = Prefs.GetString(Prefs.Type.Player, ToldMissions).Split(',');
        var completed = AchievementManager.Counters?.GetCompletedAchievements(null).Select(each => each.Id).ToList() ?? [];
        Prefs.SetString(Prefs.Type.Player, ToldMissions, string.Join(',', completed));
        return completed.Except(told).Any();
    }

    private bool SeqProcPlayerLevel(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (!TellsNews || PlayerManager.LocalPlayer?.IsLevelUp != true || DialogManager.Open("LEVEL_UP_NOTI_DIALOG") is not { } dialog)
            return true;
        dialog.AddCloseCallback(() => next());
        return false;
    }

    private bool SeqProcTutorial(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (Manager.GetSystem<TutorialManager>()?.Start(() => next()) != true)
            return true;
        (m_postponedStage, Scene.Play.Stage, Configure.LastPlayMode) = (Scene.Play.Stage, null, null);
        m_processedTutorial = true;
        return false;
    }

    /// <summary>Asks every time, because the server decides whether today's check-in is new.</summary>
    private bool SeqProcDailyAttend(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        m_processedTutorial
        || Ask((http, answer) => http.ReqAttend(answer), next, "CHECK_IN_REWARD_LIST_DIALOG");

    private bool SeqUpdateMailList(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (m_processedTutorial || !MailSystem.IsValidInstance)
            return true;
        MailSystem.Instance!.UpdateMailList(() => next());
        return false;
    }

    private bool SeqProcBoostingCampaign(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (m_processedTutorial)
            return true;
        if (s_webNotice && IsOn(App.EConfigData.web_notice_enable))
        {
            s_webNotice = false;
            DialogManager.OpenWeb("", App.GetConfigServerData(App.EConfigData.web_notice_url), ShowCampaign);
        }
        else
        {
            ShowCampaign();
        }
        return true;

        static void ShowCampaign()
        {
            if (!s_webCampaign || !IsOn(App.EConfigData.web_campaign_enable))
                return;
            s_webCampaign = false;
            DialogManager.OpenWeb("", App.GetConfigServerData(App.EConfigData.web_campaign_url));
        }

        static bool IsOn(App.EConfigData key) => bool.TryParse(App.GetConfigServerData(key), out var on) && on;
    }

    /// <summary>
    /// A step that sends a request and ends after its answer, or after the dialog that the answer has opened. The player is
    /// not told of a refusal.
    /// </summary>
    private static bool Ask(ServerRequest request, Sequencer.NextTriggerCallback next, string dialog = "")
    {
        ServerCall.Load(request, OnAnswer, () => next(), refusalText: null);
        return false;

        void OnAnswer()
        {
            if (DialogManager.Instance?.GetDialog(dialog) is { IsClosing: false } open)
                open.AddCloseCallback(() => next());
            else
                next();
        }
    }

    /// <summary>
    /// Fetches what a new day has changed, and the open pages show it. When the day changes before the steps have ended, the
    /// pages fetch it as they open.
    /// </summary>
    private void OnNewDay()
    {
        if (!IsSequenceCompleted || PlayerManager.LocalPlayer is not { } player)
            return;
        if (player.IsAvailableAchievements)
            DialogManager.Notice("OV_RESET_DAILY_ACHIEVEMENTS");
        ServerCall.Quietly(Fetch);

        static void Fetch()
        {
            AchievementManager.Counters?.Renew();
            ServerCall.Load(CheckRookie, CheckIn, CheckIn);
        }

        static void CheckIn() => ServerCall.Load((http, answer) => http.ReqAttend(answer), End, End);

        static void End()
        {
            ServerCall.Load((http, answer) => http.ReqRecvWatchadList(answer), null);
            MailSystem.Instance?.UpdateMailList(null);
            FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.REQUESTED, null);
        }
    }

    private void OnEndSequenceProcessor()
    {
        var player = PlayerManager.LocalPlayer;
        m_pveEventExp2x.Reveal(player?.IsBoosting(EBOOSTING_TYPE.CAMPAIGN_EXP_X2) == true);
        m_pveEventGold2x.Reveal(player?.IsBoosting(EBOOSTING_TYPE.CAMPAIGN_GAME_POINTS_X2) == true);
        IsSequenceCompleted = true;
        if (m_processedTutorial)
            return;
        if (MainStoreDialog.IsReserved)
            ActivaPage("Store", false, null);
        else if (FriendSystem.IsValidInstance && !string.IsNullOrEmpty(FriendSystem.Instance!.VisitTarget))
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, FriendSystem.Instance.VisitTarget);
        else if (Scene.Play.Stage is { } stage)
            Reopen(stage);
        else if (m_triedUnit is not null)
            ReturnToUnit(m_triedUnit);
        else
            Reopen(Configure.LastPlayMode);
        EnableButtons(true);
    }

    /// <summary>
    /// After a lesson, offers the way on to the battle that was chosen before it, and leaves the player time to look around. A
    /// skipped lesson leads there at once. If he goes to another page or presses the home button, he wants to be there.
    /// </summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        var isOffered = false;
        if (m_postponedStage is not null && IsSequenceCompleted && TutorialManager.Instance is { ActivatedChapter: null } lessons)
        {
            m_lessonPage ??= CurrentPage;
            var isElsewhere = CurrentPage != m_lessonPage && CurrentPage != m_defaultPage || DialogManager.IsOpen(Store) || DialogManager.IsOpen(Missions);
            if (isElsewhere || Scene.Play.Stage is not null)
                m_postponedStage = null;
            else if (!lessons.IsSkipped)
                isOffered = MayGoOn;
            else if (MayGoOn)
                OnGoOn();
        }
        m_goOn.Reveal(isOffered);
    }

    /// <summary>False while a question is open, the server has not answered, or the result of an upgrade is shown.</summary>
    private static bool MayGoOn => DialogManager.Instance is { } dialogs && !dialogs.ModalDialog.Alive() && dialogs.MayLeavePages()
        && !HttpNetworkManager.IsWaiting && WaitingDialog.Instance is null && !WorkProgress.IsShown;

    /// <summary>Opens the deck of the battle that was chosen before a lesson.</summary>
    public void OnGoOn()
    {
        if (m_postponedStage is not { } stage || !MayGoOn)
            return;
        m_postponedStage = null;
        m_goOn.Reveal(false);
        Scene.Play.Stage = stage;
        Reopen(stage);
    }

    /// <summary>Opens the screen on which the next battle of the same kind is chosen.</summary>
    private void Reopen(Stage stage)
    {
        Logger.Trace("Reserved stage");
        switch (stage.Category)
        {
            case "PVE":
                ActivaPage("PvE", false, ["PVE_MAP_DIALOG", "DECK_PVE_ADVENTURE_DIALOG"]);
                break;
            case "SURVIVAL":
                ActivaPage("PvE", false, ["CHALLENGE_MODE_DIALOG", "DECK_SURVIVAL_DIALOG"]);
                break;
            case "BOSS":
                ActivaPage("PvE", false, ["CHALLENGE_MODE_DIALOG", "DECK_BOSS_DIALOG"]);
                break;
            case "PVP_TEAMPLAY":
                OpenPvP("PVP_TEAMPLAY_RANKING", "DECK_PVP_TEAMPLAY_DIALOG");
                break;
            case "PVP_TAGMATCH":
                OpenPvP("PVP_TAGMATCH_RANKING", "DECK_PVP_TAGMATCH_DIALOG");
                break;
            default:
                ActivaPage(m_defaultPage, false, null);
                break;
        }
    }

    /// <summary>Opens the page of a unit that comes from the proving ground. Its back button leads to the hangar.</summary>
    private void ReturnToUnit(Instance.Character unit)
    {
        ActivaPage("Hangar", false, null);
        CharacterInfoDialog.Show(unit, PlayerManager.LocalPlayer);
    }

    private void Reopen(string? lastPlayMode)
    {
        switch (lastPlayMode)
        {
            case "SIEGEWAR":
                EnterSiegeWar();
                break;
            case "RVR":
                Enter2Realm();
                break;
            case "PVP_TEAMPLAY":
                OpenPvP("PVP_TEAMPLAY_RANKING");
                break;
            case "PVP_TAGMATCH":
                OpenPvP("PVP_TAGMATCH_RANKING");
                break;
        }
    }

    /// <summary>Opens the arena's page. Its back button leads to the home page.</summary>
    private void OpenPvP(params string[] dialogs)
    {
        ActivaPage("PvP", false, ["PVP_MODE_DIALOG", .. dialogs]);
        (DialogManager.Instance?.GetDialog("PVP_MODE_DIALOG") as ChallengeModeDialog)?.SetHomeBack();
    }
}
