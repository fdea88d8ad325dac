/*
 * Plays the realm war as a logged-in red soldier and compares what the client believes with what
 * the server answers. The constructor seeds the server, logs in, joins the red side and enters the
 * war. Tests then act either through War, the client's own model, or through Http, which asks the
 * server directly and so shows its refusals. Works turns the callbacks of an operation into a
 * bool, and Pass moves the server's clock and the client's together. The war, the player and the
 * client's time are static, so Dispose must leave the war and reset the time.
 */
using Common;
using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.Tests.Game.RealmWar;

/// <summary>Tests the client's model of the realm war against the real server.</summary>
public sealed class RealmWarTests : IDisposable
{
    /// <summary>
    /// Ids of battle points. Zero is none of them, because a DstPoint of 0 means that no voyage is
    /// under way.
    /// </summary>
    private const uint RedBase = 100, Home = 1, Behind = 4, Middle = 6, NorthCannon = 110, FarAway = 12;

    private readonly GameClient m_game = new();
    /// <summary>
    /// Seconds by which the clocks have been moved since the test began. It is a running total, not
    /// the last step.
    /// </summary>
    private int m_shift;

    /// <summary>
    /// The order matters: the server is seeded before the login, and the player's data is there
    /// before the side is joined. Reset drops what an earlier test left in the shared RvRSystem,
    /// and Look then fills it from this server.
    /// </summary>
    public RealmWarTests()
    {
        m_game.Control("seed?key=rich");
        m_game.Login("soldier");
        GameClient.Succeed(Http.ReqPlayerInfo);
        GameClient.Succeed(done => Http.ReqRvRJoin(EREALM_TYPE.REALM_RED, done));
        War.Reset();
        Look();
    }

    private static RvRSystem War => RvRSystem.Instance!;

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    private HttpNetworkManager Http => m_game.Http;

    public void Dispose()
    {
        War.Leave();
        // The offset is static, and without this the next test would start in a shifted time.
        UCTime.SetOffsetTime(0);
        m_game.Dispose();
    }

    [Fact]
    public void A_voyage_takes_the_servers_time_and_outlives_a_restart()
    {
        var seconds = War.CalculateTime(RedBase, Home, 0);
        Assert.Equal(15, seconds);
        // The request carries 0.01 and 0, yet the voyage must last the 15 seconds calculated
        // above, so the client cannot shorten it.
        var voyage = ((SRvRMoveRecv)GameClient.Succeed(done => Http.ReqRvRMove(Home, 0.01, 0, done))).Info;
        Assert.Equal(seconds, (UCTime.Parse(voyage.TimeOfArrival) - UCTime.Parse(voyage.DepartureTime)).TotalSeconds);

        // The server's clock goes 20 seconds back, so the arrival cannot fall due however slowly
        // the test runs. Until then neither an arrival nor a second voyage is accepted.
        m_game.Control("clock?code=-20");
        Assert.False(Works((done, failed) => War.ArrivalReport((_, _) => done(), failed)));
        Assert.False(GameClient.Ask(done => Http.ReqRvRMove(2, 5, 15, done)).isSuccess);

        m_game.Restart();
        // After the restart the player's data alone must bring the voyage back.
        GameClient.Succeed(Http.ReqPlayerInfo);
        Assert.Equal((RedBase, Home), (War.LocalInfo.CurPoint, War.LocalInfo.DstPoint));
        // The total is now 20 seconds from the start, which is past the 15 of the voyage. The
        // client already shows the ship at its goal, but CurPoint changes only with the arrival
        // report.
        Pass(20);
        Assert.Equal(Point(Home).Location, War.CalcRvRLocation(War.LocalInfo));
        Assert.True(Works((done, failed) => War.ArrivalReport((_, _) => done(), failed)));
        Assert.Equal((Home, 0u), (War.LocalInfo.CurPoint, War.LocalInfo.DstPoint));
        Assert.Contains(((SRvRStationedListRecv)GameClient.Succeed(done => Http.ReqRvRStationedList(Home, done))).RedList!, one => one.name == "Tester");
    }

    [Fact]
    public void Game_and_server_agree_on_what_bars_a_way()
    {
        var barred = War.Map.GetBattlePointList().Where(point => !War.IsItPossibleToMove(point, out _)).ToList();
        Assert.NotEmpty(barred);
        // The server is asked directly, since War would use the client's own judgement.
        foreach (var point in barred)
            Assert.False(GameClient.Ask(done => Http.ReqRvRMove(point.Id, 5, 5, done)).isSuccess, $"sailed to {point.Id}");
        War.IsItPossibleToMove(barred[0], out var blockade);
        // The point that bars the way can itself be reached, so a player is always shown somewhere
        // to go on.
        Assert.True(Works((done, failed) => War.MoveToBattlePoint(Point(RedBase), blockade!, done, failed)));
    }

