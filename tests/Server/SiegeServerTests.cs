/*
 * Drives the client's SiegeWarSystem against a running server and compares what both believe about
 * ships, planets, points and mail. The constructor seeds the server, logs in and loads the map; a
 * test then usually calls Embark, Jump and Fight in that order, because a ship must have joined
 * before it travels and must lie at a planet to attack it. Time moves on by Pass, which shifts the
 * server's clock. Do runs an operation of the client that has to succeed, while Refused sends a
 * bare request that the server has to reject.
 */
using Common;
using ERROR;
using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem;
using PacketDataDef;
using Ship = OVMod.Instance.Ship;

namespace OVMod.Tests.Server;

/// <summary>Tests the client's model of the siege war against the real server.</summary>
public sealed class SiegeServerTests : IDisposable
{
    private const uint War = 1, Ferry = 1, Lantern = 2, Orchard = 3, Sandbox = 4, Anvil = 5, Kettle = 7, Icebox = 9;
    private const string Frigate = "SHIP_KITTIWAKE", Heron = "SHIP_HERON";
    private const int Hour = 3600;

    private readonly GameClient m_game = new();
    /// <summary>
    /// Seconds passed so far in this test. The server gets this whole sum each time, not the last
    /// step.
    /// </summary>
    private int m_shift;

    /// <summary>
    /// SiegeWarSystem is reached through a static instance, so Reset drops what an earlier test
    /// left in it before the map is loaded for this login.
    /// </summary>
    public SiegeServerTests()
    {
        m_game.Control("seed?key=rich");
        m_game.Login("besieger");
        GameClient.Succeed(Http.ReqPlayerInfo);
        Siege.Reset();
        Siege.GetTileMap(Siege.ViewWar);
    }

    private static SiegeWarSystem Siege => SiegeWarSystem.Instance!;

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    /// <summary>
    /// Looked up anew at each use, so it also finds the ship after a restart or a fresh player info
    /// has changed the inventory.
    /// </summary>
    private static Ship Mine => Player.ShipInventory.Find(Frigate)!;

    private HttpNetworkManager Http => m_game.Http;

    public void Dispose() => m_game.Dispose();

    [Theory]
    [InlineData(false, "FUEL", 2, 80)]
    [InlineData(true, "FUEL_BOOST", 1, 10)]
    public void A_voyage_costs_what_the_game_shows_and_ends_by_the_servers_clock(bool isBoost, string fuel, uint cost, int seconds)
    {
        Embark(0);
        var (from, to) = (Siege.GetPoint(War, Ferry)!.Value, Siege.GetPoint(War, Sandbox)!.Value);
        var voyage = Siege.Plan(War, Mine, from, to)!.Value.Voyage;
        Assert.Equal((cost, (uint)seconds), (voyage.Cost(isBoost), voyage.Seconds(isBoost)));
        var before = Player.Inventory.CountWithRef(fuel);

        Do(done => Siege.MoveToPoint(War, Mine, from, to, isBoost, done));
        Assert.Equal(before - cost, Player.Inventory.CountWithRef(fuel));
        Assert.Equal((Ferry, Sandbox, seconds), (Mine.SiegeWarCutPoint, Mine.SiegeWarDstPoint, (Mine.SiegeWarArrivaTime - Mine.SiegeWarDepartureTime).TotalSeconds));
        // A ship under way takes no new destination.
        Refused(done => Http.ReqSiegeWarShipMove(Frigate, Orchard, 1, 1, 0, done));

        // The voyage has to survive a restart of the server's side of the game. The early arrival
        // is tried only on the voyage of 80 seconds, not on the one of 10.
        m_game.Restart();
        if (!isBoost)
            Refused(done => Http.ReqSiegeWarShipArrive(Frigate, done));
        // The whole duration is added to the real time already spent, so the ship is due for
        // certain.
        Pass(seconds);
        Siege.ShipArrive(Mine);
        Assert.True(GameClient.Until(Mine.IsPlanet));
        Assert.Equal(Sandbox, Mine.SiegeWarCutPoint);
        AccountAudit.MustAgree(Http, "a voyage");
    }

