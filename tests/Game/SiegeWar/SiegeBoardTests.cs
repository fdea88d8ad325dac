/*
 * Checks the boards of the siege war against the real tables, and what voyages on them cost. The
 * constructor resets the loop and loads the tables, which the boards, wars and ships are looked up
 * in. One test reads a tiny board by hand, one walks through all wars, and one calculates fuel.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.SubSystem;
using OVMod.TileMap;

namespace OVMod.Tests.Game.SiegeWar;

public sealed class SiegeBoardTests
{
    public SiegeBoardTests()
    {
        Loop.Reset();
        RealTables.Load();
    }

    [Fact]
    public void A_board_is_read_from_the_bottom_and_knows_what_stands_on_it()
    {
        var map = new TileMap.Map();
        map.Initialize(1, new Size(3, 2), new[,] { { 5, 0, -1 }, { 99, -2, 0 } });
        // The lower row comes first. 99 has no reference but can be entered, while negative values
        // cannot.
        Assert.Equal(
            [(99, true, null), (-2, false, null), (0, true, null), (5, true, "planet-forge"), (0, true, null), (-1, false, null)],
            map.Select(tile => (tile.Value, tile.IsWalkable, tile.TileReference?.Prefab)));
        Assert.Null(TileMapManager.Instance.GetTileMap(77));
    }

    [Fact]
    public void Every_point_of_a_war_is_on_its_board_once_and_can_be_reached()
    {
        var siege = new SiegeWarSystem();
        foreach (var war in SiegewarTable.Instance.GetList())
        {
            var points = SiegewarPointTable.Instance.GetList(war.Id);
            // A tile is known only once GetTileMap has built the board.
            Assert.Null(siege.GetTile(war.Id, points[0].Id));
            var board = siege.GetTileMap(war)!;
            // Both sides are sorted, so a missing point breaks the match as much as a doubled one.
            Assert.Equal(points.Select(point => point.Id).Order(), board.Select(tile => tile.GetInfo<SiegewarPoint>()?.Id).OfType<uint>().Order());
            var harbour = siege.GetStation(war.Id)![0].Point;
            // The harbour is left out because the path to itself is empty.
            Assert.All(points.Select(point => siege.GetPoint(war.Id, point.Id)!.Value).Except([harbour]), cell => Assert.NotEmpty(board.PathNodeLine(harbour, cell)));
        }
    }

    // This ship needs 50 seconds for a cell, and 6 units of fuel a minute.
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(1, 6, 3, 20)]
    [InlineData(5, 24, 12, 20)]
    public void Fuel_is_paid_by_whole_minutes(int steps, uint plain, uint boosted, uint jump)
    {
        // One cell takes 50 seconds and is charged as a full minute, 6 units. Five take 250
        // seconds, of which four whole minutes count, 24 units. A boost halves this, and a jump
        // costs 20 at any distance but zero.
        var voyage = new Voyage(ShipTable.Instance.Find("SHIP_ALBATROSS")!, steps);
        Assert.Equal((plain, boosted, jump), (voyage.Cost(isBoost: false), voyage.Cost(isBoost: true), voyage.TeleportCost));
    }
}
