/*
 * Plays the realm war and the siege war by calling the server's handlers directly, without a game
 * client, and moves the server's clock between the calls. InitializeAsync starts a server on the
 * first day of a season, logs in one captain and has him join Red. Send, InWar and Listed all go
 * through With, which runs the work as that captain's call; GoTo and Pass set the time that the
 * next call sees. A handler refuses by throwing Refusal, so a plain Send also asserts success.
 */
using Common;
using OVMod.Engine;
using OVMod.Network;
using OVMod.Server;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.RealmWar;
using OVMod.Server.Api.SiegeWar;
using OVMod.Server.Api.Social;
using OVMod.Server.Requests;
using PacketDataDef;
using PacketDef;
using Xunit.Abstractions;

namespace OVMod.Tests.Server;

/// <summary>Plays both wars over days and weeks with the server's handlers. The results are printed in the test's output.</summary>
public sealed class WarSeasonTests(ITestOutputHelper output) : IAsyncLifetime
{
    private const EREALM_TYPE Red = EREALM_TYPE.REALM_RED, Blue = EREALM_TYPE.REALM_BLUE;
    private const uint Ferry = 1, Anvil = 5, Hatstand = 13, Middle = 6, BehindMiddle = 8, RedGate = 3;
    private const string Ship = "SHIP_KITTIWAKE", Reserve = "SHIP_HERON";

    /// <summary>A Monday on which a season begins.</summary>
    private static readonly DateTime s_seasonStart = DateTime.UnixEpoch.AddDays((28 * 800) - 3);

    /// <summary>
    /// Made anew for each test, so no test inherits another's war or clock.
    /// </summary>
    private readonly ServerFixture m_fixture = new();
    private ulong m_user;

    private GameServer Server => m_fixture.Server;

    /// <summary>
    /// The clock is set before the login and the joining, so both happen on the first day of the
    /// season.
    /// </summary>
    public async Task InitializeAsync()
    {
        await m_fixture.InitializeAsync();
        GoTo(0, 1);
        Server.Seed = "rich";
        m_user = (await m_fixture.Login("admiral")).Idx;
        Send(RealmMapRequests.Join, new REQ_RVRJOIN { RealmType = (byte)Red });
    }

    public Task DisposeAsync() => m_fixture.DisposeAsync();

    /// <summary>
    /// With no victories the realms should stay about even; with 2 or 5 in each of two sittings a
    /// day Red should end ahead, but within bounds.
    /// </summary>
    [Theory]
    [InlineData(0, 0.45, 0.55)]
    [InlineData(2, 0.58, 0.85)]
    [InlineData(5, 0.75, 1)]
    public void A_season_remembers_victories_strikes_back_and_ends_on_a_fresh_map(int winsASitting, double least, double most)
    {
        var (won, kept) = (0L, 0L);
        for (var day = 0; day < 28; day++)
        {
            GoTo(day, 8);
            Fight(winsASitting);
            GoTo(day, 21);
            // Compares the evening's gain with what is left of it. If Red holds 1000 before, 1300
            // after and 1200 next morning, won grows by 300 and kept by 200, which is more than
            // half.
            var before = Held(Red);
            Fight(winsASitting);
            var evening = Held(Red);
            if (day % 7 is 0 or 6)
                output.WriteLine($"day {day + 1}: red {evening}, blue {Held(Blue)}, share {Share():p0}, red has half of {InWar(war => war.State.Points.Values.Count(p => p.Share(Red) >= 0.5))} points");
            // The next morning belongs to a new season with a fresh map and would spoil the sums.
            if (day == 27)
                break;
            GoTo(day + 1, 7);
            (won, kept) = (won + evening - before, kept + Held(Red) - before);
        }

        output.WriteLine($"won in the evenings {won}, still there next morning {kept}");
        Assert.InRange(Share(), least, most);
        Assert.True(winsASitting == 0 || kept > won / 2, $"{kept} of {won} were left next morning");

        // The season has just changed, so the share must be near a half again, however the last
        // one ended.
        GoTo(28, 1);
        Assert.InRange(Share(), 0.47, 0.53);
        Assert.Equal(winsASitting > 0, With(call => call.My<Mailbox>().Mails.Exists(mail => mail.Message == "MAIL_RVR_VICTORY")));
    }