    [Fact]
    public void A_planet_is_won_pays_for_its_hours_and_is_given_up_by_sailing_away()
    {
        Embark(3);
        Jump(Anvil);
        var honours = Player.SgwPoints;
        // A lost battle still pays 15 honours and leaves the planet with its holder.
        Fight(Anvil, ERESULT_TYPE.Lose);
        Assert.Equal(1u, Info(Anvil).Reward);
        Assert.NotEqual(NetworkUserInfo.Instance.UserIdx, Info(Anvil).UserIdx);
        Assert.Equal(honours + 15, Player.SgwPoints);
        Fight(Anvil, ERESULT_TYPE.Win);
        // The battle is already closed, the planet is now the player's own, and no time has been
        // held yet: three reasons for the three refusals.
        Refused(done => Http.ReqSiegeWarBattleEnd(1, Frigate, 60, done));
        Refused(done => Http.ReqSiegeWarBattleStart(Frigate, Anvil, done));
        Refused(done => Http.ReqSiegeWarPlanetReward(Anvil, done));
        Do(done => Siege.SiegeWarPlanetList(War, done));
        Assert.True(Siege.IsOccupyShip(War, Mine));

        // Four full hours are paid with 125 honours. The 600 seconds beyond them stay on the
        // planet's account, and the range up to 900 leaves room for the time that the test itself
        // takes.
        Pass(4 * Hour + 600);
        var left = ((SSiegeWarPlanetRewardRecv)GameClient.Succeed(done => Http.ReqSiegeWarPlanetReward(Anvil, done))).Info!.Value;
        Assert.InRange(left.RewardTime, 600, 900);
        Assert.Equal(honours + 15 + 100 + 125, Player.SgwPoints);
        Refused(done => Http.ReqSiegeWarPlanetReward(Anvil, done));
        // 15 for the defeat, 100 for the victory and 125 for the hours make the 240 in the
        // standings.
        Assert.Contains(Standings(), rank => rank is { Type: (byte)EPOINT_RANK_TYPE.SGW_POINT_RANK, Score: 240 });

        Jump(Orchard);
        Assert.Equal((0ul, 0u), (Info(Anvil).UserIdx, Info(Anvil).Reward));
        AccountAudit.MustAgree(Http, "a siege");
    }

    [Fact]
    public void A_study_of_coins_raises_the_spoils_of_the_next_planet_as_soon_as_it_ends()
    {
        // Icebox is taken while the study still runs and pays 1200. An hour later it has ended,
        // and Kettle pays 1200 + 18 = 1218, without a further request for the study.
        Embark(3);
        GameClient.Succeed(done => Http.ReqResearchStart("CHANGE", done));
        Assert.Equal(1200u, CoinsFrom(Icebox));
        Pass(Hour);
        Assert.Equal(1218u, CoinsFrom(Kettle)); // 1.5 % more

        uint CoinsFrom(uint planet)
        {
            Jump(planet);
            var before = Player.GamePoints;
            Fight(planet, ERESULT_TYPE.Win);
            return Player.GamePoints - before;
        }
    }