    [Fact]
    public void What_is_out_of_reach_or_not_begun_is_refused()
    {
        // One explorer must be under way first, or the last two requests would be refused for
        // another reason.
        var unit = SendExplorer();
        (string What, Func<ReceiveCallback, bool> Request)[] wrong =
        [
            ("changing sides", done => Http.ReqRvRJoin(EREALM_TYPE.REALM_BLUE, done)),
            ("a point that is none", done => Http.ReqRvRMove(77, 5, 5, done)),
            ("a jump to the enemy", done => Http.ReqRvRTeleport(FarAway, false, done)),
            ("a team from afar", done => Http.ReqRvRTeamplayStart(Middle, done)),
            ("a duel elsewhere", done => Http.ReqRvRShipBattleStart(Home, done)),
            ("a victory without a battle", done => Http.ReqRvRTeamplayEnd(Home, (byte)ERESULT_TYPE.Win, 60, done)),
            ("a fourth store", done => Http.ReqRvRSupplyToPoint(Home, 3, 1, done)),
            ("an explorer out of a team", done => Http.ReqRvRPerformExplore(Player.CharacterInventory.Find(Player.ActiveTeam!.GetMemberId(0))!, Home, done)),
            ("supplies for a base", done => Http.ReqRvRSupplyToPoint(RedBase, 0, 1, done)),
            ("an unknown technology", done => Http.ReqRvRSupplyToRealm("NOTHING", 1, done)),
            ("a planet that no cannon reaches", done => Http.ReqRvRActivateCannon(FarAway, done)),
            ("an explorer sent twice", done => Http.ReqRvRPerformExplore(unit, Home, done)),
            ("an explorer collected early", done => Http.ReqRvRReturnFromExplore(unit, false, done)),
        ];
        // All requests share one game, so each must be refused without changing it for the next.
        // The label names the one that got through.
        foreach (var (what, request) in wrong)
            Assert.False(GameClient.Ask(request).isSuccess, what);
        Assert.Equal(EREALM_TYPE.REALM_RED, Player.AssignedRealm);
    }

    [Fact]
    public void Victories_take_a_planet_and_then_the_invader_comes_for_it()
    {
        // Kept as a number, because later answers change what Point returns.
        var before = Point(Home).RedPoint;
        Assert.True(Win(Home));
        Assert.NotEqual(EREALM_TYPE.REALM_RED, RvRSystem.Opponent!.AssignedRealm);
        Assert.NotNull(RvRSystem.Opponent.RvRShip);
        // A victory brings at least 80 points, but never lifts the planet above MaxPoint.
        Assert.InRange(Point(Home).RedPoint, before + 80, Point(Home).MaxPoint);
        Assert.True(War.LocalInfo.Exp > 0);
        // The battle was closed by Win, so a second end without a new start must not pay again.
        Assert.False(GameClient.Ask(done => Http.ReqRvRTeamplayEnd(Home, (byte)ERESULT_TYPE.Win, 60, done)).isSuccess, "paid twice");

        Pass(3600);
        // With the first victory these make five, after which red holds the whole planet and the
        // other side nothing.
        for (var battle = 0; battle < 4; battle++)
            Assert.True(Win(Home));
        Assert.Equal((1f, 0f), (Point(Home).LocalStatus, Point(Home).OpponentStatus));
        // There is no enemy left on the planet, so the sixth battle is against the invader, a
        // GaussPlayer of level 40.
        Assert.True(Win(Home));
        var invader = Assert.IsType<GaussPlayer>(RvRSystem.Opponent);
        Assert.Equal((EREALM_TYPE.REALM_GAUSS, 40u), (invader.AssignedRealm, invader.Level));
        Assert.NotNull(invader.RvRShip);
        AccountAudit.MustAgree(Http, "six battles");
    }