    [Fact]
    public void No_ship_sails_past_a_point_that_its_realm_has_not_won()
    {
        Assert.Equal([1u, 2, 3, 4, 5, 6, 7, 110, 111, 120], InReach());
        SailTo(Middle);
        // Red needs half of the point before the ships may pass it. The hour between battles also
        // lets tickets come back.
        while (InWar(war => war.Point(Middle).Share(Red)) < 0.5)
            Win(Middle, wait: 3600);
        Assert.Equal([1u, 2, 3, 4, 5, 6, 7, BehindMiddle, 110, 111, 120], InReach());
        // Being within reach is not enough; the ship still lies at Middle.
        Assert.Throws<Refusal>(() => Send(RealmBattleRequests.StartTeam, new REQ_RVRTEAMPLAYSTART { PointId = BehindMiddle }));

        // The points that a ship reaches from its base without a stop.
        List<uint> InReach() => InWar(war =>
            RealmChart.Map.GetBattlePointList().Select(p => p.Id).Where(to => war.MaySail(Red, RealmChart.Base(Red), to)).Order().ToList());
    }

    [Fact]
    public void A_ship_that_sets_out_for_the_enemy_is_led_to_a_place_for_newcomers()
    {
        // Blockade gives the point that stops a voyage, or 0 for a free way. It is asked for both
        // realms, from their base to each battle point.
        var gates = InWar(war => (from realm in (EREALM_TYPE[])[Red, Blue] from point in RealmChart.Map.GetBattlePointList() select war.Blockade(realm, RealmChart.Base(realm), point.Id))
            .Where(gate => gate != 0).Distinct().ToList());
        // Needed because the check of all gates would pass on an empty list.
        Assert.NotEmpty(gates);
        Assert.All(gates, gate => Assert.InRange(RealmChart.At(gate).Reference!.DefenderLevel, 9, 13));
    }

    [Fact]
    public void A_team_battle_counts_only_with_a_ticket_and_cannot_be_won_at_once()
    {
        SailTo(RedGate);
        Send(RealmBattleRequests.StartTeam, new REQ_RVRTEAMPLAYSTART { PointId = RedGate });
        Assert.Throws<Refusal>(() => Send(RealmBattleRequests.EndTeam, new REQ_RVRTEAMPLAYEND { PointId = RedGate, Result = (byte)ERESULT_TYPE.Win }));
        // Counted after the first battle began, yet two tickets are gone after the second: a
        // ticket is paid when its battle is settled, not when it starts.
        var owned = Tickets();
        Win(RedGate, wait: 30); // whoever starts another battle has left the first one, and pays for both
        Assert.Equal(owned - 2, Tickets());
        // Battles of 30 seconds spend tickets faster than they come back.
        while (Tickets() > 0)
            Win(RedGate, wait: 30);
        var before = Gains();
        Win(RedGate, wait: 3600); // a ticket has come back meanwhile, but not for this battle
        Assert.Equal(before, Gains());
        Assert.NotEqual(0u, Tickets());

        (uint, uint, uint) Gains() => InWar(war => (war.Me.WeekScore, war.Me.FightsInWeek, war.Call.My<Wallet>()[EPOINT_TYPE.RVR_POINTS]));
    }

    [Theory]
    [InlineData("", 100)]
    [InlineData(Spots.DoubleSupplies, 50)]
    public void A_planet_takes_only_the_supplies_that_it_has_room_for(string spot, int taken)
    {
        const uint harbour = 1;
        // The point is emptied and its spot set for the next 30 minutes. With DoubleSupplies 50
        // meals fill the room for 100; in the other case all 100 are taken.
        InWar(war => (war.Point(harbour).Spot, war.Point(harbour).SpotEnd, war.Point(harbour).Red.Supplies[0]) = (spot, war.Call.Now.AddMinutes(30), 0));
        var before = Meals();
        Send(RealmSupplyRequests.SupplyPoint, new REQ_RVRSUPPLYTOPOINT { PointId = harbour, Slot = 0, Count = 100 });
        Assert.Equal((100u, before - taken), (InWar(war => war.Point(harbour).Red.Supplies[0]), Meals()));

        int Meals() => With(call => (int)call.My<Bag>().Items.Where(static item => item.ItemRefId == "SUPPLY_FOOD").Sum(static item => item.Amount));
    }

