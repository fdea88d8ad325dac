/*
 * Fills the lobby's home page from the player, the mail and notice systems, the stores and the
 * configuration, and sends button presses on to other pages and dialogs. OnCreate ties bus
 * messages to the update methods; OnPrepareToOpen, OnEnable and OnStart call update methods
 * directly, so the page does not depend on a message to be filled. UpdateEventTime stores the
 * times of the wheels and the supplies, then starts WatchEventTimes, which rewrites the event and
 * function notes once a second. Locked features stay visible but dimmed, and name the stage that
 * opens them.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The lobby's home page: the player's card, marks for news, and buttons that lead to the other screens.</summary>
public class LobbyDialog : Dialog
{
    private const string OfferCategory = "LIMITED";
    private const float PlatformSeconds = 0.25f;
    /// <summary>
    /// The distance between neighbours in the column of side functions, and the background's length
    /// for each function shown.
    /// </summary>
    private const int FunctionStep = 100, FunctionOnBackground = 125;

    private PlayerInfo? m_playerInfo;
    private Node[] m_rightSideFunctions = [];
    private Sprite? m_rightSideBackground;
    private Node? m_googlePlatform;
    private Node[] m_platformServices = [];
    private Node? m_prepareCover;

    /// <summary>Opens the community's web page. Hidden if no address is configured.</summary>
    private Node? m_cafeButton;
    private Node? m_notiMail, m_notiFriends, m_notiWhisper;
    private Label? m_mailCount, m_friendsCount;
    private Node? m_researchObject, m_generalStoreObject;
    private NoticePanel? m_systemNoticePanel;
    private Node? m_rookieBtn, m_rouletteNoti, m_timeNoti;

    /// <summary>The state of the three events, such as the time left, below their names.</summary>
    private Label? m_rookieNote, m_timeNote, m_rouletteNote;

    /// <summary>The state of the side functions, below their names.</summary>
    private Label? m_researchNote, m_marketNote, m_tokenNote, m_offerNote;

    /// <summary>The title of the next stage of the campaign.</summary>
    private Label? m_campaignNote;

    /// <summary>For each wheel, the time from which it can be turned; <see cref="DateTime.MinValue"/> if it cannot be turned again today.</summary>
    private readonly DateTime[] m_endTimeRoulette = new DateTime[3];

    /// <summary>The playing time in seconds that earns the next supplies; -1 if there are none left.</summary>
    private int m_timeEvent = -1;
    /// <summary>
    /// The running WatchEventTimes, kept so that UpdateEventTime can stop it before starting
    /// another; null if the node was inactive at the last update.
    /// </summary>
    private Routine? m_eventTimes;

    // ---------- what is shown ----------

    public void OnUpdateCharacters() => m_playerInfo.OrNull()?.SetPlayer(PlayerManager.LocalPlayer);

    public void OnUpdateNotiTags()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        // Mails and notices share one badge. A system without an instance adds 0.
        var mails = (MailSystem.IsValidInstance ? MailSystem.Instance!.Count : 0) + (NotiSystem.IsValidInstance ? NotiSystem.Instance!.Count : 0);
        Mark(m_notiMail, m_mailCount, mails);
        Mark(m_notiFriends, m_friendsCount, player.RequiredFriends);
        m_notiWhisper.Reveal(ChannelManager.Instance.IsWhisper);

        static void Mark(Node? mark, Label? label, uint count)
        {
            mark.Reveal(count > 0);
            // 99 is still written out; from 100 on the label reads "99+".
            label.Print(count > 99 ? "99+" : Utils.Format("{0}", count));
        }
    }

    public void UpdateFunctions()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        ActivateFunction(m_researchObject, player.IsUnlockResearchSystem);
        ActivateFunction(m_generalStoreObject, player.IsUnlockGeneralStore);
        // ActivateFunction changes the tint and not the active state, so a locked function keeps
        // its place in the column.
        AlignmentRightSideFunctions();
        m_campaignNote.Print(NextStage()?.Title ?? "");
        UpdateFunctionNotes(player);
    }

    /// <summary>
    /// Besides UpdateFunctions, WatchEventTimes calls this every second, which keeps the time until
    /// new stock current and picks up store data that arrives later.
    /// </summary>
    private void UpdateFunctionNotes(LocalPlayer player)
    {
        // Only a definite "false" from the research system reads as busy; if the system is
        // missing, the note says free.
        m_researchNote.Print(!player.IsUnlockResearchSystem ? WhenOpen("SYSTEM_UNLOCK_RESEARCH")
            : TextTable.Localization(Manager.GetSystem<ResearchSystem>()?.IsAvailableTechUp() == false ? "LOBBY_LAB_BUSY" : "LOBBY_LAB_FREE"));
        // Three cases: locked names the opening stage, a prepared market with time left counts
        // down to the new stock, and anything else, such as a refresh time that has passed,
        // invites the player to look.
        m_marketNote.Print(!player.IsUnlockGeneralStore ? WhenOpen("SYSTEM_UNLOCK_GENERAL_STORE")
            : Manager.GetSystem<GeneralStore>() is { IsPrepared: true } market && market.NextRefreshTime - UCTime.Now is { Ticks: > 0 } left
                ? NewStockIn(left)
                : TextTable.Localization("LOBBY_SEE_STOCK"));
        m_tokenNote.PrintNumber(player.PvPPoints);
        var offers = Manager.GetSystem<Store>()?.GetCategory(OfferCategory).ProductList;
        m_offerNote.Print(offers is not { Count: > 0 } ? "" // until the store's list has come
            : offers.Count(product => product.IsPurchasable) is > 0 and var open ? TextTable.Format("LOBBY_OFFERS_LEFT", open)
            : TextTable.Localization("LOBBY_SOLD_OUT"));
    }

    /// <summary>
    /// From one hour on, the time is rounded to whole hours: 1 h 40 min gives 2. Below that,
    /// minutes are cut off and one is added, so 20 seconds give 1 and never 0.
    /// </summary>
    private static string NewStockIn(TimeSpan left) => left.TotalHours >= 1
        ? TextTable.Format("LOBBY_NEW_STOCK_IN", (int)Math.Round(left.TotalHours))
        : TextTable.Format("LOBBY_NEW_STOCK_SOON", (int)left.TotalMinutes + 1);

    private static string WhenOpen(string constant) => TextTable.Format("LOBBY_AFTER_STAGE", LocalPlayer.OpeningStage(constant));

    /// <summary>Dims a function that is still locked; its button can still be pressed.</summary>
    public static void ActivateFunction(Node? go, bool isActive)
    {
        if (go.OrNull()?.Get<Widget>() is { } widget)
            widget.Tint = isActive ? Color.White : new Color(0.75f, 0.75f, 0.75f, 0.75f);
    }

    /// <summary>Arranges the side functions in a centred column, the first at the bottom.</summary>
    public void AlignmentRightSideFunctions()
    {
        // Counts the active functions first, because the offset that centres the column depends on
        // their number.
        var count = m_rightSideFunctions.Count(function => function is { ActiveSelf: true });
        var at = 0;
        foreach (var function in m_rightSideFunctions)
            if (function is { ActiveSelf: true })
                function.Position = new Vector3(0, FunctionStep * at++ - FunctionStep * count / 2 + FunctionStep / 2, 0);
        if (!m_rightSideBackground.Alive())
            return;
        m_rightSideBackground.Node.SetActive(count > 0);
        m_rightSideBackground.Size = m_rightSideBackground.Size with { X = count * FunctionOnBackground };
    }

    /// <summary>Fills the marquee with the scroll notices. It is closed while there are none.</summary>
    public void OnUpdateSystemNotice()
    {
        if (!m_systemNoticePanel.Alive())
            return;
        // An entry may be a key of the text table or the text itself; what the table does not know
        // is shown as it stands.
        var messages = Configure.Instance.ScrollNotices.Select(news => TextTable.IsValid(news) ? TextTable.Localization(news) : news).ToList();
        m_systemNoticePanel.SetMessages(messages);
        if (messages.Count == 0)
        {
            if (m_systemNoticePanel.IsActive)
                m_systemNoticePanel.Close();
            return;
        }
        if (!m_systemNoticePanel.IsActive)
            m_systemNoticePanel.Open();
        m_systemNoticePanel.UpdateMessageList();
    }

    public void ActiveProgressCover(bool isActive) => m_prepareCover.Reveal(isActive);

    /// <summary>The stage after the furthest one won. It does not use the records of single stages, because those may arrive after the lobby has opened.</summary>
    private static Stage? NextStage() =>
        StageTable.Instance.Find(PlayRecordManager.ArrivalRecordId ?? "") is { } furthest
            ? StageTable.Instance.NextStage(furthest) ?? furthest
            : StageTable.Instance.GetStageList("PVE").FirstOrDefault();

    // ---------- events ----------

    /// <summary>Shows the welcome gifts while there are any. The day is 0 until the server has named it, and counts as the first.</summary>
    public void UpdateRookieComplate()
    {
        var days = PlayerManager.LocalPlayer?.RookieDays ?? 0;
        var most = RookieRewardTable.Instance.GetList().Count;
        // With 7 gifts the button is shown up to day 7 and hidden from day 8. An empty reward
        // table hides it as well.
        m_rookieBtn.Reveal(most > 0 && most >= days);
        m_rookieNote.Print(TextTable.Format("LOBBY_DAY_OF", Math.Max(1, days), most));
    }

    /// <summary>
    /// Takes a new snapshot of the event times and restarts the watch. It must run again whenever
    /// the ad list or the number of collected supplies changes, because the routine reads the
    /// stored values and does not fetch them itself.
    /// </summary>
    public void UpdateEventTime()
    {
        var player = PlayerManager.LocalPlayer;
        for (var wheel = 0; wheel < m_endTimeRoulette.Length; wheel++)
            m_endTimeRoulette[wheel] = player?.GetAdInfo(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0 + wheel) is { } info && info.m_viewCount < info.m_viewMaxCount
                ? info.m_endTime
                : DateTime.MinValue;
        // The number of supplies already collected selects the setting: after two,
        // CONTACT_REWARD_TIME_2 is read. A missing setting gives -1, which WatchEventTimes takes
        // as no further supplies.
        m_timeEvent = Configure.Instance.GetInteger(Utils.Format("CONTACT_REWARD_TIME_{0}", player?.ContactRewardCount ?? 0), -1);
        m_rouletteNoti.Reveal(false);
        m_timeNoti.Reveal(false);
        // Stopping the old routine first keeps two from writing the same labels. No routine starts
        // while the node is inactive, which is why OnEnable calls this method again.
        m_eventTimes?.Stop();
        m_eventTimes = Node.IsActive ? Run(WatchEventTimes()) : null;
    }

    private IEnumerator<Wait> WatchEventTimes()
    {
        while (true)
        {
            var now = UCTime.Now;
            // MaxValue stands for "no wheel found". The loop looks for the earliest usable time,
            // so one wheel that is ready is enough to light the mark.
            var wheel = DateTime.MaxValue;
            foreach (var time in m_endTimeRoulette)
                if (time != DateTime.MinValue && time < wheel)
                    wheel = time;
            var hasWheel = wheel != DateTime.MaxValue;
            var player = PlayerManager.LocalPlayer;
            ShowEvent(m_rouletteNoti, m_rouletteNote, player?.IsRouletteReward, "SYSTEM_UNLOCK_ROULETTE_REWARD", "WHEEL_SPIN_FOR_CLIP", hasWheel, hasWheel ? (wheel - now).TotalSeconds : 0);
            if (player is { IsRouletteReward: true, isAdInfo: false })
                m_rouletteNote.Print(""); // the server has not told yet how many clips are left
            // The time left is the required playing time minus the time played: 600 - 540 leaves
            // 60 seconds, and zero or less means ready.
            ShowEvent(m_timeNoti, m_timeNote, player?.IsTimeReward, "SYSTEM_UNLOCK_TIME_REWARD", "LOBBY_COLLECT_NOW", m_timeEvent >= 0, m_timeEvent - (int)App.PlayTime);
            if (player is not null)
                UpdateFunctionNotes(player);
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>
    /// Sets the mark and the note of one event. A null isUnlocked, which comes from a missing
    /// player, counts as locked. The parameter exists tells a finished wait from no chance at all,
    /// as secondsLeft is 0 without a wheel.
    /// </summary>
    private static void ShowEvent(Node? mark, Label? note, bool? isUnlocked, string constant, string readyText, bool exists, double secondsLeft)
    {
        var isReady = isUnlocked == true && exists && secondsLeft <= 0;
        // This runs every second, so the node is touched only when its state really changes.
        if (mark.Alive() && mark.ActiveSelf != isReady)
            mark.SetActive(isReady);
        if (!note.Alive())
            return;
        ActivateFunction(note.Node.Parent, isUnlocked == true);
        // The order matters: locked goes before ready, and ready before waiting. Seconds are
        // rounded up, so 0.4 left shows as 1 and not 0. With nothing more to wait for, the note
        // points to tomorrow.
        note.Text = isUnlocked != true ? WhenOpen(constant)
            : isReady ? TextTable.Localization(readyText)
            : exists ? TextTable.Format("LOBBY_IN_TIME", TextTable.MakeTimeText(Math.Ceiling(secondsLeft)))
            : TextTable.Localization("LOBBY_TOMORROW");
    }

    // ---------- buttons ----------

    public void OpenCharacterInfo(int dockIndex)
    {
        // The index counts from 0, so the first character button passes 0. Without a player, a
        // team or a member in that place, nothing opens.
        if (PlayerManager.LocalPlayer is { } player && player.ActiveTeam?.GetMember(dockIndex) is { } unit)
            CharacterInfoDialog.Show(unit, player);
    }

    public void OnSelectedCharacter1() => OpenCharacterInfo(0);

    public void OnSelectedCharacter2() => OpenCharacterInfo(1);

    public void OnSelectedCharacter3() => OpenCharacterInfo(2);

    /// <summary>Opens the map at the stage that the button names, unless the server has not sent which stages are open.</summary>
    public void OnCampaign()
    {
        // Set before the page is opened, so that the map can find it. Until the play records are
        // initialized the stage is passed on unchecked; afterwards one that is not playable
        // becomes null.
        AdventureMapDialog.ReservedStage = NextStage() is { } next && (!PlayRecordManager.IsInitialized || PlayRecordManager.IsPlayable(next)) ? next : null;
        LobbyNavigationDialog.OpenPage("PvE", null);
    }

    public void OnModes() => DialogManager.Open("MODE_DIALOG");

    public void OpenAchievements() => LobbyNavigationDialog.OpenPage("Achievements", null);

    public void OpenHangar() => LobbyNavigationDialog.OpenPage("Hangar", null);

    public void OpenGallery() => LobbyNavigationDialog.OpenPage("Hangar", null);

    public void OnSelectedStore() => MainStoreDialog.Open(EPOINT_TYPE.GAME_POINTS, null);

    public void OnOpenTokenStore() => TokenShopDialog.Open(EPOINT_TYPE.PVP_POINTS);

    public void OnOpenGeneralStore()
    {
        if (PlayerManager.LocalPlayer?.IsUnlockGeneralStore != true)
        {
            GuideDialog.Explain("BLACKMARKET_EXPLAIN");
            return;
        }
        // The dialog is opened from the callback, after the store has answered the update, and the
        // usage events are sent at that moment, too.
        Manager.GetSystem<GeneralStore>()?.UpdateList(_ =>
        {
            DialogManager.Open("GENERAL_STORE_DIALOG");
            IgawrksManager.Retention("hidden_shop_open");
            ThirdPartyManager.Instance?.Event("hidden_shop_open");
        });
    }

    public void OnResearchModules() => DialogManager.Open("RESEARCH_DIALOG");

    public void OnSelectedSpecialProduct() => DialogManager.Open("HQ_LIMITED_PRODUCT_DIALOG");

    public void OnMail() => DialogManager.Open("MAIL_DIALOG");

    public void OnFriends() => DialogManager.Open("FRIENDS_DIALOG");

    public void OnOption() => DialogManager.OpenOption();

    private static string CafeAddress => Configure.Instance.GetString("FACEBOOK_PAGE_URL", "");

    public void OnSelectedCafe()
    {
        if (CafeAddress is { Length: > 0 } url)
            App.OpenURL(url);
    }

    public void OnRookieEvent() => DialogManager.Open("ROOKIE_CHECK_IN_REWARD_LIST_DIALOG");

    public void OnTimeEvent() => OpenEvent(PlayerManager.LocalPlayer?.IsTimeReward, "TIME_REWARD_DIALOG", "TIME_REWARD_RETURN");

    public void OnRouletteEvent() => OpenEvent(PlayerManager.LocalPlayer?.IsRouletteReward, "ROULETTE_REWARD_DIALOG", "ROULETTE_OPEN_RETURN");

    /// <summary>
    /// Without a current toggle the services are hidden.
    /// </summary>
    public void OnTogglePlatformServices() => ShowPlatformServices(Toggle.Current?.Value ?? false);

    /// <summary>Shows the platform's button only in the build for that platform's store, and hides the services behind it.</summary>
    public void InitPlatformServices()
    {
        m_googlePlatform.Reveal(App.StoreType == ESTORE_TYPE.STORE_TYPE_GOOGLE);
        // The services are hidden by a scale of zero and not deactivated, because
        // ShowPlatformServices animates that scale between zero and one.
        foreach (var service in m_platformServices)
            service.Scale = Vector3.Zero;
    }

    public void ShowPlatformServices(bool visible)
    {
        foreach (var service in m_platformServices)
            OVTransform.ScaleTo(service, visible ? Vector3.One : Vector3.Zero, PlatformSeconds);
    }

    public void OnSelectedPlatformLeaderboards() => FirebaseManager.Instance?.OpenLeaderboards();

    public void OnSelectedPlatformMissions() => FirebaseManager.Instance?.OpenAchievements();

    /// <summary>
    /// A null isUnlocked, as without a player, leads to the explanation, just like a locked event.
    /// </summary>
    private static void OpenEvent(bool? isUnlocked, string dialog, string explanation)
    {
        if (isUnlocked == true)
            DialogManager.Open(dialog);
        else
            GuideDialog.Explain(explanation);
    }

    // ---------- life ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.SYSTEM_UPDATE_NOTICE, OnUpdateSystemNotice);
        foreach (var key in s_characterKeys)
            Bus.Listen(key, OnUpdateCharacters);
        foreach (var key in s_notiKeys)
            Bus.Listen(key, OnUpdateNotiTags);
        Bus.Listen(Message.SYSTEM_UPDATE_FUNCTIONS, UpdateFunctions);
        Bus.Listen(Message.AD_WATCH_LIST, UpdateEventTime);
        Bus.Listen(Message.AD_WATCH_LIST, UpdateRookieComplate); // this message follows the newcomer's check-in, which sets the day
        InitPlatformServices();
    }

    private static readonly string[] s_characterKeys = [Message.UPDATE_CHARACTER_FORMATION, Message.UPDATE_CHARACTER_EQUIPMENTS];

    /// <summary>
    /// Each of these messages recomputes the mail, friends and whisper marks together, since
    /// OnUpdateNotiTags does not tell them apart.
    /// </summary>
    private static readonly string[] s_notiKeys =
    [
        Message.ACHIEVEMENTS_UPDATED, Message.UPDATE_CHARACTER_LIST, Message.UPDATE_ITEM_LIST, Message.NEWS_STATUS_UPDATED,
        Message.UPDATE_REQUESTED_FRIENDS, Message.UPDATE_NEW_INSTANCE_MARK, Message.WHISPER_NOTI_UPDATED,
    ];

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        OnUpdateCharacters();
    }

    /// <summary>
    /// Refreshes the badges, locks and notes whenever the page is enabled, and restarts the watch
    /// on the event times.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        OnUpdateNotiTags();
        UpdateFunctions();
        UpdateEventTime();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!PlayRecordManager.IsInitialized) // other pages need the won stages, too, such as the advice after a defeat
            ServerCall.Quietly(static () => ServerCall.Load((http, answer) => http.ReqPvERecord(answer), null));
        UpdateEventTime();
        UpdateRookieComplate();
        OnUpdateSystemNotice();
        // Reveals the button only with a configured address; OnSelectedCafe checks it again, as
        // CafeAddress reads the configuration at each use.
        m_cafeButton.Reveal(CafeAddress.Length > 0);
    }
}
