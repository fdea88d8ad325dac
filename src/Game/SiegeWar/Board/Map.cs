/*
 * Turns a grid of numbers into tiles and finds the tile of a siege war's point.
 */
using OVMod.Data;

namespace OVMod.TileMap;

public sealed class Map : Env.Path2d.Map<Tile>
{
    public void Initialize(uint tileMapId, Size size, int[,] mapTable)
    {
        Initialize(size, mapTable);
        foreach (var tile in this)
            tile.Initialize(tileMapId, tile.Index, tile.Point, tile.Value);
    }

    /// <summary>The first cell that carries a point of a siege war.</summary>
    public Tile? FindPoint(uint pointId)
    {
        // Only tiles whose Info already holds a point can match, so the points must be attached
        // first.
        foreach (var tile in m_tileTable)
            if (tile.Info is SiegewarPoint point && point.Id == pointId)
                return tile;
        return null;
    }
}