    [Fact]
    public void A_team_battle_uses_up_supplies_and_a_duel_of_ships_does_not()
    {
        InWar(war =>
        {
            war.State.Clock = war.Call.Now.AddHours(1); // the other captains rest meanwhile
            // Puts the ship at the point directly, so no time passes on a voyage.
            War.Moor(ref war.Mine, RedGate);
            return war.Point(RedGate).Red.Supplies = [20, 20, 20];
        });
        Send(RealmBattleRequests.StartShip, new REQ_RVRSHIPBATTLESTART { PointId = RedGate });
        Send(RealmBattleRequests.EndShip, new REQ_RVRSHIPBATTLEEND { PointId = RedGate, Result = (byte)ERESULT_TYPE.Lose });
        Assert.Equal([20u, 20, 20], InWar(war => war.Point(RedGate).Red.Supplies));
        Send(RealmBattleRequests.StartTeam, new REQ_RVRTEAMPLAYSTART { PointId = RedGate });
        Send(RealmBattleRequests.EndTeam, new REQ_RVRTEAMPLAYEND { PointId = RedGate, Result = (byte)ERESULT_TYPE.Lose });
        // Each of the three supplies falls by 3, from 20 to 17, even though the battle is lost.
        Assert.Equal([17u, 17, 17], InWar(war => war.Point(RedGate).Red.Supplies));
    }

    [Fact]
    public void A_team_battle_that_was_left_costs_only_the_ticket_that_it_began_with()
    {
        SailTo(RedGate);
        var owned = Tickets();
        Leave(hours: 1);
        Assert.Equal(owned, Tickets()); // refilled since the battle began
        while (Tickets() > 0)
            Leave(hours: 0);
        // Starts with no ticket. The one that comes back within the hour must not be charged to
        // the battle already begun.
        Leave(hours: 1);
        Assert.Equal(1u, Tickets());

        void Leave(int hours)
        {
            Send(RealmBattleRequests.StartTeam, new REQ_RVRTEAMPLAYSTART { PointId = RedGate });
            Pass(hours * 3600);
            // The battle is never ended; asking for the player info settles it as left.
            With(PlayerRequests.Info);
        }
    }

    [Fact]
    public void Holding_a_siege_planet_pays_more_than_retaking_it()
    {
        Embark();
        var first = Honours(() => Take(Hatstand, Anvil));
        var retaking = Honours(() => Take(Hatstand, Anvil, Hatstand, Anvil, Hatstand, Anvil));
        var holding = Honours(() =>
        {
            Pass(4 * 3600);
            Send(SiegePlanetRequests.Collect, new REQ_SGWPLANETREWARD { PointId = Anvil });
        });
        GoTo(7, 1);
        var nextWeek = Honours(() => Take(Hatstand));
        output.WriteLine($"honours: first round {first}, three more rounds {retaking}, four hours held {holding}, one planet next week {nextWeek}");
        // The first round pays 80 for Hatstand and 100 for Anvil. Further victories over them in
        // the same week pay nothing, four hours on Anvil pay 125, and in the new week Hatstand
        // pays 80 again.
        Assert.Equal((180u, 0u, 125u, 80u), (first, retaking, holding, nextWeek));

        uint Honours(Action deed)
        {
            var before = With(call => call.My<Wallet>()[EPOINT_TYPE.SGW_POINTS]);
            deed();
            return With(call => call.My<Wallet>()[EPOINT_TYPE.SGW_POINTS]) - before;
        }
    }

    [Theory]
    [InlineData(36)]
    [InlineData(24 * 30)]
    public void A_ship_that_is_sent_to_defend_a_planet_arrives_while_its_captain_is_away(int hours)
    {
        // This unit boards the second ship, which must still guard the planet after as much as 30
        // days.
        m_fixture.State((Barracks barracks) => barracks.Set(1, barracks.Units[1].UnitInfo with { Lev = 999 }), m_user);
        Embark();
        Embark(Reserve, 1);
        Take(Anvil);
        // Sails instead of teleporting, and nothing is asked until the time is over, so the
        // arrival has to be worked out afterwards.
        Send(SiegeShipRequests.Move, new REQ_SGWSHIPMOVE { ShipRefId = Reserve, PointId = Anvil });
        Pass(hours * 3600);
        Assert.Equal((m_user, Reserve), With(call => (Siege.Open(call).HoldOf(Anvil).Owner, Siege.Open(call).Guard(Anvil)?.Ship)));
    }

    [Fact]
    public async Task Who_loses_a_siege_planet_to_another_player_is_told_of_the_mail()
    {
        using var link = new HandClient(Server.RealTime.Port);
        // The link must be open before the planet changes hands, since the news is pushed over it.
        link.Enter(await m_fixture.Login("admiral"), 1);
        Embark();
        Take(Anvil);
        var other = (await m_fixture.Login("rival")).Idx;
        // Runs as the other player and hands him the planet without a battle, so the loss is
        // certain.
        Call.Run(Server, other, call => Siege.Open(call).Hand(Anvil, other, call.Now, "MAIL_SIEGE_LOST"));
        link.Wait((int)_CMD.ESYN_INSERTGIFT);
        Assert.Equal("MAIL_SIEGE_LOST", m_fixture.State((Mailbox box) => Assert.Single(box.Gifts), m_user).Message);
    }