    [Fact]
    public void The_war_goes_on_without_the_player_and_pays_him_by_mail()
    {
        Embark(0);
        Do(done => Siege.SiegeWarShipBoard(Frigate, Player.CharacterInventory.GetList().First(unit => unit.Level == 1).Id, 0, done));
        Jump(Orchard);
        Fight(Orchard, ERESULT_TYPE.Win);
        // Collected over the looks, because holders change and mail may differ from one look to
        // the next. A holder counts once for each planet he has held.
        var (holders, mails, sailing) = (new HashSet<(uint, ulong)>(), new HashSet<string>(), 0);
        for (var look = 0; look < 12; look++)
        {
            // Eleven steps of 5 hours make 55 hours; the last look comes after 400 days, so the
            // server has to catch up with a long absence at once.
            Pass(look == 11 ? 400 * 24 * Hour : 5 * Hour);
            Do(done => Siege.SiegeWarPlanetList(War, done));
            holders.UnionWith(Siege.GetPlanetInfo(War)!.Select(planet => (planet.PointId, planet.UserIdx)));
            sailing += Siege.GetOtherPlayerShip(War)!.Count;
            mails.UnionWith(((SMailInfoRecv)GameClient.Succeed(Http.ReqMailList)).MailInfo!.Select(mail => mail.Message));
        }

        Assert.True(holders.Count > 24 && sailing > 12, $"{holders.Count} holders, {sailing} voyages");
        Assert.False(Siege.IsOccupyShip(War, Mine));
        Assert.Equal(EPOINT_RANK_TYPE.SGW_POINT_RANK, (EPOINT_RANK_TYPE)Assert.Single(Standings()).Type);
        Assert.Superset(new HashSet<string> { "MAIL_SIEGE_LOST", "MAIL_SIEGE_DAY", "MAIL_SIEGE_WEEK" }, mails);
    }

    [Fact]
    public void Orders_against_the_rules_are_refused()
    {
        var units = Player.CharacterInventory.GetList().ConvertAll(unit => unit.Id);
        Refused(done => Http.ReqSiegeWarShipJoin(Orchard, Frigate, done));
        Refused(done => Http.ReqSiegeWarShipBoard(Frigate, units[0], 0, done));
        Embark(1);
        // The same ship cannot join twice, and a second one is refused at Lantern although it is
        // accepted at Ferry, where the first lies.
        Refused(done => Http.ReqSiegeWarShipJoin(Ferry, Frigate, done));
        Refused(done => Http.ReqSiegeWarShipJoin(Lantern, Heron, done));
        Do(done => Siege.SiegeWarShipJoin(War, Ferry, Heron, done));
        Do(done => Siege.SiegeWarShipJoin(War, Ferry, "SHIP_ALBATROSS", done));
        Refused(done => Http.ReqSiegeWarShipJoin(Ferry, "SHIP_LONGNIGHT", done));
        // The first unit already serves on the frigate, seat 0 is taken, and seat 3 is out of
        // range, since a full crew sits on 0 to 2.
        Refused(done => Http.ReqSiegeWarShipBoard(Heron, units[0], 0, done));
        Refused(done => Http.ReqSiegeWarShipBoard(Frigate, units[1], 0, done));
        Refused(done => Http.ReqSiegeWarShipBoard(Frigate, units[1], 3, done));
        Refused(done => Http.ReqSiegeWarShipMove(Frigate, Ferry, 1, 1, 0, done));
        Refused(done => Http.ReqSiegeWarBattleStart(Frigate, Orchard, done));

        Jump(Orchard);
        Refused(done => Http.ReqSiegeWarShipBoard("", units[0], 0, done));
        // Leaving is refused here but succeeds below, once the ship is back at Ferry.
        Refused(done => Http.ReqSiegeWarShipLeave(Frigate, done));
        GameClient.Succeed(done => Http.ReqSiegeWarBattleStart(Frigate, Orchard, done));
        // Sailing away gives up the battle that was started, so its end is no longer accepted.
        Jump(Ferry);
        Refused(done => Http.ReqSiegeWarBattleEnd(1, Frigate, 60, done));

        Siege.SelectShip = Mine;
        Do(done => Siege.SiegeWarShipLeave(Frigate, done));
        Assert.Null(Siege.SelectShip);
        // The player is read from the server again, so the empty crew is the server's view and not
        // just the client's.
        GameClient.Succeed(Http.ReqPlayerInfo);
        Assert.Empty(Player.CharacterInventory.GetShipUnitList(Frigate));
    }

