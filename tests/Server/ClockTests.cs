/*
 * Checks that the server's time never runs backwards and that a wrong clock takes nothing from a
 * captain for good. Daily and Lasting map a name to an action that uses something up and returns
 * whether it was to be had; MustWork runs a whole set and names what failed. The main test uses
 * everything up, lets one captain play on under a shifted clock with restarts between, then moves
 * to 50 hours from now and expects everything again for both. Other tests cover the time kept over
 * restarts, saves with days ahead, and how the game's UCTime follows the server. Clock.Shift is
 * the lever throughout.
 */
using System.Globalization;
using Common;
using ERROR;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Network;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.RealmWar;
using OVMod.Server.Api.Ships;
using OVMod.Server.Api.SiegeWar;
using OVMod.Server.Api.Social;
using OVMod.Server.Api.Stages;
using OVMod.Server.Api.Stores;
using OVMod.Server.Requests;
using OVMod.Server.State;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Server;

/// <summary>Plays while the computer's clock is wrong, and again when it is right.</summary>
public sealed class ClockTests : IAsyncLifetime
{
    /// <summary>
    /// Research is started by a request, which must be refused while it runs. Yard is written
    /// straight into the fleet with eight hours to go, so the next check succeeds only when that
    /// time has passed.
    /// </summary>
    private const string Ship = "SHIP_KITTIWAKE", Research = "HULLS", Yard = "SHIP_HERON";
    /// <summary>
    /// The siege ship joins at Ferry. Later moves try Orchard first and Ferry only if that is
    /// refused, so there is a target wherever the ship stands.
    /// </summary>
    private const uint Ferry = 1, Orchard = 3;

    /// <summary>
    /// Each test gets a server of its own, because shifts and restarts would upset any test that
    /// shared it.
    /// </summary>
    private readonly ServerFixture m_fixture = new();

    public Task InitializeAsync() => m_fixture.InitializeAsync();

    public Task DisposeAsync() => m_fixture.DisposeAsync();