    [Fact]
    public void A_cannon_must_be_taken_before_it_takes_planets()
    {
        // The cannon does not yet belong to red, so it cannot fire.
        Assert.False(Works((done, failed) => War.ActivateCannon(Middle, done, failed)));
        // The cannon is reached by way of Behind, and each Sail starts where the last one ended.
        Sail(Behind);
        Sail(NorthCannon);
        var tickets = (int)Player.RvRTicketCharger!.Current;
        // Battles go on until red holds 45 percent. Starting one costs exactly one ticket, and
        // ending it costs none, as the next turn's count would show.
        while (Point(NorthCannon).LocalStatus < 0.45f)
        {
            Assert.True(Works((done, failed) => War.StartShipBattle(NorthCannon, done, _ => Call(failed))));
            Assert.Equal(--tickets, (int)Player.RvRTicketCharger.Current);
            Assert.True(Works((done, failed) => War.EndShipBattle(NorthCannon, ERESULT_TYPE.Win, 60, _ => done(), _ => Call(failed))));
        }

        Assert.NotEmpty(Point(NorthCannon).Reference!.GetShipBattleRewardList());
        var before = Point(Middle).RedPoint;
        var shells = Count("CANNON_SHELL");
        Assert.True(Works((done, failed) => War.ActivateCannon(Middle, done, failed)));
        // One shell brings more than 300 points, and only one may leave the inventory.
        Assert.True(Point(Middle).RedPoint > before + 300);
        Assert.Equal(shells - 1, Count("CANNON_SHELL"));
    }

    [Fact]
    public void Supplies_are_taken_only_as_far_as_they_fit()
    {
        // 5000 are offered, but the store ends at 100 and the rest stays with the player. The
        // bounds below fit a stock of 9999: an empty store would leave 9899, and one that lacked a
        // single unit 9998.
        Assert.True(Works((done, failed) => War.SupplyItemToBattlePoint(Point(Home), 0, 5000, done, failed)));
        Assert.Equal(100u, Point(Home).RedSupplies[0]);
        Assert.InRange(Count("SUPPLY_FOOD"), 9899, 9998);

        Assert.True(Works((done, failed) => War.SupplyItemToRealm("CHARTS", 9999, done, failed)));
        var charts = War.LocalRealm.GetTechnology("CHARTS")!;
        // The technology stops at level 5 with 6000 points although 9999 were offered, so a good
        // part of the arms must remain.
        Assert.Equal((5u, 6000u), (charts.Level, charts.Exp));
        Assert.InRange(Count("SUPPLY_ARMS"), 4200, 4800);
        // Only the player's own realm gains from the gift.
        Assert.True(War.OpponentRealm.GetTechnology("CHARTS")!.Level < 2);
    }

    [Fact]
    public void An_explorer_costs_what_is_shown_and_comes_back_wiser()
    {
        var unit = SendExplorer();
        // Both kinds of money are added up, as the price may be taken from either. The values are
        // copied now because the return changes the same player and unit.
        var (cash, exp) = (Player.GetAsset(EPOINT_TYPE.CASH_POINTS) + Player.GetAsset(EPOINT_TYPE.EVENT_POINTS), unit.Exp);
        var price = RvRSystem.ImmediateReturnCost(unit.ExploreTime);
        var back = (SAssetRecv)GameClient.Succeed(done => Http.ReqRvRReturnFromExplore(unit, true, done));
        Assert.NotNull(back.DataAsset);
        // The price falls with the time that is left, and some passes between the client's sum and
        // the server's, so one less is also right.
        Assert.InRange((int)(cash - Player.GetAsset(EPOINT_TYPE.CASH_POINTS) - Player.GetAsset(EPOINT_TYPE.EVENT_POINTS)), price - 1, price);
        Assert.False(unit.IsExploring);
        Assert.True(unit.Exp > exp);

        // Read again after the return, so that only the cost of the second journey counts.
        var coins = Player.GamePoints;
        GameClient.Succeed(done => Http.ReqRvRPerformExplore(unit, Home, done));
        Assert.Equal(coins - Point(Home).Reference!.Cost, Player.GamePoints);
        Assert.InRange(unit.ExploreTime, 700, 901);
        // 901 is the upper bound just checked, so the journey is over and the explorer can be
        // fetched without paying.
        Pass(901);
        GameClient.Succeed(done => Http.ReqRvRReturnFromExplore(unit, false, done));
    }

