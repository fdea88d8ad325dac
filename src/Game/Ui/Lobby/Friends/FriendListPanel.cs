/*
 * Keeps a sorted copy of one group's players in m_friendList, from which the rows are filled by
 * index. UpdateList sorts and shows a list handed in, while its form without arguments fetches the
 * group from FriendSystem again. A row's button goes through Select, which finds the row's friend,
 * and then to FriendSystem or a dialog. Answers come back through callbacks that may outlive the
 * panel, so these test Alive first.
 */
using OVMod.Engine.Ui;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>Lists the players of one group, such as friends or requests, by name or by last login.</summary>
public class FriendListPanel : Panel
{
    public enum Sort { NAME, TIME }

    /// <summary>
    /// The group that UpdateList without arguments reads. It has to match the lists handed in from
    /// outside, or the next refresh would show other players.
    /// </summary>
    private EFRIEND_TYPE m_friendType;
    private Sort m_sortType;
    private ScrollView? m_scrollView;
    private OVUIWrapContent? m_wrapContent;
    private Label? m_labelCount, m_ruleLabel;
    private Node? m_emptyGuide, m_failedGuide;

    /// <summary>The buttons for all friends at once.</summary>
    private Button? m_giftButton, m_claimButton;
    private List<CFriend> m_friendList = [];
    private Action<CFriend>? m_selectCallback;
    /// <summary>
    /// The Unix second in which OnUpdate last checked the buttons.
    /// </summary>
    private long m_shownSecond;

    /// <summary>The friend whose button was pressed last.</summary>
    public CFriend? SelectedFriend { get; set; }

    public void SetSelectCallback(Action<CFriend>? callback) => m_selectCallback = callback;

    public void UpdateList(IReadOnlyList<CFriend> friends)
    {
        // The old order is kept so that the new one can be compared with it below.
        var old = m_friendList;
        // Friends without a login date come first, because false sorts before true. The rest go
        // from newest to oldest by comparing text, which matches time order as long as the dates
        // share a format that begins with the year: "", "2024-05-02", "2024-05-01".
        m_friendList = m_sortType == Sort.NAME
            ? [.. friends.OrderBy(friend => friend.name, StringComparer.OrdinalIgnoreCase)]
            : [.. friends.OrderBy(friend => !string.IsNullOrEmpty(friend.loginDate)).ThenByDescending(friend => friend.loginDate, StringComparer.Ordinal)];
        // The same ids in the same order only need their rows redrawn, which keeps the scroll
        // position. An empty list takes the other branch, so the list loaded after ClearList
        // starts at the top.
        if (m_friendList.Count > 0 && m_friendList.Select(friend => friend.id).SequenceEqual(old.Select(friend => friend.id)))
            m_wrapContent.OrNull()?.Refresh(); // the player may have scrolled it
        else
        {
            m_wrapContent.OrNull()?.Show(m_friendList.Count, OnInitializeItem);
            m_scrollView.OrNull()?.ResetPosition();
        }
        m_emptyGuide.Reveal(m_friendList.Count == 0);
        m_failedGuide.Reveal(false);
        SetElementCount(m_friendList.Count, 0);
        m_ruleLabel.Print(TextTable.Format("FRIENDS_GIFT_RULE", Prices.FriendGift));
        UpdateButtons();
    }

    public void UpdateList()
    {
        if (this.Alive() && FriendSystem.Instance is { } system)
            UpdateList(system[m_friendType].FriendList);
    }

    /// <summary>Empties the panel while a list is being loaded: no rows, no count and no word that the list is empty.</summary>
    public void ClearList()
    {
        // This also reveals the empty guide and prints a count, so both are undone afterwards.
        UpdateList([]);
        m_emptyGuide.Reveal(false);
        m_labelCount.Print("");
    }

    public void ShowFailure() => m_failedGuide.Reveal(true);

    /// <summary>
    /// Without a maximum the count stands alone: 12 and 0 give "12", 12 and 50 give "12/50".
    /// </summary>
    public void SetElementCount(int count, int maximum) =>
        m_labelCount.Print(TextTable.Format("FRIENDS_COUNT", Utils.Format(maximum <= 0 ? "{0}" : "{0}/{1}", count, maximum)));

    public void OnSortByName() => SortBy(Sort.NAME);

