/*
 * Holds one Group per EFRIEND_TYPE in memory and changes it when the server answers. A load
 * replaces a whole group, accepting moves a player from one group to another, deleting removes
 * one, and gifts and claims write new dates to members of the FRIEND group. Callers pass
 * callbacks, which run after the groups have been changed and so can read the new state.
 * TellRequests passes a new number of received requests on to the local player and the screens.
 */
using HttpRecvData;
using OVMod.Instance;
using OVMod.Template;
using OVMod.UI;

namespace OVMod.Social;

/// <summary>The player's friends, the received and sent friend requests, and the players whom the server recommends.</summary>
public sealed class FriendSystem : SystemSingleton<FriendSystem>
{
    private const int FRIENDS_LIST_REQUEST_INTERVAL = 60;

    public sealed class Group
    {
        /// <summary>
        /// Keeps the order in which friends were added, so a loaded group lists them as the server
        /// sent them.
        /// </summary>
        private readonly OrderedDictionary<string, CFriend> m_table = [];
        private DateTime m_lastUpdateTime;

        /// <summary>
        /// Each read makes a new list, which stays as it is when the group changes. The CFriend
        /// objects in it are shared, so new gift and claim dates show up there too.
        /// </summary>
        public IReadOnlyList<CFriend> FriendList => [.. m_table.Values];

        public uint Count => (uint)m_table.Count;

        /// <summary>
        /// A group loaded at 12:00:00 is still valid at 12:00:59 but not at 12:01:00. The default
        /// time lies far in the past, so a new or cleared group is loaded on first use.
        /// </summary>
        public bool IsValid => (UCTime.Now - m_lastUpdateTime).TotalSeconds < FRIENDS_LIST_REQUEST_INTERVAL;

        public CFriend? Find(string? id) => id is null ? null : m_table.GetValueOrDefault(id);

        public bool Has(Player player) => m_table.ContainsKey(player.Id);

        /// <summary>
        /// An id that is already present gets the new data and keeps its place, instead of causing
        /// an exception.
        /// </summary>
        public void Add(CFriend friend) => m_table[friend.id] = friend;

        public bool Remove(string id) => m_table.Remove(id);

        public void UpdateList(IEnumerable<CFriend> friends)
        {
            m_table.Clear();
            foreach (var friend in friends)
                Add(friend);
            m_lastUpdateTime = UCTime.Now;
        }

        /// <summary>
        /// A time for an id that is not in the group is ignored.
        /// </summary>
        public void UpdateGiftDate(CTimePack pack) => Find(pack.UserIdX)?.giftDate = pack.DateTime;

        public void UpdateClaimDate(CTimePack pack) => Find(pack.UserIdX)?.claimDate = pack.DateTime;

        public void Clear()
        {
            m_table.Clear();
            // Without this, a cleared group would pass as freshly loaded and stay empty for up to
            // a minute.
            m_lastUpdateTime = default;
        }
    }

    /// <summary>
    /// The value of EFRIEND_TYPE is the index, so a type beyond 3 needs another group here.
    /// </summary>
    private readonly Group[] m_friendGroup = [new(), new(), new(), new()];

    /// <summary>The id of a player whose lobby opens as soon as the own lobby is ready.</summary>
    public string? VisitTarget { get; set; }

    public Group this[EFRIEND_TYPE type] => m_friendGroup[(int)type];

    public bool IsFriend(Player player) => this[EFRIEND_TYPE.FRIEND].Has(player);

    public bool IsRequested(Player player) => this[EFRIEND_TYPE.REQUESTED].Has(player);

    public bool IsProposed(Player player) => this[EFRIEND_TYPE.PROPOSED].Has(player);

    /// <summary>
    /// Loads a group, unless it was loaded within the last minute. After a refusal, <paramref name="failed"/> is called and
    /// the player is told; without <paramref name="failed"/>, <paramref name="completed"/> gets the group as it was.
    /// </summary>
    public void UpdateFriends(EFRIEND_TYPE type, Action<Group>? completed, Action? failed = null)
    {
        var group = this[type];
        // In this case the callback runs before the method returns, so a caller must prepare its
        // screen before the call, as FriendsDialog does with ClearList.
        if (group.IsValid)
            completed?.Invoke(group);
        else
            ServerCall.Load<SFriendRecv>(
                (http, answer) => http.ReqFriendList(type, answer), OnAnswer, failed ?? (() => completed?.Invoke(group)), failed is null ? null : "LIST_REFUSED");

        void OnAnswer(SFriendRecv answer)
        {
            group.UpdateList(answer.FriendInfo);
            if (type == EFRIEND_TYPE.REQUESTED)
                TellRequests();
            completed?.Invoke(group);
        }
    }