    [Fact]
    public void The_war_goes_on_by_itself_stays_open_and_pays_its_week()
    {
        Assert.True(Win(Home));
        // The numbers are copied, because the points themselves are updated by each Look.
        var before = War.Map.GetBattlePointList().ConvertAll(point => (point.RedPoint, point.BluePoint));
        // Eight days cross the end of a week on whatever day the test runs. Look fetches the new
        // state after each of them.
        for (var evening = 0; evening < 8; evening++)
        {
            Pass(86400);
            Look();
            Assert.All(War.Map.GetBattlePointList(), point => Assert.True(point.RedPoint + point.BluePoint <= point.MaxPoint));
        }

        Assert.NotEqual(before, War.Map.GetBattlePointList().ConvertAll(point => (point.RedPoint, point.BluePoint)));
        // Without the player neither side may run away with the war: red stays between 35 and 65
        // percent.
        Assert.InRange(War.Map.GetShareRate(EREALM_TYPE.REALM_RED), 0.35f, 0.65f);

        var mails = (SMailInfoRecv)GameClient.Succeed(Http.ReqMailList);
        Assert.Contains(mails.MailInfo!, mail => mail.Message == "MAIL_RVR_WEEK");
        RvRSystem.RankerGroup? ranking = null;
        Assert.True(Works((done, failed) => War.RankingList(ERVRRANK_LIST_FILTER.RANKLIST_THIS_WEEK, group => Call(done, ranking = group), failed)));
        Assert.True(ranking!.GetLocalRanker(0)!.ranking.score >= ranking.GetLocalRanker(5)!.ranking.score);
        // Places count from 0, so MaxCount is one past the last and gives null.
        Assert.Null(ranking.GetOpponentRanker(ranking.MaxCount));
        RvRSystem.RankerGroup? kept = null;
        // There is no waiting here on purpose: the kept list must be handed over within the call,
        // and it must be the same object.
        War.RankingList(ERVRRANK_LIST_FILTER.RANKLIST_THIS_WEEK, group => kept = group);
        Assert.Same(ranking, kept);
    }

    private static BattlePoint Point(uint id) => War.GetBattlePoint(id)!;

    /// <summary>
    /// An item that the player does not have counts as zero.
    /// </summary>
    private static int Count(string item) => (int)(Player.Inventory.FindWithRef(item)?.Count ?? 0);

    /// <summary>
    /// Lets a callback do two things in one expression. The second argument is evaluated before the
    /// body runs, so in Call(done, ranking = group) the ranking is stored before done reports
    /// success. The true result also fits callbacks that must return a bool.
    /// </summary>
    private static bool Call(Action action, object? _ = null)
    {
        action();
        return true;
    }

    /// <summary>Runs an operation. Returns true for its first callback and false for its second.</summary>
    private static bool Works(Action<Action, Action> operation)
    {
        // Null means that neither callback has come yet.
        bool? result = null;
        operation(() => result = true, () => result = false);
        // Silence fails the test here, so a false result always means a refusal.
        Assert.True(GameClient.Until(() => result is not null), "no answer");
        return result!.Value;
    }

    private static void Look() => Assert.True(Works((done, failed) => War.Enter(done, failed)));

    /// <summary>
    /// Fights and wins one battle. A refused start gives false at once, and the end is then not
    /// sent.
    /// </summary>
    private static bool Win(uint point) =>
        Works((done, failed) => War.StartTeamBattle(point, null, done, _ => Call(failed)))
        && Works((done, failed) => War.EndTeamBattle(point, ERESULT_TYPE.Win, 60, 0, _ => done(), _ => Call(failed)));

    private Character SendExplorer()
    {
        // A unit in a team cannot be sent. First throws if the seeded account has no fitting unit,
        // which stops the test here.
        var unit = Player.CharacterInventory.GetList().First(unit => unit.Level == 1 && unit.Reference!.Grade > 1 && !unit.IsAssignedTeam);
        GameClient.Succeed(done => Http.ReqRvRPerformExplore(unit, Home, done));
        return unit;
    }

    /// <summary>
    /// Moves both clocks on. The total is sent, not the step: after Pass(20) and Pass(60) the
    /// server gets 80. If only one side moved, times shown by the client and checked by the server
    /// would differ.
    /// </summary>
    private void Pass(int seconds)
    {
        m_game.Control($"clock?code={m_shift += seconds}");
        UCTime.SetOffsetTime(m_shift);
    }

    /// <summary>
    /// Sails from the current point and reports the arrival, without which CurPoint would stay
    /// behind. The minute must cover the voyage, so a longer way needs more time here.
    /// </summary>
    private void Sail(uint to)
    {
        Assert.True(Works((done, failed) => War.MoveToBattlePoint(Point(War.LocalInfo.CurPoint), Point(to), done, failed)));
        Pass(60);
        Assert.True(Works((done, failed) => War.ArrivalReport((_, _) => done(), failed)));
    }
}