    public void OnSortByTime() => SortBy(Sort.TIME);

    public void OnVisit(object? pressed)
    {
        // Select runs first, so the friend counts as selected even if it is the local player and
        // no lobby is visited.
        if (Select(pressed) is { } friend && friend.id != PlayerManager.LocalPlayer?.Id)
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, friend.id);
    }

    public void OnAccept(object? pressed)
    {
        if (Select(pressed) is { } friend)
            FriendSystem.Instance?.AcceptFriend(friend, UpdateList);
    }

    public void OnDelete(object? pressed)
    {
        // The dialog's callback holds this friend, so a later selection does not change who is
        // deleted.
        if (Select(pressed) is { } friend)
            DialogManager.OptionalMessageIndirect(TextTable.Format("FRIENDS_WILL_BE_DELETED", friend.name), () => FriendSystem.Instance?.DeleteFriend(friend, UpdateList));
    }

    public void OnWhisper(object? pressed)
    {
        if (Select(pressed) is { } friend)
            DialogManager.Open<ChatDialog>("CHAT_DIALOG")?.SetWhisper(friend.name);
    }

    public void OnGift(object? pressed)
    {
        if (Select(pressed) is { } friend)
            GiftToFriends([friend]);
    }

    public void OnClaim(object? pressed)
    {
        if (Select(pressed) is { } friend)
            ClaimFromFriends([friend]);
    }

    public void OnGiftAll() => GiftToFriends(m_friendList);

    public void OnClaimAll() => ClaimFromFriends(m_friendList);

    public void GiftToFriends(List<CFriend> friends)
    {
        // Friends who are still waiting are left out, and no request is sent if nobody remains.
        // The answer's times are ignored here because FriendSystem has already written them to its
        // friends.
        if (friends.FindAll(FriendSystem.IsAvailableToGift) is { Count: > 0 } ready)
            FriendSystem.Instance?.GiftToFriends(ready, _ => RefreshRows());
    }

    public void ClaimFromFriends(List<CFriend> friends)
    {
        if (friends.FindAll(FriendSystem.IsAvailableToClaim) is { Count: > 0 } ready)
            FriendSystem.Instance?.ClaimFromFriends(ready, _ => RefreshRows());
    }

    /// <summary>
    /// Reads the list when the row is filled, so m_friendList must be set before the rows are shown
    /// or refreshed.
    /// </summary>
    protected virtual void OnInitializeItem(Node row, int index) => row.Get<FriendInfo>()?.SetFriend(m_friendList[index]);

    /// <summary>Refreshes the list, because gifts or friendships may have changed while the player visited a friend.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (m_friendList.Count > 0)
            UpdateList();
    }

    /// <summary>Enables the buttons for all friends when the wait of one has ended.</summary>
    protected override void OnUpdate()
    {
        if (m_shownSecond == UCTime.NowDateTime2UnixTimestamp())
            return;
        m_shownSecond = UCTime.NowDateTime2UnixTimestamp();
        UpdateButtons();
    }

    private void SortBy(Sort kind)
    {
        // The toggle that goes off is ignored, as is the order already in use.
        if (Toggle.Current is not { Value: true } || kind == m_sortType)
            return;
        // Set even while the list is empty, so that the next list to arrive is sorted this way.
        m_sortType = kind;
        if (m_friendList.Count > 0)
            UpdateList(m_friendList);
    }

    private void RefreshRows()
    {
        if (!this.Alive())
            return;
        // Gift and claim dates do not affect the order, so the rows are redrawn without sorting.
        m_wrapContent.OrNull()?.Refresh();
        UpdateButtons();
    }

    private void UpdateButtons()
    {
        // On an empty list Exists is false, which disables both buttons.
        m_giftButton.Allow(m_friendList.Exists(FriendSystem.IsAvailableToGift));
        m_claimButton.Allow(m_friendList.Exists(FriendSystem.IsAvailableToClaim));
    }

    private CFriend? Select(object? pressed)
    {
        // Climbs from the pressed node to the row that holds it. If there is none, the selection
        // becomes null and the callback is not called.
        SelectedFriend = (pressed as Node)?.GetAbove<FriendInfo>()?.Friend;
        if (SelectedFriend is not null)
            m_selectCallback?.Invoke(SelectedFriend);
        return SelectedFriend;
    }
}
