/*
 * Checks path finding and spreading on a small hexagonal map with walls. Each test builds its own
 * map through Walled, so no test sees another's changes. Cell decides from a table value whether a
 * tile can be entered, and the tests then question the map through GetTile, PathNodeLine and
 * Radiate.
 */
using OVMod.Env.Path2d;

namespace OVMod.Tests.Game.RealmWar;

public sealed class HexGridTests
{
    private sealed class Cell : Tile
    {
        public override void Initialize(int index, Point point, int value)
        {
            // The rule is set after the base call, so it has the last word on IsWalkable. Negative
            // values are walls.
            base.Initialize(index, point, value);
            IsWalkable = value >= 0;
        }
    }

    // A map with a wall in column 2, which has a gap at the top, and with an enclosed cell in the lower right corner.
    private static Map<Cell> Walled()
    {
        var map = new Map<Cell>();
        // The table is written as it looks, so its last row is y = 0.
        map.Initialize(new Size(6, 3), new[,] { { 7, 0, 0, 0, 0, 0 }, { 0, 0, -1, 0, -1, -1 }, { 9, 0, -1, 0, -1, 0 } });
        return map;
    }

    [Fact]
    public void TheTableIsReadFromTheBottom()
    {
        var map = Walled();
        Assert.Equal((9, 7), (map.GetTile(0, 0)!.Value, map.GetTile(0, 2)!.Value));
        Assert.Equal(Enumerable.Range(0, 18), map.Select(tile => tile.Index));
        Assert.Null(map.GetTile(-1, 0));
        Assert.Null(map.GetTile(6, 0));
    }

    /// <summary>
    /// Zero steps stand for no path: the goal is the start, a wall, enclosed or off the map. A
    /// start on a wall, as (2, 0), is allowed. From (1, 0) to (3, 0) the way leads through (1, 1),
    /// (1, 2), (2, 2) and (3, 1), which makes five steps.
    /// </summary>
    [Theory]
    [InlineData(0, 2, 3, 2, 3)]
    [InlineData(1, 0, 3, 0, 5)]
    [InlineData(2, 0, 3, 2, 3)]
    [InlineData(0, 0, 0, 0, 0)]
    [InlineData(0, 0, 2, 0, 0)]
    [InlineData(0, 0, 5, 0, 0)]
    [InlineData(5, 0, 0, 0, 0)]
    [InlineData(0, 0, 9, 9, 0)]
    public void APathIsShortestAndGoesRoundWalls(int x, int y, int toX, int toY, int steps)
    {
        var map = Walled();
        var at = new Point(x, y);
        var path = map.PathNodeLine(at, new Point(toX, toY));
        Assert.Equal(steps, path.Count);
        foreach (var cell in path)
        {
            Assert.Equal(1, Hex.Distance(at, cell));
            Assert.False(map.IsBlocked(cell));
            at = cell;
        }
        // The path leaves out its start and ends with the goal.
        Assert.Equal(steps > 0 ? new Point(toX, toY) : new Point(x, y), at);
    }

    [Fact]
    public void ASpreadStopsAtWallsAndAtItsRange()
    {
        var map = Walled();
        Assert.Empty(map.Radiate(new Point(1, 0), 0));
        // Cells come ring by ring without the start. (2, 2) is three steps away and so out of
        // range.
        Assert.Equal([new(1, 1), new(0, 1), new(0, 0), new(1, 2), new Point(0, 2)], map.Radiate(new Point(1, 0), 2));
    }
}
