/*
 * Keeps friendships between players and the daily gifts that go with them. A relation is stored
 * twice, once in each player's FriendState, so a change of type takes one call of Bind per side
 * and an ending takes one call of Part per side. List and Waiting go through Visit first, which is
 * where the server's captains answer proposals and send requests of their own. Gift and Claim go
 * through Named, which hands them the stored bonds of real friends, and they then record the
 * present time in these bonds.
 */
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Social;

/// <summary>A player's relations to others. Each of two friends stores their own side.</summary>
[Stored("FriendState")]
public sealed class FriendState
{
    /// <summary>
    /// Being a class, a bond that was taken from the dictionary is the stored one, and Gift and
    /// Claim rely on this when they set its times.
    /// </summary>
    public sealed class Bond
    {
        public EFRIEND_TYPE Type;

        /// <summary>When the friendship began, and when a gift was last sent, received and claimed.</summary>
        public DateTime Since, Gift, Received, Claim;
    }

    /// <summary>
    /// The key is the other player's id. Requests that are still open are in here too, told apart
    /// by their type.
    /// </summary>
    public Dictionary<ulong, Bond> Bonds = [];

    /// <summary>Relations that have ended. They keep the times of the gifts, so that a new friendship does not pay again on the same day.</summary>
    public Dictionary<ulong, Bond> Former = [];
    /// <summary>
    /// The day on which Visit last looked for a captain to send a request. The default lies before
    /// any present day, so a new player gets one at the first visit.
    /// </summary>
    public DateOnly LastVisitor;

    /// <summary>
    /// Ends only this player's side, so the caller has to do the same for the other one. An unknown
    /// user changes nothing.
    /// </summary>
    public void Part(ulong user)
    {
        if (Bonds.Remove(user, out var bond))
            Former[user] = bond;
    }

    /// <summary>
    /// Open proposals and requests do not count towards the limit.
    /// </summary>
    public int Friends => Bonds.Values.Count(b => b.Type == EFRIEND_TYPE.FRIEND);
}

public static class FriendRequests
{
    private const int MostFriends = 30;
    private const int Recommended = 10;
    /// <summary>
    /// Compared with the bond's Since, and only during a visit. A captain therefore accepts at the
    /// first list or count of requests that comes 20 seconds or more after the proposal.
    /// </summary>
    private static readonly TimeSpan s_thinkingTime = TimeSpan.FromSeconds(20);

