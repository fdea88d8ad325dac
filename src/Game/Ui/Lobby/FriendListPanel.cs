/*
 * Lists the players of one friend group and carries out the actions of the buttons in each row.
 * Show sorts the players into m_friendList, and the wrap list fills its FriendInfo rows from there
 * by index. A button handler looks up from the pressed node to its row to find the player, then
 * calls FriendSystem. The answer rebuilds the list through UpdateList or, for points, only
 * refreshes the rows. Each FriendInfo stays enabled only while one of its two buttons has to wait.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>The members of one group, by name or by when they were last seen.</summary>
public partial class FriendListPanel : Panel
{
    public enum Sort { NAME, TIME }

    private Sort m_sortType;
    private ScrollView? m_scrollView;
    private WrapList? m_wrapContent;
    private Label? m_labelCount;
    private Node? m_emptyGuide;

    /// <summary>Only friends give and take.</summary>
    private Node? m_giftButton, m_claimButton;
    private EFRIEND_TYPE m_type;
    private List<CFriend> m_friendList = [];

    public void Show(EFRIEND_TYPE type, IReadOnlyList<CFriend> friends)
    {
        m_type = type;
        // Sorting by time puts players without a loginDate first, because false sorts before true,
        // and then the latest date. The dates are compared as text, so this is the order of time
        // only if their format is of fixed width and starts with the year.
        m_friendList = m_sortType == Sort.NAME
            ? [.. friends.OrderBy(friend => friend.name, StringComparer.OrdinalIgnoreCase)]
            : [.. friends.OrderBy(friend => !string.IsNullOrEmpty(friend.loginDate)).ThenByDescending(friend => friend.loginDate, StringComparer.Ordinal)];
        // The callback reads the field whenever a row is filled, so m_friendList must be set
        // before this call and keep matching the count given here.
        m_wrapContent.OrNull()?.Show(m_friendList.Count, (row, number) => row.Get<FriendInfo>()?.SetFriend(m_friendList[number]));
        m_scrollView.OrNull()?.ResetPosition();
        m_emptyGuide.OrNull()?.SetActive(m_friendList.Count == 0);
        m_giftButton.OrNull()?.SetActive(type == EFRIEND_TYPE.FRIEND);
        m_claimButton.OrNull()?.SetActive(type == EFRIEND_TYPE.FRIEND);
        if (m_labelCount.Alive())
            m_labelCount.Text = Utils.SafeFormat(TextTable.Localization("FRIENDS_COUNT"), m_friendList.Count);
    }

    /// <summary>
    /// Takes the group afresh from FriendSystem. It also serves as a callback for answers, which
    /// may come when the panel is gone, hence the Alive check.
    /// </summary>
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
            // Accepting a player who had asked makes a friendship, while any other player has only
            // been sent a request.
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
        // The toggle that is being switched off is ignored, and so is a choice of the order
        // already in use, which would scroll the list back for nothing.
        if (Toggle.Current is not { Value: true } || kind == m_sortType)
            return;
        m_sortType = kind;
        UpdateList();
    }

    private void Gift(List<CFriend> friends)
    {
        // FindAll makes a new list, so "gift all" can pass m_friendList itself. If nobody is
        // ready, there is neither a request nor a notice.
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
        // Before the first Show the list is empty and m_type is not yet set, so there is nothing
        // to reload.
        if (m_friendList.Count > 0)
            UpdateList();
    }

    /// <summary>
    /// Refreshes the rows in place, since UpdateList would sort again and reset the scroll
    /// position.
    /// </summary>
    private void Done(string textId)
    {
        m_wrapContent.OrNull()?.Refresh();
        DialogManager.Notice(textId);
    }

    /// <summary>
    /// Null if the argument is no node or has no row above it; the handlers then do nothing.
    /// </summary>
    private static CFriend? FriendOf(object? pressed) => (pressed as Node)?.GetAbove<FriendInfo>()?.Friend;
}

/// <summary>A player in the list, with what can be done.</summary>
public partial class FriendInfo : Component
{
    private Label? m_nameLabel, m_levelLabel, m_loginLabel;
    private Sprite? m_iconSprite;
    private Button? m_giftButton, m_claimButton;
    private Node? m_acceptButton, m_deleteButton, m_whisperButton;

    /// <summary>How much of the day is left until the button serves again.</summary>
    private Sprite? m_giftCoolTimeSprite, m_claimCoolTimeSprite;
    /// <summary>
    /// The default value stands for a missing or unreadable date and lies so far back that the
    /// button is ready at once.
    /// </summary>
    private DateTime m_gifted, m_claimed;

    public CFriend? Friend { get; private set; }

    public void SetFriend(CFriend friend)
    {
        Friend = friend;
        UpdateData();
    }

    public void UpdateData()
    {
        if (Friend is not { } friend)
            return;
        Show(m_nameLabel, friend.name);
        Show(m_levelLabel, Utils.Format("{0}", friend.level));
        // The text stays empty if the date cannot be read or is not in the past, so no negative
        // time is shown.
        Show(m_loginLabel, UCTime.TryParse(friend.loginDate, out var seen) && UCTime.Now - seen is { Ticks: > 0 } ago
            ? Utils.SafeFormat(TextTable.Localization("FRIENDS_SEEN"), TextTable.MakeTimeText(ago))
            : "");
        if (CharacterTable.Instance.Find(friend.icon) is { } unit)
            IconTable.SetIconToUISprite(m_iconSprite, unit);
        var isFriend = friend.type == EFRIEND_TYPE.FRIEND;
        m_acceptButton.OrNull()?.SetActive(friend.type is EFRIEND_TYPE.REQUESTED or EFRIEND_TYPE.RECOMMENDED);
        m_deleteButton.OrNull()?.SetActive(friend.type != EFRIEND_TYPE.RECOMMENDED);
        m_whisperButton.OrNull()?.SetActive(isFriend);
        m_giftButton.OrNull()?.Node.SetActive(isFriend);
        m_claimButton.OrNull()?.Node.SetActive(isFriend);
        m_gifted = UCTime.TryParse(friend.giftDate, out var gifted) ? gifted : default;
        m_claimed = UCTime.TryParse(friend.claimDate, out var claimed) ? claimed : default;
        // A row can be given another player after it has disabled itself, so Enabled has to be
        // worked out again here.
        UpdateCoolTimes();
    }

    protected override void OnLateUpdate() => UpdateCoolTimes();

    /// <summary>
    /// The single | runs both calls. With || the claim button would not be updated while the gift
    /// button waits.
    /// </summary>
    private void UpdateCoolTimes() =>
        Enabled = CoolDown(m_giftButton, m_giftCoolTimeSprite, m_gifted) | CoolDown(m_claimButton, m_claimCoolTimeSprite, m_claimed);

    /// <summary>True while the button has to wait.</summary>
    private static bool CoolDown(Button? button, Sprite? gauge, DateTime used)
    {
        // A missing button counts as ready, so it does not keep the row enabled.
        if (!button.Alive())
            return false;
        // The share of the cool time that is left: after a quarter of it, 1 - 0.25 = 0.75.
        // Clamping gives 0 for a time long past and 1 for one still ahead, which keeps the button
        // locked.
        var left = (float)Math.Clamp(1 - (UCTime.Now - used).TotalSeconds / Configure.SOCIAL_GIFT_COOL_TIME, 0, 1);
        if (gauge.Alive())
            gauge.Amount = left;
        button.Enabled = left <= 0;
        return left > 0;
    }

    private static void Show(Label? label, string text)
    {
        if (label.Alive())
            label.Text = text;
    }
}