    /// <summary>What a captain can have again after a day.</summary>
    private Dictionary<string, Func<ulong, bool>> Daily => new()
    {
        ["energy"] = user =>
        {
            var energy = State((Wallet wallet) => wallet.Count(ETICKET_TYPE.ENERGY_TICKET, m_fixture.Server.Clock.Now), user);
            // Half is spent after counting: 80 leaves 40, so the next call returns true only if at
            // least 20 have come back by then.
            State((Wallet wallet) => wallet.Change(ETICKET_TYPE.ENERGY_TICKET, (int)energy / -2, m_fixture.Server.Clock.Now), user);
            return energy >= 60;
        },
        ["ration"] = user => Ask<ANS_ATTEND>(user, CheckInRequests.Attend, new REQ_ATTEND { Type = 1 }) is { Rtn: DEF.SUCCESS_WITHINFO },
        ["welcome gift"] = user => Ask<ANS_ATTEND>(user, CheckInRequests.Attend, new REQ_ATTEND()) is { Rtn: DEF.SUCCESS_WITHINFO },
        ["crystals of the day"] = user => Ask<ANS_PRODUCTPURCHASE>(user, StoreRequests.Purchase, new REQ_PRODUCTPURCHASE { ProductRefId = "CASH_GIFT" }) is not null,
        ["clip"] = user => Ask<ANS_RECVWATCHADREWARD>(user, AdRequests.Reward, new REQ_RECVWATCHADREWARD { Type = (byte)EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2, bWatch = 1 }) is not null,
        ["points of friends"] = user => Ask<ANS_FRIENDCLAIM>(user, FriendRequests.Claim, new REQ_FRIENDCLAIM { FriendIdInfoNum = 1 }, new FRIEND_ID_INFO { UserIdx = State((Neighbourhood all) => all.Captains[0], 0) }) is not null,
        ["offers of the market"] = user =>
        {
            var before = State((OfferState state) => state.Until, user);
            var market = Ask<ANS_GENERALPRODUCTLIST>(user, GeneralStoreRequests.List, new REQ_GENERALPRODUCTLIST());
            // The offers must have been renewed and must also run out within four hours (14400
            // seconds); an end set under a clock far ahead would break the second condition.
            return market is { RefreshLeftTime: <= 4 * 3600 } && State((OfferState state) => state.Until, user) != before;
        },
        ["boss hunts"] = user =>
        {
            var units = State((Teams teams) => Teams.Members(teams.All[0]), user);
            var start = new REQ_DAILYMODESTART { StageRefID = "200101", Mode = (byte)EDAILY_MODES.BOSS, DurabilityInfoNum = (ushort)units.Count };
            var isFirst = Ask<ANS_DAILYMODESTART>(user, DailyModeRequests.Start, [start, .. units.Select(unit => (object)new DURABILITY_INFO { UnitIdx = unit })]) is { DailyModeInfo.Count: 1 };
            // Full repair after each hunt keeps worn units from being the reason why the next
            // start is refused.
            State((Barracks barracks) => barracks.Units = barracks.Units.ConvertAll(unit => unit with { UnitInfo = unit.UnitInfo with { DurValue = 500 } }), user);
            return isFirst;
        },
        ["missions"] = user =>
        {
            Ask<ANS_ACHIEVELIST>(user, AchievementRequests.List, new REQ_ACHIEVELIST());
            var orders = State((AchievementState state) => state.All.FindAll(a => a.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY), user);
            // This has to be judged before the report below, which gives the first mission a point
            // so that the same six do not pass for new ones next time.
            var isNew = orders.Count == 6 && orders.TrueForAll(order => order.Point == 0);
            Ask<ANS_ACHIEVEUPDATE>(user, AchievementRequests.Report, new REQ_ACHIEVEUPDATE { AchieveInfoNum = 1 }, new ACHIEVE_INFO { RefId = orders[0].RefId, Point = 1 });
            return isNew;
        },
    };

    /// <summary>What begins now and ends by itself within two days. Each returns whether it had ended before.</summary>
    private Dictionary<string, Func<ulong, bool>> Lasting => new()
    {
        ["research"] = user => Ask<ANS_RESEARCHSTART>(user, ResearchRequests.Start, new REQ_RESEARCHSTART { ResearchRefId = Research }) is not null,
        ["ship in the yard"] = user => State((Fleet fleet) => fleet.Building.Length == 0 || fleet.BuildTime <= m_fixture.Server.Clock.Now, user)
            && State((Fleet fleet) => (fleet.Building, fleet.BuildTime) = (Yard, m_fixture.Server.Clock.Now.AddHours(8)), user).Building == Yard,
        ["ship of the siege"] = user => Ask<ANS_SGWSHIPMOVE>(user, SiegeShipRequests.Move, new REQ_SGWSHIPMOVE { ShipRefId = Ship, PointId = Orchard }) is not null
            || Ask<ANS_SGWSHIPMOVE>(user, SiegeShipRequests.Move, new REQ_SGWSHIPMOVE { ShipRefId = Ship, PointId = Ferry }) is not null,
        ["ship of the realm"] = user => Ask<ANS_RVRREPORT>(user, RealmMapRequests.Report, new REQ_RVRREPORT()) is { Point: var at }
            && RealmChart.Map.GetOpenPoints(EREALM_TYPE.REALM_RED, _ => 0.4f).Select(point => point.Id).Where(point => point != at)
                .Any(point => Ask<ANS_RVRMOVE>(user, RealmMapRequests.Move, new REQ_RVRMOVE { PointId = point }) is not null),
    };

