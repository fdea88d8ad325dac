using System.Globalization;
using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.Template;

namespace OVMod.Social;

/// <summary>The player's friends, received and sent requests, and whom the server recommends.</summary>
public sealed class FriendSystem : SystemSingleton<FriendSystem>
{
    private const int FRIENDS_LIST_REQUEST_INTERVAL = 60;

    public sealed class Group
    {
        private readonly OrderedDictionary<string, CFriend> m_table = [];
        private DateTime m_lastUpdateTime;

        public IReadOnlyList<CFriend> FriendList => [.. m_table.Values];

        public uint Count => (uint)m_table.Count;

        public bool IsValid => (UCTime.Now - m_lastUpdateTime).TotalSeconds < FRIENDS_LIST_REQUEST_INTERVAL;

        public CFriend? Find(string? id) => id is null ? null : m_table.GetValueOrDefault(id);

        public bool Has(Player player) => m_table.ContainsKey(player.Id);

        public void Add(CFriend friend) => m_table[friend.id] = friend;

        public bool Remove(string id) => m_table.Remove(id);

        public void UpdateList(IEnumerable<CFriend> friends)
        {
            m_table.Clear();
            foreach (var friend in friends)
                Add(friend);
            m_lastUpdateTime = UCTime.Now;
        }

        public void Clear()
        {
            m_table.Clear();
            m_lastUpdateTime = default;
        }
    }

    private readonly Group[] m_friendGroup = [new(), new(), new(), new()];

    /// <summary>The id of a player whose lobby is to be shown as soon as the own one stands.</summary>
    public string? VisitTarget { get; set; }

    public Group this[EFRIEND_TYPE type] => m_friendGroup[(int)type];

    public bool IsFriend(Player player) => this[EFRIEND_TYPE.FRIEND].Has(player);

    public bool IsRequested(Player player) => this[EFRIEND_TYPE.REQUESTED].Has(player);

    public bool IsProposed(Player player) => this[EFRIEND_TYPE.PROPOSED].Has(player);

    /// <summary>Brings a group up to date; calls back in any case.</summary>
    public void UpdateFriends(EFRIEND_TYPE type, Action<Group>? completed)
    {
        var group = this[type];
        if (group.IsValid || HttpNetworkManager.Instance?.ReqFriendList(type, OnAnswer) != true)
            completed?.Invoke(group);

        void OnAnswer(IRecv result)
        {
            if (result.isSuccess && result is SFriendRecv answer)
            {
                group.UpdateList(answer.FriendInfo);
                if (type == EFRIEND_TYPE.REQUESTED)
                    TellRequests();
            }
            completed?.Invoke(group);
        }
    }

    /// <summary>Asks a player to be a friend, or accepts that player's request.</summary>
    public void AcceptFriend(string id, Action? completed) => HttpNetworkManager.Instance?.ReqFriendAccept(id, result =>
    {
        if (!result.isSuccess || result is not SFriendRecv answer)
            return;
        if (answer.FriendInfo is [var friend, ..])
        {
            if (this[EFRIEND_TYPE.REQUESTED].Remove(friend.id))
                TellRequests();
            else
                this[EFRIEND_TYPE.RECOMMENDED].Remove(friend.id);
            this[answer.Type].Add(friend);
        }
        completed?.Invoke();
    });

    /// <summary>The same for somebody of a list.</summary>
    public void AcceptFriend(CFriend friend, Action? completed) => AcceptFriend(friend.id, () =>
    {
        IgawrksManager.Retention(friend.type == EFRIEND_TYPE.REQUESTED ? "friend_invite_accept" : "friend_invite_complete");
        completed?.Invoke();
    });

    public void DeleteFriend(CFriend friend, Action? completed) => HttpNetworkManager.Instance?.ReqFriendDelete(friend.type, friend.id, result =>
    {
        if (!result.isSuccess || result is not SDeleteFriendRecv answer)
            return;
        this[answer.Type].Remove(answer.Id);
        if (answer.Type == EFRIEND_TYPE.REQUESTED)
            TellRequests();
        completed?.Invoke();
    });

    public void GiftToFriends(List<CFriend> friends, Action<List<CTimePack>>? completed) => HttpNetworkManager.Instance?.ReqFriendGift(
        friends.ConvertAll(friend => friend.id), result => Apply(result, (friend, time) => friend.giftDate = time, completed));

    public void ClaimFromFriends(List<CFriend> friends, Action<List<CTimePack>>? completed) => HttpNetworkManager.Instance?.ReqFriendClaim(
        friends.ConvertAll(friend => friend.id), result => Apply(result, (friend, time) => friend.claimDate = time, completed));

    /// <summary>Once a day for each friend.</summary>
    public static bool IsAvailableToGift(CFriend? friend) => friend is not null && IsADayAgo(friend.giftDate);

    public static bool IsAvailableToClaim(CFriend? friend) => friend is not null && IsADayAgo(friend.claimDate);

    public bool IsAvailableToGift(Player player) => IsAvailableToGift(this[EFRIEND_TYPE.FRIEND].Find(player.Id));

    public bool IsAvailableToClaim(Player player) => IsAvailableToClaim(this[EFRIEND_TYPE.FRIEND].Find(player.Id));

    /// <summary>Another account must not see these friends.</summary>
    protected override void Reset()
    {
        base.Reset();
        foreach (var group in m_friendGroup)
            group.Clear();
        VisitTarget = null;
    }

    private static bool IsADayAgo(string date) =>
        !UCTime.TryParse(date, out var time) || (UCTime.Now - time).TotalSeconds >= Configure.SOCIAL_GIFT_COOL_TIME;

    private void Apply(IRecv result, Action<CFriend, string> set, Action<List<CTimePack>>? completed)
    {
        if (!result.isSuccess || result is not SFriendGiftRecv answer)
            return;
        foreach (var pack in answer.TimePack)
            if (this[EFRIEND_TYPE.FRIEND].Find(pack.UserIdX.ToString(CultureInfo.InvariantCulture)) is { } friend)
                set(friend, pack.DateTime);
        completed?.Invoke(answer.TimePack);
    }

    private void TellRequests()
    {
        if (PlayerManager.LocalPlayer is { } player)
            player.RequiredFriends = this[EFRIEND_TYPE.REQUESTED].Count;
        Bus.Send(Message.UPDATE_REQUESTED_FRIENDS);
    }
}