    [Fact]
    public void Whoever_does_not_visit_the_wars_reads_what_waits_there_and_is_paid_by_mail_once()
    {
        // Mails that exist before the wars begin are skipped in the check below.
        var pay = Mails().Count;
        Embark();
        Take(Anvil);
        SailTo(RedGate);
        Win(RedGate, wait: 60);
        Send(RealmSupplyRequests.Explore, new REQ_RVRPERFORMEXPLORE { Destination = RedGate, UnitId = With(call => call.My<Barracks>().Units[^1].UnitInfo.Idx) });
        // Sets a ship under construction straight into the fleet, due in an hour, so the wait of
        // four hours covers it.
        With(call => (call.My<Fleet>().Building, call.My<Fleet>().BuildTime) = ("SHIP_LONGNIGHT", call.Now.AddHours(1)));
        Assert.Empty(Waiting());
        Pass(4 * 3600);
        string[] waiting = ["NOTICE_TRIBUTE", "NOTICE_EXPLORER", "NOTICE_SHIP"];
        Assert.Equal([.. waiting, .. waiting, .. waiting], Waiting()); // once after each of the three notices

        // More than two weeks pass without a visit to the wars. Daily mails repeat, so the kinds
        // are compared and not the numbers.
        GoTo(17, 1);
        Assert.Equal(["MAIL_RVR_WEEK", "MAIL_SIEGE_DAY", "MAIL_SIEGE_LOST", "MAIL_SIEGE_WEEK"], Mails().Skip(pay).Distinct().Order());
        GoTo(21, 1); // the last tribute has counted for another week
        var paid = Mails().Count;
        GoTo(25, 1);
        Assert.Equal(paid, Mails().Count);
        Assert.DoesNotContain("NOTICE_TRIBUTE", Waiting());

        List<string> Mails() => Listed<ANS_MAILLIST, MAIL_INFO>(MailRequests.List).ConvertAll(mail => mail.Message);

        List<string> Waiting() => Listed<ANS_NOTICELIST, NOTICE_INFO>(NoticeRequests.List).ConvertAll(line => line.Notice)
            .FindAll(line => line is "NOTICE_TRIBUTE" or "NOTICE_EXPLORER" or "NOTICE_SHIP");
    }

    [Fact]
    public void Wars_saved_without_an_hourly_front_or_a_second_siege_go_on()
    {
        With(call =>
        {
            // Brings the state into the shape of the older save: no ships in the second siege and
            // no hour set for the front.
            Siege.Open(call).State.Ships.RemoveAll(ship => ship.War == 2);
            return call.Ledger.Shared<RealmWarState>().NextHour = default;
        });
        var held = Held(Red);
        GoTo(2, 1);
        // Two days must move the front, but no further than a normal pace would; an unset hour
        // must not be caught up from the beginning of time.
        Assert.InRange(Held(Red) - held, -500, 1000);
        Assert.NotEqual(held, Held(Red));
        Assert.Contains(With(call => Siege.Open(call).State.Holds.ToList()), hold => SiegeChart.Point(hold.Key).SiegewarId == 2 && hold.Value.Owner != 0);
    }

    /// <summary>
    /// Wins battles at the open point that needs the fewest to be held safely. If all are safe, at the one where most is
    /// left to win.
    /// </summary>
    private void Fight(int wins)
    {
        for (var win = 0; win < wins; win++)
        {
            // The target is chosen anew for each victory. A point of 1000 with a share of 0.45
            // needs 100 more to reach 0.55, so it ranks as 100. Safe points rank near 1e6, behind
            // the others: with 700 of 1000 held, 999700, so the one with most left comes first.
            var target = InWar(war => RealmChart.Map.GetOpenPoints(Red, p => war.Point(p.Id).Share(Red)).Where(p => p.Reference!.IsContested).Select(p => war.Point(p.Id))
                .MinBy(p => p.Share(Red) < 0.55 ? (0.55 - p.Share(Red)) * p.Max : 1e6 + p.Red.Points - p.Max)!.Id);
            Win(SailTo(target), wait: 60);
        }
    }