    /// <summary>
    /// The shifts are in hours, each in both directions: 9 hours, 400 days (9600) and 40 years of
    /// 365 days (350400).
    /// </summary>
    [Theory]
    [InlineData(9)]
    [InlineData(-9)]
    [InlineData(400 * 24)]
    [InlineData(-400 * 24)]
    [InlineData(40 * 365 * 24)]
    [InlineData(-40 * 365 * 24)]
    public async Task A_wrong_clock_costs_nobody_anything(int hours)
    {
        m_fixture.Server.Seed = "rich";
        ulong[] captains = [(await m_fixture.Login("traveller")).Idx, (await m_fixture.Login("homebody")).Idx];
        foreach (var user in captains)
        {
            // RemoveRange throws unless the list holds at least 160 units, so the "rich" seed has
            // to provide them.
            State((Barracks barracks) => barracks.Units.RemoveRange(60, 100), user);
            // This mail is good for 30 days. A clock 400 days ahead would make it look expired,
            // yet it must still be there after the wrong clock.
            State((Mailbox box) => box.Mails = [new MAIL_INFO { MailId = "1", szArticleType1 = "REPAIR", ArticleValue1 = 3, ExpireDate = ServerClock.Text(m_fixture.Server.Clock.Now.AddDays(30)) }], user);
            // Both ships must have joined before the moves in Lasting can succeed.
            Ask<ANS_RVRJOIN>(user, RealmMapRequests.Join, new REQ_RVRJOIN { RealmType = (byte)EREALM_TYPE.REALM_RED });
            Ask<ANS_SGWJOINSHIP>(user, SiegeShipRequests.Join, new REQ_SGWJOINSHIP { PointId = Ferry, ShipRefID = Ship });
            // This round also uses everything up, so a success afterwards proves that it has come
            // back.
            MustWork(user, "at first", Daily);
            MustWork(user, "at first", Lasting);
        }

        // One of them plays with the wrong clock, twice.
        var time = m_fixture.Server.Clock.Now;
        for (var start = 0; start < 2; start++)
        {
            m_fixture.Server.Clock.Shift = TimeSpan.FromHours(hours);
            await m_fixture.Login("traveller");
            // The results are ignored: under the wrong clock things may be refused, as long as
            // they can be had later.
            foreach (var thing in Daily.Values.Concat(Lasting.Values))
                thing(captains[0]);
            // With a shift of -9 hours the server must hold its time rather than follow the clock
            // back. The bound then rises to the time just reached and must also survive the
            // restart.
            Assert.True(m_fixture.Server.Clock.Now >= time, "the server's time has run backwards");
            time = m_fixture.Server.Clock.Now;
            await m_fixture.Restart();
            Assert.True(m_fixture.Server.Clock.Now >= time, "the server's time has run backwards");
        }

        foreach (var user in captains)
        {
            Ask<ANS_MAILLIST>(user, MailRequests.List, new REQ_MAILLIST());
            Assert.Contains(State((Mailbox box) => box.Mails, user), mail => mail.MailId == "1");
        }
        // Fifty hours are more than the two days within which everything in Lasting ends, and a
        // new day has begun for Daily.
        m_fixture.Server.Clock.Shift = TimeSpan.FromHours(50);
        // The homebody did nothing under the wrong clock, but shares the server with the one who
        // did and must not pay for it.
        foreach (var user in captains)
        {
            MustWork(user, "afterwards", Daily);
            MustWork(user, "afterwards", Lasting);
        }
    }

    [Fact]
    public async Task A_clock_that_begins_at_1970_at_each_start_does_not_drive_the_servers_ahead()
    {
        m_fixture.Server.Clock.Shift = TimeSpan.FromDays(30);
        var ahead = m_fixture.Server.Clock.Now;
        m_fixture.Server.Clock.Keep();
        for (var start = 0; start < 3; start++)
        {
            await m_fixture.Restart();
            // The first shift makes the clock read 1970, the second puts it right again. That is a
            // leap of decades at every start, and none of it may be added to the server's time.
            foreach (var shift in (TimeSpan[])[DateTime.UnixEpoch - SystemClock.UtcNow, default])
            {
                m_fixture.Server.Clock.Shift = shift;
                Assert.InRange(m_fixture.Server.Clock.Now, ahead.AddSeconds(-1), ahead.AddHours(1));
            }
        }
    }