    [Request<ANS_FRIENDLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Friend)]
    public static byte[] List(Call call)
    {
        var type = (EFRIEND_TYPE)call.Read<REQ_FRIENDLIST>().Type;
        Refusal.Unless(type < EFRIEND_TYPE.FRIEND_TYPE_MAX);
        // The visit comes before the selection, so that a request just accepted or received is
        // already in this answer.
        var state = Visit(call);
        // Recommendations are worked out anew and never stored as bonds, unlike the other types.
        var users = type == EFRIEND_TYPE.RECOMMENDED ? Strangers(call, state) : state.Bonds.Where(b => b.Value.Type == type).Select(b => b.Key);
        return Answer.Of(new ANS_FRIENDLIST { Type = (byte)type }, users.Select(user => Describe(call, state, user, type)).ToList());
    }

    /// <summary>Accepts a friend request or, if there is none, sends one.</summary>
    [Request<ANS_FRIENDACCEPT>(EHttpVer.PUT, HttpNetworkManager.Cmd_Friend)]
    public static byte[] Accept(Call call)
    {
        var other = call.Read<REQ_FRIENDACCEPT>().FriendId;
        // An account without a name counts as unknown, so no state is touched for an id that
        // belongs to nobody.
        Refusal.Unless(other != call.User && call.Server.Accounts.Name(other).Length > 0, DEF.INVALID_PLAYER);
        var (mine, theirs) = (call.My<FriendState>(), call.Ledger.Of<FriendState>(other));
        // Both sides need room even when this only sends a request.
        Refusal.Unless(mine.Friends < MostFriends && theirs.Friends < MostFriends);
        var known = mine.Bonds.GetValueOrDefault(other)?.Type;
        // No bond means a new proposal, and REQUESTED means that the other side asked first. A
        // second proposal or a player who is a friend already is refused.
        Refusal.Unless(known is null or EFRIEND_TYPE.REQUESTED);
        var type = known is null ? EFRIEND_TYPE.PROPOSED : EFRIEND_TYPE.FRIEND;
        Bind(call, mine, other, type);
        // The two sides mirror each other: PROPOSED here is REQUESTED there, until both become
        // FRIEND.
        Bind(call, theirs, call.User, known is null ? EFRIEND_TYPE.REQUESTED : EFRIEND_TYPE.FRIEND);
        return Answer.Of(new ANS_FRIENDACCEPT { Type = (byte)type }, new List<FRIEND_INFO> { Describe(call, mine, other, type) });
    }

    [Request<ANS_FRIENDDELETE>(EHttpVer.DELETE, HttpNetworkManager.Cmd_Friend)]
    public static byte[] Delete(Call call)
    {
        var request = call.Read<REQ_FRIENDDELETE>();
        var mine = call.My<FriendState>();
        // The type in the request must match the stored one. An unknown player yields null, which
        // matches no type and is refused. Declining a request and withdrawing a proposal take this
        // way too.
        Refusal.Unless(mine.Bonds.GetValueOrDefault(request.FriendId)?.Type == (EFRIEND_TYPE)request.Type);
        mine.Part(request.FriendId);
        call.Ledger.Of<FriendState>(request.FriendId).Part(call.User);
        return Answer.Of(new ANS_FRIENDDELETE { Type = request.Type, FriendId = request.FriendId });
    }

    /// <summary>Sends gifts. Each friend can get one a day; friends who already have it are skipped.</summary>
    [Request<ANS_FRIENDGIFT>(EHttpVer.POST, HttpNetworkManager.Cmd_FriendGift)]
    public static byte[] Gift(Call call)
    {
        var given = new List<FRIEND_GIFT_INFO>();
        foreach (var (user, bond) in Named(call, call.Read<REQ_FRIENDGIFT>().FriendIdInfoNum))
        {
            if (!IsDue(bond.Gift, call.Now))
                continue;
            bond.Gift = call.Now;
            // The friend's side gets the same time, which IsWaiting compares with his last claim
            // to see whether a gift is there.
            if (call.Ledger.Of<FriendState>(user).Bonds.GetValueOrDefault(call.User) is { } theirs)
                theirs.Received = bond.Gift;
            given.Add(new FRIEND_GIFT_INFO { UserIdx = user, DateTime = ServerClock.Text(bond.Gift) });
        }

        Refusal.Unless(given.Count > 0);
        return Answer.Of(default(ANS_FRIENDGIFT), given);
    }

    [Request<ANS_FRIENDCLAIM>(EHttpVer.POST, HttpNetworkManager.Cmd_FriendClaim)]
    public static byte[] Claim(Call call)
    {
        var claimed = new List<FRIEND_GIFT_INFO>();
        foreach (var (user, bond) in Named(call, call.Read<REQ_FRIENDCLAIM>().FriendIdInfoNum))
        {
            if (!IsWaiting(call, user, bond))
                continue;
            // Starts the waiting time for this friend and makes the received gift older than the
            // claim, so it cannot be claimed twice.
            bond.Claim = call.Now;
            claimed.Add(new FRIEND_GIFT_INFO { UserIdx = user, DateTime = ServerClock.Text(bond.Claim) });
        }

        Refusal.Unless(claimed.Count > 0);
        // The points are added once for all friends, so three claimed gifts pay three times
        // Prices.FriendGift.
        return Answer.Of(
            default(ANS_FRIENDCLAIM),
            claimed,
            new List<POINT_INFO> { call.My<Wallet>().Add(EPOINT_TYPE.FRIENDSHIP_POINTS, Prices.FriendGift * (uint)claimed.Count) });
    }

    /// <summary>The number of friend requests that the player has not answered.</summary>
    public static uint Waiting(Call call) => (uint)Visit(call).Bonds.Values.Count(b => b.Type == EFRIEND_TYPE.REQUESTED);

    /// <summary>
    /// Updates the player's friends: the server's captains accept requests after a while, and one of them sends a request
    /// each day.
    /// </summary>
    private static FriendState Visit(Call call)
    {
        var state = call.My<FriendState>();
        var captains = call.Ledger.Shared<Neighbourhood>().Captains;
        // The loop runs over a copy, because Bind writes to the same dictionary.
        foreach (var (user, bond) in state.Bonds.ToList())
        {
            if (bond.Type != EFRIEND_TYPE.PROPOSED || !captains.Contains(user) || call.Now - bond.Since < s_thinkingTime)
                continue;
            Bind(call, state, user, EFRIEND_TYPE.FRIEND);
            Bind(call, call.Ledger.Of<FriendState>(user), call.User, EFRIEND_TYPE.FRIEND);
        }

        // A player with 15 friends or more gets no visitor. The day is not marked then, so one can
        // still come today if the number falls.
        if (state.LastVisitor >= call.Today || state.Friends >= MostFriends / 2)
            return state;
        state.LastVisitor = call.Today;
        // Without a stranger FirstOrDefault gives 0, which stands for nobody here. The day is used
        // up all the same.
        if (Strangers(call, state).FirstOrDefault() is var visitor and not 0)
        {
            Bind(call, state, visitor, EFRIEND_TYPE.REQUESTED);
            Bind(call, call.Ledger.Of<FriendState>(visitor), call.User, EFRIEND_TYPE.PROPOSED);
        }

        return state;
    }

    /// <summary>Captains that the player does not know yet, those of the nearest level first.</summary>
    private static IEnumerable<ulong> Strangers(Call call, FriendState state)
    {
        // The levels are compared as signed numbers, since a difference can be negative. For a
        // player of level 20, a captain of level 18 (2 away) comes before one of level 25 (5
        // away).
        var level = (int)call.My<Profile>().Lev;
        return call.Ledger.Shared<Neighbourhood>().Captains
            .Where(user => user != call.User && !state.Bonds.ContainsKey(user))
            .OrderBy(user => Math.Abs((int)call.Ledger.Of<Profile>(user).Lev - level))
            .Take(Recommended);
    }

    /// <summary>
    /// Sets one side of a relation. A present or former bond is used again, so its gift times live
    /// on while Since starts anew. Removing it from Former keeps a user in only one of the two
    /// dictionaries.
    /// </summary>
    public static void Bind(Call call, FriendState state, ulong user, EFRIEND_TYPE type)
    {
        var bond = state.Bonds.GetValueOrDefault(user) ?? state.Former.GetValueOrDefault(user) ?? new FriendState.Bond();
        (bond.Type, bond.Since) = (type, call.Now);
        state.Bonds[user] = bond;
        state.Former.Remove(user);
    }

    /// <summary>
    /// Reads the ids that follow the request's head, so the caller must have read that first.
    /// Repeated ids and players who are not friends are dropped silently.
    /// </summary>
    private static List<(ulong User, FriendState.Bond Bond)> Named(Call call, int count)
    {
        var bonds = call.My<FriendState>().Bonds;
        return [.. call.ReadList<FRIEND_ID_INFO>(count)
            .Select(id => id.UserIdx).Distinct()
            .Where(user => bonds.GetValueOrDefault(user)?.Type == EFRIEND_TYPE.FRIEND)
            .Select(user => (user, bonds[user]))];
    }

    /// <summary>
    /// Measures elapsed seconds, not calendar days. A time that was never set is so far back that
    /// it is due.
    /// </summary>
    private static bool IsDue(DateTime last, DateTime now) => (now - last).TotalSeconds >= Configure.SOCIAL_GIFT_COOL_TIME;

    /// <summary>True when there is a gift to claim. The server's captains send one every day.</summary>
    private static bool IsWaiting(Call call, ulong user, FriendState.Bond bond) => IsDue(bond.Claim, call.Now)
        && (call.Ledger.Shared<Neighbourhood>().Captains.Contains(user) || bond.Received > bond.Claim);

    /// <summary>The game offers a gift one day after this time. While no gift has come, it is a time ahead.</summary>
    private static DateTime ClaimDate(Call call, ulong user, FriendState.Bond bond) =>
        IsDue(bond.Claim, call.Now) && !IsWaiting(call, user, bond) ? call.Now.AddSeconds(Configure.SOCIAL_GIFT_COOL_TIME) : bond.Claim;

    /// <summary>
    /// Captains never report, so their time is made up from their id: between 0 and 599 minutes
    /// ago, and the same distance at each call. Id 20 gives 740 % 600, or 140 minutes.
    /// </summary>
    private static DateTime LastSeen(Call call, ulong user) => call.Ledger.Shared<Neighbourhood>().Captains.Contains(user)
        ? call.Now.AddMinutes(-(double)(user * 37 % 600))
        : call.Ledger.Of<PlayerRequests.ContactState>(user).LastReport;

    /// <summary>
    /// The type comes from the caller, as recommended captains have no bond. Their gift and claim
    /// dates are default values.
    /// </summary>
    private static FRIEND_INFO Describe(Call call, FriendState state, ulong user, EFRIEND_TYPE type)
    {
        var profile = call.Ledger.Of<Profile>(user);
        var bond = state.Bonds.GetValueOrDefault(user);
        return new FRIEND_INFO
        {
            Type = (byte)type,
            UserIdX = user,
            szName = call.Server.Accounts.Name(user),
            Icon = profile.Icon,
            Level = profile.Lev,
            LoginDate = ServerClock.Text(LastSeen(call, user)),
            GiftDate = ServerClock.Text(bond?.Gift ?? default),
            ClaimDate = ServerClock.Text(bond is null ? default : ClaimDate(call, user, bond)),
        };
    }
}