    /// <summary>Travels to a point, or to the point that blocks the way, and returns where the ship is then.</summary>
    private uint SailTo(uint point)
    {
        var from = InWar(war => war.Berth(war.Mine));
        // A blocking point may itself lie behind another, so this repeats until the way is free.
        // Callers that fight afterwards should use the returned point, which need not be the one
        // asked for.
        while (InWar(war => war.Blockade(Red, from, point)) is not 0 and var blockade)
            point = blockade;
        if (!InWar(war => war.MaySail(Red, from, point)))
            return from;
        Send(RealmMapRequests.Move, new REQ_RVRMOVE { PointId = point });
        // Long enough for the voyage to be over when the next request is sent.
        Pass(150);
        return point;
    }

    /// <summary>
    /// The ship must already lie at the point. An end sent at once is refused, so the wait must not
    /// be 0.
    /// </summary>
    private void Win(uint point, int wait)
    {
        Send(RealmBattleRequests.StartTeam, new REQ_RVRTEAMPLAYSTART { PointId = point });
        Pass(wait);
        Send(RealmBattleRequests.EndTeam, new REQ_RVRTEAMPLAYEND { PointId = point, Result = (byte)ERESULT_TYPE.Win });
    }

    /// <summary>
    /// The unit is an index into the barracks, not an id. A second ship needs another index, as
    /// unit 0 is already aboard the first.
    /// </summary>
    private void Embark(string ship = Ship, int unit = 0)
    {
        Send(SiegeShipRequests.Join, new REQ_SGWJOINSHIP { PointId = Ferry, ShipRefID = ship });
        Send(SiegeShipRequests.Board, new REQ_SHIPBOARD { ShipRefId = ship, UnitIdx = With(call => call.My<Barracks>().Units[unit].UnitInfo.Idx) });
    }

    /// <summary>Conquers planets in the siege war.</summary>
    private void Take(params uint[] planets)
    {
        foreach (var planet in planets)
        {
            Send(SiegeShipRequests.Teleport, new REQ_SGWSHIPTELEPORT { ShipRefId = Ship, PointId = planet });
            Send(SiegePlanetRequests.Start, new REQ_SGWBATTLESTART { szShipRefId = Ship, PointId = planet });
            var end = new REQ_SGWBATTLEEND { szShipRefId = Ship, Result = (byte)ERESULT_TYPE.Win };
            // The same request is refused at once and accepted after 90 seconds, which proves that
            // the time is what matters.
            Assert.Throws<Refusal>(() => Send(SiegePlanetRequests.End, end));
            Pass(90);
            Send(SiegePlanetRequests.End, end);
        }
    }

    /// <summary>
    /// Depends on the present time, because tickets come back as it passes.
    /// </summary>
    private uint Tickets() => With(call => call.My<Wallet>().Count(ETICKET_TYPE.RVR_TICKET, call.Now));

    private long Held(EREALM_TYPE realm) => InWar(war => war.State.Points.Values.Sum(point => point.Of(realm).Points));

    private double Share() => (double)Held(Red) / (Held(Red) + Held(Blue));

    /// <summary>
    /// Sets the shift outright and discards what Pass has added. The epoch was a Thursday and 28 *
    /// 800 days are whole weeks, so three days less give a Monday; day 7 starts the next week and
    /// day 28 the next season.
    /// </summary>
    private void GoTo(int day, int hour) => Server.Clock.Shift = s_seasonStart.AddDays(day).AddHours(hour) - SystemClock.UtcNow;

    private void Pass(int seconds) => Server.Clock.Shift += TimeSpan.FromSeconds(seconds);

    /// <summary>
    /// Opens the war anew on each look, which also plays the time missed since the last one. A look
    /// that changes something has to return a value too.
    /// </summary>
    private T InWar<T>(Func<War, T> look) => With(call => look(new War(call)));

    private void Send<T>(Func<Call, byte[]> handler, T request)
        where T : struct
    {
        var body = new CPacketWriter();
        body.Write(request);
        With(handler, body.Buff);
    }

    /// <summary>The list in the answer to a request that only asks for one.</summary>
    private List<TRecord> Listed<TAnswer, TRecord>(Func<Call, byte[]> handler)
        where TAnswer : struct
        where TRecord : struct
    {
        // The answer's head is read first; the rest holds nothing but records, so its length gives
        // their number. With 120 bytes left and records of 40, that is 3.
        var answer = new CPacketReader(With(handler));
        answer.Read<TAnswer>();
        return answer.ReadList<TRecord>(answer.Left / RecordLayout<TRecord>.Size);
    }

    private T With<T>(Func<Call, T> work, byte[]? body = null) => Call.Run(Server, m_user, work, body);
}