    [Fact]
    public async Task A_save_whose_days_lie_ahead_goes_on_from_there()
    {
        var user = (await m_fixture.Login("returned")).Idx;
        var ahead = SystemClock.UtcNow.Date.AddDays(400);
        // The day is written into two states as a bare date; the UPDATE below then appends "
        // 00:00:00" to it wherever it occurs in the saved text.
        State((CheckInState state) => state.Last = DateOnly.FromDateTime(ahead), user);
        State((DailyModeState state) => state.Day = DateOnly.FromDateTime(ahead), user);
        // As an older version has written them.
        m_fixture.Server.Store.Work(() => m_fixture.Server.Store.Run("DELETE FROM clock WHERE id = 1")
            + m_fixture.Server.Store.Run("UPDATE state SET json = replace(json, $1, $1 || ' 00:00:00')", ahead.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)));
        // The clock's own row is gone, so only the saved days can tell the server how far time had
        // come. It must resume on that day, not 400 days earlier.
        await m_fixture.Restart();
        Assert.InRange(m_fixture.Server.Clock.Now, ahead, ahead.AddHours(1));
        // The ration counts as taken on the day ahead, so it takes one more day to get it again.
        m_fixture.Server.Clock.Shift = TimeSpan.FromHours(24);
        Assert.True(Daily["ration"](user));
    }

    [Fact]
    public void The_game_follows_when_the_clock_is_set_while_it_runs()
    {
        using var game = new GameClient();
        game.Login("watcher");
        foreach (var shift in (int[])[9 * 3600, 0])
        {
            // The game and its server share the device's clock.
            UCTime.SetOffsetTime(shift);
            game.Control($"clock?code={shift}");
            GameClient.Succeed(game.Http.ReqPlayerInfo);
            // Nine hours are expected in both rounds. After the shift returns to 0 the server
            // keeps the time it has reached, and the game must take that over from the answer
            // although its own offset is 0.
            Assert.InRange((UCTime.Now - SystemClock.UtcNow).TotalHours, 8.9, 9.1);
        }
        UCTime.SetOffsetTime(0);
        // The answer names a time 60 seconds ago and is 60 seconds old, which adds up to now.
        // Without the age the game would fall a minute behind.
        UCTime.Follow(UCTime.ToString(UCTime.AfterSeconds(-60)), age: 60); // a long tick has kept the answer waiting
        Assert.InRange((UCTime.Now - SystemClock.UtcNow).TotalSeconds, -1, 1);
    }

    /// <summary>
    /// The request comes first, followed by as many records as its count field says, such as one
    /// FRIEND_ID_INFO for FriendIdInfoNum = 1. The tests take null as a refusal.
    /// </summary>
    private T? Ask<T>(ulong user, Func<Call, byte[]> handler, params object[] records)
        where T : struct => m_fixture.Ask<T>(user, handler, records);

    /// <summary>
    /// Lambdas that end in an assignment also bind to this overload, since C# prefers a delegate
    /// with a result; the one below takes those without a value, such as RemoveRange.
    /// </summary>
    private TResult State<TState, TResult>(Func<TState, TResult> use, ulong user)
        where TState : class, new() => m_fixture.State(use, user);

    private void State<TState>(Action<TState> use, ulong user)
        where TState : class, new() => m_fixture.State(use, user);

    private static void MustWork(ulong user, string when, Dictionary<string, Func<ulong, bool>> things)
    {
        // Filling the array runs every action once, even after a failure, so the message lists all
        // that failed and the whole set is used up for the next round.
        string[] failed = [.. things.Where(thing => !thing.Value(user)).Select(thing => thing.Key)];
        Assert.True(failed.Length == 0, $"Captain {user} {when}: no {string.Join(", ", failed)}");
    }
}
