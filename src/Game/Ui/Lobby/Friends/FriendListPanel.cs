using OVMod.Engine.Ui;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>The members of one group, by name or by when they were last seen.</summary>
public class FriendListPanel : Panel
{
    public enum Sort { NAME, TIME }

    private Sort m_sortType;
    private ScrollView? m_scrollView;
    private OVUIWrapContent? m_wrapContent;
    private Label? m_labelCount;
    private Node? m_emptyGuide;

    /// <summary>Only friends give and take.</summary>
    private Node? m_giftButton, m_claimButton;
    private EFRIEND_TYPE m_type;
    private List<CFriend> m_friendList = [];

    public void Show(EFRIEND_TYPE type, IReadOnlyList<CFriend> friends)
    {
        m_type = type;
        m_friendList = m_sortType == Sort.NAME
            ? [.. friends.OrderBy(friend => friend.name, StringComparer.OrdinalIgnoreCase)]
            : [.. friends.OrderBy(friend => !string.IsNullOrEmpty(friend.loginDate)).ThenByDescending(friend => friend.loginDate, StringComparer.Ordinal)];
        m_wrapContent.OrNull()?.Show(m_friendList.Count, (row, number) => row.Get<FriendInfo>()?.SetFriend(m_friendList[number]));
        m_scrollView.OrNull()?.ResetPosition();
        m_emptyGuide.Reveal(m_friendList.Count == 0);
        m_giftButton.Reveal(type == EFRIEND_TYPE.FRIEND);
        m_claimButton.Reveal(type == EFRIEND_TYPE.FRIEND);
        if (m_labelCount.Alive())
            m_labelCount.Text = TextTable.Format("FRIENDS_COUNT", m_friendList.Count);
    }

    public void UpdateList()
    {
        if (this.Alive() && FriendSystem.Instance is { } system)
            Show(m_type, system[m_type].FriendList);
    }

    public void OnSortByName() => SortBy(Sort.NAME);

    public void OnSortByTime() => SortBy(Sort.TIME);

    public void OnVisit(object? pressed)
    {
        if (FriendOf(pressed) is { } friend && friend.id != PlayerManager.LocalPlayer?.Id)
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, friend.id);
    }

    public void OnAccept(object? pressed)
    {
        if (FriendOf(pressed) is not { } friend)
            return;
        FriendSystem.Instance?.AcceptFriend(friend, () =>
        {
            UpdateList();
            DialogManager.Notice(friend.type == EFRIEND_TYPE.REQUESTED ? "FRIENDS_NOW" : "CHAT_FRIEND_ASKED");
        });
    }

    public void OnDelete(object? pressed)
    {
        if (FriendOf(pressed) is { } friend)
            DialogManager.OptionalMessage("FRIENDS_WILL_BE_DELETED", () => FriendSystem.Instance?.DeleteFriend(friend, UpdateList));
    }

    public void OnWhisper(object? pressed)
    {
        if (FriendOf(pressed) is { } friend)
            DialogManager.Open<ChatDialog>("CHAT_DIALOG")?.SetWhisper(friend.name);
    }

    public void OnGift(object? pressed)
    {
        if (FriendOf(pressed) is { } friend)
            Gift([friend]);
    }

    public void OnClaim(object? pressed)
    {
        if (FriendOf(pressed) is { } friend)
            Claim([friend]);
    }

    public void OnGiftAll() => Gift(m_friendList);

    public void OnClaimAll() => Claim(m_friendList);

    private void SortBy(Sort kind)
    {
        if (Toggle.Current is not { Value: true } || kind == m_sortType)
            return;
        m_sortType = kind;
        UpdateList();
    }

    private void Gift(List<CFriend> friends)
    {
        if (friends.FindAll(FriendSystem.IsAvailableToGift) is { Count: > 0 } ready)
            FriendSystem.Instance?.GiftToFriends(ready, _ => Done("SENT_FRIENDSHIP_POINT_TO"));
    }

    private void Claim(List<CFriend> friends)
    {
        if (friends.FindAll(FriendSystem.IsAvailableToClaim) is { Count: > 0 } ready)
            FriendSystem.Instance?.ClaimFromFriends(ready, _ => Done("FRIENDS_POINTS_TAKEN"));
    }

    /// <summary>Back from a visit, where points may have changed hands or a friendship ended.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (m_friendList.Count > 0)
            UpdateList();
    }

    private void Done(string textId)
    {
        m_wrapContent.OrNull()?.Refresh();
        DialogManager.Notice(textId);
    }

    private static CFriend? FriendOf(object? pressed) => (pressed as Node)?.GetAbove<FriendInfo>()?.Friend;
}
