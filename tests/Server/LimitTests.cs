/*
 * Takes one captain through a table of limits, each with a function that prepares the server's
 * state directly, sends a real request and returns its code. The main test calls each function
 * with step 0 and then with step 1, in the table's order and on the same account. What an entry
 * leaves behind, such as a later clock, a full list of friends or a joined realm, is therefore
 * still there for the entries after it. Login must come first, because the requests and the access
 * to the state rest on m_player. A second test checks that a token does not open another account.
 */
using Common;
using ERROR;
using OVMod.Data;
using OVMod.Network;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.RealmWar;
using OVMod.Server.Api.Ships;
using OVMod.Server.Api.SiegeWar;
using OVMod.Server.Api.Social;
using OVMod.Server.Api.Stores;
using OVMod.Server.Api.Units;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Server;

/// <summary>Goes up to a limit, which is allowed, and then a step beyond, which must be refused and change nothing.</summary>
public sealed class LimitTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    private const uint Planet = 5;

    /// <summary>
    /// Set by Login and replaced after each shift in Pass, so it is read anew for each request and
    /// not kept in a variable.
    /// </summary>
    private ServerFixture.Player m_player = null!;

    /// <summary>What stays within the limit at the first step (0) and passes it at the second (1). Returns the answer's code.</summary>
    private static readonly (string What, Func<LimitTests, int, ushort> Try)[] s_limits =
    [
        ("a price that is there only once", static (t, step) =>
        {
            // 1999 coins pay once but not twice for any price from 1000 to 1999; a price of 1000
            // would leave 999. At step 1 the purse stays as the first purchase left it.
            if (step == 0)
                t.State((Wallet wallet) => wallet.Points[EPOINT_TYPE.GAME_POINTS] = 1999);
            return t.Buy("TAPE");
        }),
        ("a coupon", static (t, _) => t.Ask<ANS_REGISTERCOUPONSERIAL>("register/couponserial", new REQ_REGISTERCOUPONSERIAL { szSerial = "ahoy" }).Rtn),
        ("a product once a day", static (t, _) => t.Buy("LIMITED_TAPE")),
        ("a product once ever", static (t, step) =>
        {
            // Step 0 passes no time. Forty days later the product must still be refused, which
            // tells it from one that returns daily or monthly.
            t.Pass(days: 40 * step);
            return t.Buy("WELCOME_PACK");
        }),
        ("an offer of the black market", static (t, _) =>
        {
            // The offers must be in the state before one can be named. Asking again at step 1 must
            // not renew them, as the first offer has to be the one already bought.
            t.Ask<ANS_GENERALPRODUCTLIST>("generalproductlist", new REQ_GENERALPRODUCTLIST());
            return t.Ask<ANS_GENERALPRODUCTPURCHASE>("purchasegeneralproduct", new REQ_GENERALPRODUCTPURCHASE { ProductId = t.State((OfferState state) => state.Offers[0].RefId) }).Rtn;
        }),
        ("ten paid refreshes of the black market", static (t, step) =>
        {
            // Nine are already counted, so step 0 is the tenth refresh and step 1 the eleventh.
            if (step == 0)
                t.State((OfferState offers) => offers.Refreshes = 9);
            return t.Send<ANS_GENERALPRODUCTRESET>("DELETE", "generalproductlist", new REQ_GENERALPRODUCTRESET { bCash = 1 }).Rtn;
        }),
        ("the last clip of the day", static (t, step) =>
        {
            // The day is set along with the count, so that the two clips count as today's. It
            // comes from the server's clock, which earlier entries have moved.
            if (step == 0)
                t.State((AdState ads) => (ads.Day, ads.Watched[EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN]) = (DateOnly.FromDateTime(t.Now), 2));
            return t.Ask<ANS_RECVWATCHADREWARD>(HttpNetworkManager.Cmd_Adreward, new REQ_RECVWATCHADREWARD { Type = (byte)EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN, bWatch = 1 }).Rtn;
        }),
        ("a friend's gift of the day", static (t, _) =>
        {
            var friend = t.State((FriendState friends) => friends.Bonds.First(static bond => bond.Value.Type == EFRIEND_TYPE.FRIEND).Key);
            return t.Ask<ANS_FRIENDGIFT>("friendgift", new REQ_FRIENDGIFT { FriendIdInfoNum = 1 }, new FRIEND_ID_INFO { UserIdx = friend }).Rtn;
        }),
        ("thirty friends", static (t, _) =>
        {
            var asking = t.State((FriendState friends) =>
            {
                // Fills up with invented friends to 29, so the accepted request makes thirty. At
                // step 1 the loop adds none, and the next request would be the thirty-first. The
                // account needs two open requests, or First throws.
                for (var other = 1_000_000ul; friends.Friends < 29; other++)
                    friends.Bonds[other] = new FriendState.Bond { Type = EFRIEND_TYPE.FRIEND };
                return friends.Bonds.First(static bond => bond.Value.Type == EFRIEND_TYPE.REQUESTED).Key;
            });
            return t.Send<ANS_FRIENDACCEPT>("PUT", "friend", new REQ_FRIENDACCEPT { FriendId = asking }).Rtn;
        }),
        ("one ship in the dock", static (t, step) =>
        {
            // Two different ships, each removed from the fleet before it is ordered, so that only
            // the occupied dock can be the reason for the refusal.
            var ship = step == 0 ? "SHIP_KITTIWAKE_REFIT" : "SHIP_HERON";
            t.State((Fleet fleet) => fleet.Ships.RemoveAll(owned => owned.RefId == ship));
            return t.Ask<ANS_SHIPBUILDSTART>("buildship", new REQ_SHIPBUILDSTART { ShipRefID = ship }).Rtn;
        }),
        ("one study at a time", static (t, _) => t.Ask<ANS_RESEARCHSTART>("startresearch", new REQ_RESEARCHSTART { ResearchRefId = "HULLS" }).Rtn),
        ("an explorer's way", static (t, step) =>
        {
            t.Ask<ANS_RVRJOIN>("rvr/join", new REQ_RVRJOIN { RealmType = (byte)EREALM_TYPE.REALM_RED });
            var ship = t.State((Profile profile) => profile.Realm);
            // The comparison of the distance is evaluated before the ==, so step 0 finds a point
            // within the range and step 1 one beyond it. Owner 0 holds the state that is not one
            // player's.
            var goal = t.State((RealmWarState war) => war.Points.Values.First(point => point.Row().ExploreReward.Length > 0
                && RealmChart.Distance(ship, point.Id, t.Now) > RvR.Map.ExploreRange == (step == 1)), 0);
            t.State((RealmWarState war) => war.Points[goal.Id].Red.Points = goal.Max, 0);
            // Takes the last unit at step 0 and the one before it at step 1, because the last is
            // already on its way.
            var unit = t.State((Barracks barracks) => barracks.Units[^(1 + step)].UnitInfo.Idx);
            return t.Ask<ANS_RVRPERFORMEXPLORE>("rvr/performexplore", new REQ_RVRPERFORMEXPLORE { UnitId = unit, Destination = goal.Id }).Rtn;
        }),
        ("a planet's tribute", static (t, step) =>
        {
            // The hold is made anew at both steps with five unpaid hours, so that a tribute is due
            // each time and only the owner differs.
            t.State((SiegeState siege) => siege.Holds[Planet] = new Hold
            {
                Owner = step == 0 ? t.m_player.Idx : t.m_player.Idx + 1, Since = t.Now, PaidUntil = t.Now.AddHours(-5), TruceUntil = t.Now.AddDays(1),
            }, 0);
            return t.Ask<ANS_SGWPLANETREWARD>("sgw/planetreward", new REQ_SGWPLANETREWARD { PointId = Planet }).Rtn;
        }),
        ("the energy of a battle", static (t, step) =>
        {
            const ETICKET_TYPE energy = ETICKET_TYPE.ENERGY_TICKET;
            // Changes the energy by the difference between the stage's cost and what is there,
            // which may be negative: with a cost of 6 and 30 in the wallet it is -24. Exactly one
            // battle can be paid.
            if (step == 0)
                t.State((Wallet wallet) => wallet.Change(energy, StageTable.Instance.Find("100101")!.Energy - (int)wallet.Count(energy, t.Now), t.Now));
            return t.Ask<ANS_STARTPVESTAGE>("pvestage", new REQ_STARTPVESTAGE { StageRefID = "100101" }).Rtn;
        }),
        ("ten rewards for daily missions", static (t, step) =>
        {
            t.Ask<ANS_ACHIEVELIST>("achieve", new REQ_ACHIEVELIST());
            return t.Claim(t.State((AchievementState missions) =>
            {
                if (step == 0)
                    missions.DailyReward = 9;
                // Needs an ongoing daily mission at each step; without one the index is -1 and the
                // next line throws.
                var at = missions.All.FindIndex(static mission => mission is { Type: (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, Status: (byte)EACHIEVEMENT_STATUS.OnGoing });
                missions.All[at] = missions.All[at] with { Status = (byte)EACHIEVEMENT_STATUS.Completion };
                return missions.All[at].RefId;
            }));
        }),
        ("a mission for the captain's level", static (t, step) =>
        {
            var mission = AchievementTable.Instance.Find("LEVEL_1")!;
            // Step 0 has exactly the level that the mission asks for, step 1 one less.
            t.State((Profile profile) => profile.Lev = mission.Point - (uint)step);
            // Forgets the mission, so that step 1 is not refused merely because the reward was
            // claimed at step 0.
            t.State((AchievementState missions) => missions.All.RemoveAll(known => known.RefId == mission.Id));
            // Reports the full points at both steps. The claim at step 1 must fail all the same,
            // so the report cannot stand in for the captain's real level.
            t.Send<ANS_ACHIEVEUPDATE>("PUT", "achieve", new REQ_ACHIEVEUPDATE { AchieveInfoNum = 1 }, new ACHIEVE_INFO { RefId = mission.Id, Point = mission.Point });
            return t.Claim(mission.Id);
        }),
        ("the last machine", static (t, step) =>
        {
            if (step == 0)
            {
                // Takes the machines out of the teams and, below, back from their journeys, so
                // that neither can forbid the sale. Two are left: the first may go, the other not.
                // This entry stands last because it strips the captain of what others use.
                t.State((Teams teams) => teams.All = teams.All.ConvertAll(static team => team with { UnitId_Dock1 = "0", UnitId_Dock2 = "0", UnitId_Dock3 = "0" }));
                t.State((Barracks barracks) => barracks.Units.RemoveRange(0, barracks.Units.Count - 2));
                t.State((Barracks barracks) => barracks.Units = barracks.Units.ConvertAll(static unit => unit with { UnitInfo = unit.UnitInfo with { ExploreDestination = 0 } }));
            }
            return t.Ask<ANS_UNITSELL>("sellunit", new REQ_UNITSELL { UseUnitInfoNum = 1 }, new USEUNIT_INFO { UnitIdx = t.State((Barracks barracks) => barracks.Units[^1].UnitInfo.Idx) }).Rtn;
        }),
    ];

    /// <summary>
    /// The server's time including its shift, which may be weeks ahead of the system's.
    /// </summary>
    private DateTime Now => fixture.Server.Clock.Now;

    [Fact]
    public void The_last_step_within_a_limit_is_allowed_and_the_next_one_refused()
    {
        // Has to be set before Login, which makes the account.
        fixture.Server.Seed = "rich";
        Login();
        // Assert.All goes on after a failure and reports all entries that failed.
        Assert.All(s_limits, limit =>
        {
            // Plenty of money for each entry, so that a refusal is not due to an empty purse
            // unless the entry empties it itself.
            State((Wallet wallet) => wallet.Points[EPOINT_TYPE.GAME_POINTS] = wallet.Points[EPOINT_TYPE.CASH_POINTS] = 1_000_000);
            Assert.True(limit.Try(this, 0) is DEF.SUCCESS or DEF.SUCCESS_WITHINFO, limit.What + " is refused");
            // Read between the two steps, because the allowed one may cost or bring coins and only
            // the refused one must leave them alone.
            var coins = State((Wallet wallet) => wallet[EPOINT_TYPE.GAME_POINTS]);
            Assert.True(limit.Try(this, 1) > DEF.SUCCESS_WITHINFO, limit.What + " is granted twice");
            Assert.Equal(coins, State((Wallet wallet) => wallet[EPOINT_TYPE.GAME_POINTS]));
        });
    }

    [Fact]
    public async Task A_token_opens_only_its_own_account()
    {
        var (thief, victim) = (await fixture.Login("thief"), await fixture.Login("victim"));
        // The thief's own account comes first and shows that the token is good, so the victim's
        // refusal is due to the account alone.
        foreach (var (user, code) in new[] { (thief, DEF.SUCCESS), (victim, DEF.EXPIRE_TOKEN) })
            Assert.Equal(code, new CPacketReader((await fixture.Ask("POST", "mail", (user with { Token = thief.Token }).Head.Done))!).Read<ANS_MAILLIST>().Rtn);
    }

    private ushort Buy(string product) => Ask<ANS_PRODUCTPURCHASE>("purchaseproduct", new REQ_PRODUCTPURCHASE { ProductRefId = product }).Rtn;

    /// <summary>Lets some days pass, after which the session has run out.</summary>
    private void Pass(int days)
    {
        fixture.Server.Clock.Shift += TimeSpan.FromDays(days);
        Login();
    }

    /// <summary>
    /// Waits for the result here, since the functions of the table are not asynchronous.
    /// </summary>
    private void Login() => m_player = fixture.Login("greedy").GetAwaiter().GetResult();

    private ushort Claim(string mission) => Send<ANS_ACHIEVEREWARD>("DELETE", "achieve", new REQ_ACHIEVEREWARD { RefId = mission }).Rtn;

    private T Ask<T>(string path, params object[] request)
        where T : struct => Send<T>("POST", path, request);

    /// <summary>
    /// Reads only the answer's first record, which is enough for the code; lists behind it are
    /// ignored.
    /// </summary>
    private T Send<T>(string verb, string path, params object[] request)
        where T : struct => new CPacketReader(fixture.Ask(verb, path, m_player.Body(request)).GetAwaiter().GetResult()!).Read<T>();

    /// <summary>
    /// Without an owner it is the captain's own state. The entries about the realm war and the
    /// planets pass 0 for the shared one.
    /// </summary>
    private TResult State<TState, TResult>(Func<TState, TResult> use, ulong? owner = null)
        where TState : class, new() => fixture.State(use, owner ?? m_player.Idx);

    private void State<TState>(Action<TState> use, ulong? owner = null)
        where TState : class, new() => fixture.State(use, owner ?? m_player.Idx);
}
