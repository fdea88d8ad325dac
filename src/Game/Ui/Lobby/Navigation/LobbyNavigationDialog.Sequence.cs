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
    private const string GuideName = "COMMON_GUIDE_DIALOG";

    private static bool s_webNotice = true, s_webCampaign = true;

    private Sequencer? m_sequencer;

    /// <summary>Whether a chapter of the tutorial was started. The steps after it are then skipped.</summary>
    private bool m_processedTutorial;

    /// <summary>Whether all steps have ended.</summary>
    public bool IsSequenceCompleted { get; private set; }

    /// <summary>True while the steps tell the player something. Pages that open meanwhile leave the boxes in front.</summary>
    public static bool IsTellingNews => Instance is { IsSequenceCompleted: false, m_processedTutorial: false };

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

    private static bool SeqProcRookie(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        PlayerManager.LocalPlayer is not { RookieDays: 0 } || Ask((http, answer) => http.ReqRookieCheck(answer), next, "ROOKIE_CHECK_IN_REWARD_LIST_DIALOG");

    private static bool SeqProcProductList(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (Manager.GetSystem<Store>() is not { } store)
            return true;
        store.UpdateList(_ => next());
        return false;
    }

    private static bool SeqProcAd(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Ask((http, answer) => http.ReqRecvWatchadList(answer), next);

    /// <summary>Shows the next unread page of the diary.</summary>
    private static bool SeqProcDiary(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (AchievementManager.Counters?.GetCompletedStory(null) is not { } story || DialogManager.Open<StoryDialog>("STORY_DIALOG") is not { } dialog)
            return true;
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
    /// Points out completed missions. The next step follows when the guide is closed or, if its button was pressed, when the
    /// missions are closed. The bar can be used from that page.
    /// </summary>
    private bool SeqProcAchievements(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (AchievementManager.Counters?.GetCompletedAchievements(null).ToList() is not [{ Reference: { } first }, .. var others]
            || DialogManager.Open<GuideDialog>(GuideName) is not { } guide)
            return true;
        Dialog? missions = null;
        guide.SetMessage(others.Count == 0 ? "CHECK_YOUR_MISSION" : "CHECK_YOUR_MISSIONS", first.Name, others.Count);
        guide.SetFucntions(() =>
        {
            missions = DialogManager.Open("ACHIEVEMENTS_DIALOG");
            EnableButtons(true);
        }, "CONFIRM");
        guide.AddCloseCallback(() =>
        {
            if (missions is { IsClosing: false } && missions.Alive())
                missions.AddCloseCallback(() => Delay(0, GoOn)); // the page that takes its place opens first
            else
                next();
        });
        return false;

        void GoOn()
        {
            EnableButtons(CurrentPage != m_defaultPage);
            next();
        }
    }

    private static bool SeqProcPlayerLevel(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (PlayerManager.LocalPlayer?.IsLevelUp != true || DialogManager.Open("LEVEL_UP_NOTI_DIALOG") is not { } dialog)
            return true;
        dialog.AddCloseCallback(() => next());
        return false;
    }

    /// <summary>Starts a lesson, if there is one. It begins at home, and takes the place of what was chosen before it.</summary>
    private bool SeqProcTutorial(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (TutorialManager.IsReadyStart)
            ActivaPage(m_defaultPage, false, null);
        if (Manager.GetSystem<TutorialManager>()?.Start(() => next()) != true)
            return true;
        ForgetWayBack();
        m_processedTutorial = true;
        EnableButtons(false);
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
    /// pages fetch it as they open. The daily check-in waits for the next visit to the lobby, the welcome gifts for the next start.
    /// </summary>
    private void OnNewDay()
    {
        if (IsSequenceCompleted && PlayerManager.LocalPlayer is not null)
            ServerCall.Quietly(Fetch);

        static void Fetch()
        {
            AchievementManager.Counters?.Renew();
            Manager.GetSystem<Store>()?.UpdateList(null);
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
        if (m_curDialog.OrNull() is LobbyDialog { Node.IsActive: true })
            LeadBack();
        EnableButtons(true);
    }

    /// <summary>Opens what the player has chosen beside the last battle's result, or else the mode of that battle.</summary>
    private void LeadBack()
    {
        if (MainStoreDialog.IsReserved)
            ActivaPage("Store", false, null);
        else if (FriendSystem.IsValidInstance && !string.IsNullOrEmpty(FriendSystem.Instance!.VisitTarget))
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, FriendSystem.Instance.VisitTarget);
        else if (Scene.Play.Stage is { } stage)
            Reopen(stage);
        else
            Reopen(Configure.LastPlayMode);
    }

    /// <summary>Drops what the last battle has left for the lobby to open: a stage, a mode, the store, or a visit.</summary>
    public static void ForgetWayBack()
    {
        (Scene.Play.Stage, Configure.LastPlayMode, MainStoreDialog.IsReserved) = (null, null, false);
        if (FriendSystem.IsValidInstance)
            FriendSystem.Instance!.VisitTarget = null;
    }

    /// <summary>Whoever chooses a page himself while the steps still run is not led back to the last battle's mode.</summary>
    private void ChooseWay()
    {
        if (!IsTellingNews)
            return;
        ForgetWayBack();
        EnableButtons(true);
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