    /// <summary>Asks a player to be a friend, or accepts that player's request.</summary>
    public void AcceptFriend(string id, Action? completed, Action? failed = null)
    {
        // The text for a refusal is chosen before the request is sent, from the groups as they are
        // known then. A player in PROPOSED, for example, gives "FRIENDS_ASKED_ALREADY".
        ServerCall.Send<SFriendRecv>((http, answer) => http.ReqFriendAccept(id, answer), OnAnswer, failed,
            this[EFRIEND_TYPE.FRIEND].Find(id) is not null ? "FRIENDS_ALREADY"
            : this[EFRIEND_TYPE.PROPOSED].Find(id) is not null ? "FRIENDS_ASKED_ALREADY"
            : "FRIENDS_REQUEST_REFUSED");

        void OnAnswer(SFriendRecv answer)
        {
            // An answer without a friend moves nobody, but the callback still runs.
            if (answer.FriendInfo is [var friend, ..])
            {
                // The player leaves the received requests or, if not found there, the recommended
                // players, and then joins the group that the answer names. With three requests,
                // accepting one makes TellRequests report two.
                if (this[EFRIEND_TYPE.REQUESTED].Remove(friend.id))
                    TellRequests();
                else
                    this[EFRIEND_TYPE.RECOMMENDED].Remove(friend.id);
                this[answer.Type].Add(friend);
            }
            completed?.Invoke();
        }
    }

    /// <summary>Does the same for a player of one of the lists, and reports it to the statistics service.</summary>
    public void AcceptFriend(CFriend friend, Action? completed) => AcceptFriend(friend.id, () =>
    {
        IgawrksManager.Retention(friend.type == EFRIEND_TYPE.REQUESTED ? "friend_invite_accept" : "friend_invite_complete");
        completed?.Invoke();
    });

    public void DeleteFriend(CFriend friend, Action? completed) =>
        ServerCall.Send<SDeleteFriendRecv>((http, answer) => http.ReqFriendDelete(friend.type, friend.id, answer), answer =>
        {
            // The group and id come from the answer, not from the friend passed in.
            this[answer.Type].Remove(answer.Id);
            if (answer.Type == EFRIEND_TYPE.REQUESTED)
                TellRequests();
            completed?.Invoke();
        });

    /// <summary>
    /// The ids are read when the request is built, so the caller should not change the list after
    /// handing it over.
    /// </summary>
    public void GiftToFriends(List<CFriend> friends, Action<List<CTimePack>>? completed) =>
        Exchange((http, answer) => http.ReqFriendGift(friends.ConvertAll(friend => friend.id), answer), this[EFRIEND_TYPE.FRIEND].UpdateGiftDate, completed);

    public void ClaimFromFriends(List<CFriend> friends, Action<List<CTimePack>>? completed) =>
        Exchange((http, answer) => http.ReqFriendClaim(friends.ConvertAll(friend => friend.id), answer), this[EFRIEND_TYPE.FRIEND].UpdateClaimDate, completed);

    /// <summary>Each friend can get one gift a day.</summary>
    public static bool IsAvailableToGift(CFriend? friend) => friend is not null && IsADayAgo(friend.giftDate);

    /// <summary>
    /// Claims have a date of their own but wait as long as gifts do. A player who is not a friend
    /// arrives here as null and gives false.
    /// </summary>
    public static bool IsAvailableToClaim(CFriend? friend) => friend is not null && IsADayAgo(friend.claimDate);

    public bool IsAvailableToGift(Player player) => IsAvailableToGift(this[EFRIEND_TYPE.FRIEND].Find(player.Id));

    public bool IsAvailableToClaim(Player player) => IsAvailableToClaim(this[EFRIEND_TYPE.FRIEND].Find(player.Id));

    /// <summary>Clears all groups, so that the next account does not see them.</summary>
    protected override void Reset()
    {
        base.Reset();
        foreach (var group in m_friendGroup)
            group.Clear();
        VisitTarget = null;
    }

    /// <summary>
    /// A missing or unreadable date counts as no earlier gift and gives true. Otherwise the wait
    /// ends exactly when the cool time in seconds has passed, and a date in the future gives false.
    /// </summary>
    internal static bool IsADayAgo(string date) =>
        !UCTime.TryParse(date, out var time) || (UCTime.Now - time).TotalSeconds >= Configure.SOCIAL_GIFT_COOL_TIME;

    private static void Exchange(ServerRequest request, Action<CTimePack> update, Action<List<CTimePack>>? completed) =>
        ServerCall.Send<SFriendGiftRecv>(request, answer =>
        {
            // All dates are written before the callback runs, because the panel's buttons and rows
            // are refreshed from them.
            answer.TimePack.ForEach(update);
            completed?.Invoke(answer.TimePack);
        });

    private void TellRequests()
    {
        // The count is set before the message goes out, because listeners such as
        // FriendsDialog.UpdateNotis read it from the player.
        if (PlayerManager.LocalPlayer is { } player)
            player.RequiredFriends = this[EFRIEND_TYPE.REQUESTED].Count;
        Bus.Send(Message.UPDATE_REQUESTED_FRIENDS);
    }
}