    [Fact]
    public void Nobody_attacks_a_holder_of_whom_he_has_not_been_told()
    {
        Embark(1);
        Jump(Orchard);
        var told = Info(Orchard).UserIdx;
        GameClient.Succeed(done => Http.ReqSiegeWarBattleStart(Frigate, Orchard, done));
        // Other captains fight on as time passes, so Orchard changes hands sooner or later; 50
        // steps of 3 hours are the limit.
        for (var look = 0; look < 50 && Holder() == told; look++)
            Pass(3 * Hour);
        Assert.NotEqual(told, Holder());

        // The list read by Holder already showed the new holder, yet the start is refused. It
        // succeeds after Info has asked for this planet.
        Refused(done => Http.ReqSiegeWarBattleStart(Frigate, Orchard, done));
        Assert.Equal(Holder(), Info(Orchard).UserIdx);
        GameClient.Succeed(done => Http.ReqSiegeWarBattleStart(Frigate, Orchard, done));

        static ulong Holder()
        {
            Do(done => Siege.SiegeWarPlanetList(War, done));
            return Siege.GetPlanetInfo(War, Orchard)?.UserIdx ?? 0;
        }
    }

    [Fact]
    public void Worn_units_do_not_attack()
    {
        Embark(1);
        Jump(Orchard);
        ushort code = 0;
        // Starts are repeated without an end until one is refused, so it is the start that wears
        // the crew. Ask is used because the refusal's code is needed.
        for (var attack = 0; attack < 200 && code == 0; attack++)
            code = ((SSiegeWarBattelStartRecv)GameClient.Ask(done => Http.ReqSiegeWarBattleStart(Frigate, Orchard, done))).DataRtn;
        Assert.Equal(DEF.NOTENOUGH_UNIT_DURBILITY, code);
        Assert.InRange(Player.CharacterInventory.GetShipUnitList(Frigate)[0].DurabilityCharger.Current, 0, SiegeRules.Durability + 1);
    }

    /// <summary>
    /// The client calls back only on success, so a refused operation shows up as a wait that ends
    /// without the flag.
    /// </summary>
    private static void Do(Action<Action> operation)
    {
        var isDone = false;
        operation(() => isDone = true);
        Assert.True(GameClient.Until(() => isDone), "no success");
    }

    /// <summary>
    /// Goes through Ask, since Succeed would fail the test on a refusal.
    /// </summary>
    private static void Refused(Func<ReceiveCallback, bool> request) => Assert.False(GameClient.Ask(request).isSuccess);

    /// <summary>
    /// Seats are numbered from 0 in the order of the character list; a crew of 0 only joins the
    /// ship to the war.
    /// </summary>
    private static void Embark(int crew)
    {
        Do(done => Siege.SiegeWarShipJoin(War, Ferry, Frigate, done));
        foreach (var (seat, unit) in Player.CharacterInventory.GetList().Take(crew).Index())
            Do(done => Siege.SiegeWarShipBoard(Frigate, unit.Id, (uint)seat, done));
    }

    private static void Jump(uint point) =>
        Do(done => Siege.TeleportToPoint(War, Mine, Siege.GetPoint(War, Mine.SiegeWarCutPoint)!.Value, Siege.GetPoint(War, point)!.Value, done));

    /// <summary>
    /// The ship must already be at the point. The opponent is checked between start and end,
    /// because the client fills it from the start's answer.
    /// </summary>
    private void Fight(uint point, ERESULT_TYPE result)
    {
        Do(done => Siege.SiegeWarBattleStart(Frigate, War, point, done));
        Assert.NotEmpty(Siege.Opponent!.CharacterInventory.GetShipUnitList(Siege.Opponent.SiegeWarBattleShip!.RefId));
        GameClient.Succeed(done => Http.ReqSiegeWarBattleEnd((byte)result, Frigate, 60, done));
    }

    private SGW_PLANETOCCUPY_INFO Info(uint point) => ((SSiegeWarPlanetInfoRecv)GameClient.Succeed(done => Http.ReqSiegeWarPlanetInfo(point, done))).Info!.Value;

    private List<SGW_RANK_INFO> Standings() => ((SSiegeWarRankRewardRecv)GameClient.Succeed(Http.ReqSiegeWarRankReward)).RankList!;

    private void Pass(int seconds) => m_game.Control($"clock?code={m_shift += seconds}");
}
