/*
 * Lists achievements by category, with tabs, a scroll list and a card for the focused row.
 * SetFilter picks the category and UpdateList rebuilds the rows through ClearList and updateList,
 * which subclasses may override. The ACHIEVEMENTS_UPDATED message leads to the same rebuild, which
 * is how counts, reports and claims reach the screen. The button of a row either claims its reward
 * through AchievementManager or runs the processor registered for the row's Function. A rebuild
 * that falls due while the list is hidden is made up for in OnEnable.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>A list of achievements by category. Claimable ones come first, rewarded ones last.</summary>
public abstract class AchievementsDialog : Dialog
{
    /// <summary>Handles the button of a mission. Returning true closes the dialog.</summary>
    public delegate bool delegateFuncProcessor(Data.Achievement row);

    /// <summary>A tab. Its button has the name of the category.</summary>
    public sealed class Filter
    {
        public string m_filter = "";
        public Button? m_button;
        /// <summary>
        /// Revealed while the tab's category has a reward to claim.
        /// </summary>
        public Node? m_indicator;
    }

    /// <summary>
    /// When false, OnStart chooses no tab and the first SetFilter is left to other code.
    /// </summary>
    protected bool m_listUpAtStart = true;
    protected Filter[] m_filterInfo = [];
    protected ScrollView? m_scrollView;
    protected OVUIWrapContent? m_wrapContent;
    protected string m_defFilter = "";
    protected Node? m_loadingObject;

    /// <summary>Shown in place of a category whose missions are all still locked.</summary>
    protected Node? m_lockedGuide;
    protected AchievementInfo? m_focusedInfo;
    protected string m_filter = "";
    protected readonly List<Data.Achievement> m_achievementsList = [];

    private readonly Dictionary<string, delegateFuncProcessor> m_funcProcessor = [];
    /// <summary>
    /// True while a rebuild is owed, because UpdateList ran when the scroll view was hidden or
    /// missing.
    /// </summary>
    private bool m_updated;
    private Data.Achievement? m_focusedAchievement;

    public void SetFilter(string filter)
    {
        // Choosing the current category again does nothing, and that includes the empty filter a
        // new dialog starts with.
        if (filter == m_filter)
            return;
        m_filter = filter;
        // Disables the button of the chosen tab and enables the others.
        foreach (var tab in m_filterInfo)
            if (tab.m_button.Alive())
                tab.m_button.Enabled = tab.m_filter != filter;
        UpdateList();
    }

    public void OnFilter(object? tab)
    {
        if (tab is Node pressed)
            SetFilter(pressed.Name);
    }

    /// <summary>Rebuilds the list; a hidden list is rebuilt when it is next shown.</summary>
    public virtual void UpdateList()
    {
        m_updated = m_scrollView is not { Node.IsActive: true };
        if (!m_updated)
        {
            ClearList();
            updateList();
            // The callback reads m_achievementsList by row number, so the list must keep matching
            // the count given here. Code that changes it must call Show again.
            m_wrapContent.OrNull()?.Show(m_achievementsList.Count, (row, number) =>
                row.Get<AchievementInfo>()?.SetAchievement(m_achievementsList[number], OnClaim, IsSelected));
        }
        // For a hidden list this goes by the rows of the last rebuild.
        m_lockedGuide.Reveal(m_achievementsList.Count == 0);
        UpdateNotiTags();
    }

    public virtual void UpdateNotiTags()
    {
        // Without a manager the indicators are hidden. A tab with an empty filter lights up for a
        // reward in any category.
        foreach (var tab in m_filterInfo)
            tab.m_indicator.Reveal(AchievementManager.Counters?.HasCompleted(tab.m_filter, null) == true);
    }

    public virtual void ClearList() => m_achievementsList.Clear();

    public virtual bool IsSelected(Data.Achievement row) => m_focusedAchievement?.Id == row.Id;

    public virtual void OnSelected(object? rowObject)
    {
        // Only rows for which the player has an entry can be focused; pressing the focused one
        // again changes nothing.
        if ((rowObject as Node)?.GetAbove<AchievementInfo>() is not { Instance: not null, Reference: { } row } || IsSelected(row))
            return;
        // Must come before the loop, since IsSelected goes by the achievement that Focus stores.
        Focus(row);
        foreach (var info in m_wrapContent.OrNull()?.Node.GetAllBelow<AchievementInfo>() ?? [])
            info.UpdateSelection();
    }

    /// <summary>Opens the screen on which the mission can be done.</summary>
    public void OnSelectedFunction(object? rowObject)
    {
        if ((rowObject as Node)?.GetAbove<AchievementInfo>() is not { Reference: { } row } info)
            return;
        // The order matters: a claim goes before a waiting lesson, and both go before the row's
        // processor. A Function without a processor does nothing. When a processor returns true,
        // the dialog closes only if it is not closing already and TryBackKey has not handled it.
        if (info.Instance is { IsCompletion: true })
            OnClaim(info.Instance);
        else if (TutorialManager.IsReadyStart && LobbyNavigationDialog.Instance is not { IsSequenceCompleted: true })
            Close(); // the lesson begins next
        else if (m_funcProcessor.TryGetValue(row.Function, out var process) && process(row) && !IsClosing && !TryBackKey())
            Close();
    }

    public void OnClaim(Ach.Achievement? achievement)
    {
        if (achievement is not { IsCompletion: true, Reference: { } row } || PlayerManager.LocalPlayer is not { } player)
            return;
        // Space is checked before anything is sent, and the first check that fails shows the only
        // message. The callback tells Places whether the player already holds an item with that
        // id. For daily missions the limit is compared with the rewards already taken: with a
        // limit of 5, a claim passes at 4 and is refused at 5.
        var places = Places.For([(row.RewardType, (uint)row.RewardValue)], id => player.Inventory.CountWithRef(id) > 0);
        if (ArticleTable.Instance.Find(row.RewardType) is null)
            DialogManager.MessageIndirect("Invalid reward type\ntype: " + row.RewardType);
        else if (!places.FitUnits(player.CharacterInventory.Count, player.CharInvenSize))
            DialogManager.Notice("NOT_ENOUGH_SPACE_FOR_CHARACTER");
        else if (!places.FitItems(player.Inventory.Count, player.ItemInvenSize))
            DialogManager.Notice("NOT_ENOUGH_SPACE_TO_SAVE_NEW_EQUIPMENT");
        else if (achievement.Type == EACHIEVEMENT_TYPE.ACH_TYPE_DAILY
            && AchievementManager.Instance!.DailyReward >= Configure.Instance.GetInteger("DAILY_ACHIEVE_REWARD_MAX", 0))
            DialogManager.Notice("ACHIEVEMENT_REWARD_MAX_COUNT");
        else
            AchievementManager.Instance!.Claim(achievement, answer =>
            {
                // The answer may arrive after the dialog is gone. Then the list is left alone, but
                // the reward is still shown.
                if (this.Alive())
                    UpdateList();
                if (answer.DataAsset is { } reward)
                    RewardDialog.Open(TextTable.Localization("ACHIEVEMENT_COLLECT_REWARD"), reward);
            });
    }

    public bool AddFuncProc(string function, delegateFuncProcessor processor)
    {
        // The first processor for a function stays; a second one is logged and dropped.
        if (m_funcProcessor.TryAdd(function, processor))
            return true;
        Logger.Error("ALREADY EXIST PROCESSOR - FUNCTION: " + function);
        return false;
    }

    /// <summary>Shows a row in the card beside the list, unless it is there already: that would type its text again.</summary>
    protected void Focus(Data.Achievement? row)
    {
        // Stored even when there is no card, because IsSelected depends on it.
        m_focusedAchievement = row;
        if (m_focusedInfo.Alive() && m_focusedInfo.Reference != row)
            m_focusedInfo.SetAchievement(row, OnClaim);
    }

    /// <summary>Fills the list for the category.</summary>
    protected virtual void updateList()
    {
        // UpdateList has already cleared the list, so without a manager it stays empty.
        if (AchievementManager.Counters is not { } manager)
            return;
        var own = manager.GetAchievementList(m_filter);
        // Own achievements not yet rewarded come first, provided that the rewards of all they
        // require were taken. Sorted puts completed ones on top, then the furthest along.
        m_achievementsList.AddRange(Sorted(own.Where(each => !each.IsRewarded && each.Reference!.RequiredAchievements.All(manager.IsReceivedReward))));
        // Adds table rows that the player has no entry for, which also keeps a row from appearing
        // twice. Daily and weekly missions are left out, as they count only with an entry.
        if (m_filter is not ("DAILY" or "WEEKLY"))
            m_achievementsList.AddRange(AchievementTable.Instance.GetListByCategory(m_filter, PlayerManager.LocalPlayer?.Level ?? 0)
                .Where(row => manager.GetAchievement(row.Id) is null && row.RequiredAchievements.All(manager.IsReceivedReward))
                .OrderBy(row => row.Align));
        m_achievementsList.AddRange(Sorted(own.Where(each => each.IsRewarded)));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_loadingObject.Reveal(false);
        // Reserves the other dialog and returns true, so this one closes and OnClosed can announce
        // the reservation.
        AddFuncProc("STORE", _ => Reserve("STORE_DIALOG"));
        AddFuncProc("FRIENDS", _ => Reserve("FRIENDS_DIALOG"));
        AddFuncProc("EXPLORER", _ => true);
        AddFuncProc("RVR", _ =>
        {
            LobbyNavigationDialog.Instance?.OnEnter2Realm(); // the page needs the player's realm and the state of the war
            return true;
        });
        // Each pass has its own function and page, so each processor keeps the page it was
        // registered with. Without a lobby dialog it only closes this one.
        foreach (var (function, page) in new[]
        {
            ("PVE", "PvE"), ("CHALLENGE", "Challenge"), ("PVP", "PvP"), ("HANGAR", "Hangar"), ("INVENTORY", "Inventory"), ("COLLECTION", "Gallery"),
        })
            AddFuncProc(function, _ =>
            {
                LobbyNavigationDialog.Instance?.OnActivatePage(page); // the page may lie below other screens
                return true;
            });
        // The message also arrives while the list is hidden; UpdateList then just marks the
        // rebuild as owed.
        Bus.Listen(Message.ACHIEVEMENTS_UPDATED, UpdateList);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Completed missions get their claim buttons only after they were reported.
        if (AchievementManager.Counters is { IsValid: true } counters)
            counters.VerifyAchievements(null, false);
        else
            AchievementManager.Counters?.Initialize(null); // a new day may have brought new missions
        // Opens the first tab, in the order of m_filterInfo, that has a reward to claim, otherwise
        // the default one. Results of the report or fetch started above come in later through the
        // message.
        if (m_listUpAtStart)
            SetFilter(Array.Find(m_filterInfo, tab => AchievementManager.Counters?.HasCompleted(tab.m_filter, null) == true)?.m_filter ?? m_defFilter);
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        UpdateNotiTags();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (m_updated)
            UpdateList();
    }

    protected override void OnClosed()
    {
        // A reserved dialog is announced only when no close callback is set.
        if (OnCloseCallback is null && DialogManager.IsValidInstance && DialogManager.Instance!.IsReservedDialog)
            Bus.Send(Message.RESERVED_DIALOG);
        base.OnClosed();
    }

    private static bool Reserve(string dialog)
    {
        // Returns true even without a dialog manager, so the list closes in either case.
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.ReserveDialog(dialog);
        return true;
    }

    /// <summary>Sorts completed achievements first, then by progress.</summary>
    protected static IEnumerable<Data.Achievement> Sorted(IEnumerable<Ach.Achievement> list) => list
        .OrderByDescending(each => each.IsCompletion)
        .ThenByDescending(each => each.IsCompletion ? 0 : each.Progress)
        .ThenBy(each => each.Reference!.Align)
        .Select(each => each.Reference!);
}
