/*
 * Checks that open maps follow the server, by comparing what the client holds with what a new
 * request or a reopened map brings. The realm test also plants wrong shares in the client with
 * Hold, while the siege test only moves the clock. The test framework builds a new instance for
 * each test, so the constructor starts a fresh game and Dispose ends it.
 */
using Common;
using OVMod.SubSystem;
using PacketDataDef;

namespace OVMod.Tests.Journeys;

/// <summary>The maps of both wars stay open while other captains fight. They must not go on showing who held what before.</summary>
public sealed class OpenMapTests : IDisposable
{
    private const uint Harbour = 1;

    private readonly HeadlessGame m_game = new("middle");

    public OpenMapTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    private static RvRSystem Realm => RvRSystem.Instance!;

    private static SiegeWarSystem Siege => SiegeWarSystem.Instance!;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void The_realms_map_learns_of_lost_ground_and_of_the_end_of_a_season()
    {
        m_game.Play("click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2");
        var harbour = Realm.GetBattlePoint(Harbour)!;
        var held = harbour.LocalStatus;
        // Only the client's copy is falsified. Opening the planet's dialog must bring back the
        // share noted before, within 0.02.
        Hold(harbour, 0);
        m_game.Play($"click Points/Point{Harbour}", "wait RVR_BATTLE_POINT_DIALOG", "run 2");
        Assert.Equal(held, harbour.LocalStatus, 0.02f);

        // The deck of a planet that is wholly ours promises no ground.
        Hold(harbour, 1);
        m_game.Play("click Side/Attack", "wait DECK_RVR_TEAMPLAY_DIALOG", "run 1", "expect Card/Rule \"no more ground\"",
            "key Escape", "gone DECK_RVR_TEAMPLAY_DIALOG", "run 1", "key Escape", "gone RVR_BATTLE_POINT_DIALOG", "later 2419200", "run 8");

        // Read while the map has stayed open over the end of the season; leaving and entering it
        // again gives the shares to compare with.
        var shown = Shares();
        m_game.Play("key Escape", "wait LOBBY_DIALOG", "run 1", "click Row/RvR", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2");
        Assert.All(Shares().Zip(shown), static pair => Assert.Equal(pair.First, pair.Second, 0.02f));

        static List<float> Shares() => [.. Realm.Map.GetBattlePointList().Select(static point => point.RedStatus)];
    }

    [Fact]
    public void The_mark_of_the_players_ship_explains_the_circles_round_it()
    {
        m_game.Play("click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2", "click Flagship/Hull",
            "wait RVR_MOVING_BATTLESHIP_INFO_DIALOG", "run 1", "key Enter", "gone RVR_MOVING_BATTLESHIP_INFO_DIALOG");
    }

    [Fact]
    public void The_sieges_map_learns_who_has_taken_a_planet()
    {
        m_game.Play("click Row/Siege", "click Details/Fleet/ShipInfo00", "play ways/siege-join.txt", "run 1", "key Escape", "gone SIEGEWAR_STATION_DIALOG", "run 2");
        var before = Holders();
        m_game.Play("later 7200", "run 5");
        var shown = Holders();
        // If no planet had changed hands, the comparison below would pass even with a map that
        // never learns anything.
        Assert.NotEqual(before, shown);

        var isAnswered = false;
        // Asks for the list directly. As the holders shown before must equal the answer, the open
        // map had already caught up by itself.
        Siege.SiegeWarPlanetList(Siege.ViewWar!.Id, () => isAnswered = true);
        m_game.Play("run 1");
        Assert.True(isAnswered);
        Assert.Equal(Holders(), shown);

        // The tuples compare by value, so two lists are equal when the same planets have the same
        // holders in the same order.
        static List<(uint, ulong)> Holders() => [.. Siege.GetPlanetInfo(Siege.ViewWar!.Id)!.Select(static planet => (planet.PointId, planet.UserIdx))];
    }

    /// <summary>
    /// Feeds the client a packet as if the point had changed. The share runs from 0 to 1 and the
    /// product is cut to a whole number: 0 gives no red points, 1 gives MaxPoint.
    /// </summary>
    private static void Hold(Instance.BattlePoint point, float share) =>
        Realm.Map.UpdateBattlePoint(new CRvRBattlePoint(new RVR_BATTLEPOINT_INFO { PointId = point.Id, MaxPoints = point.MaxPoint, RedPoints = (uint)(share * point.MaxPoint) }));
}
