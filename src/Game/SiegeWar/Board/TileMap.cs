using OVMod.Data;
using OVMod.Template;

namespace OVMod.TileMap;

/// <summary>A cell of a board: below 0 blocked, 0 open space, above 0 the number of what stands there.</summary>
public sealed class Tile : Env.Path2d.Tile
{
    public uint TileMapId { get; set; }

    public TileMapInfo? TileReference { get; set; }

    /// <summary>Whatever the user of the board attaches.</summary>
    public object? Info { get; set; }

    public T? GetInfo<T>() where T : class => Info as T;

    public void Initialize(uint tileMapId, int index, Point point, int value)
    {
        Initialize(index, point, value);
        TileMapId = tileMapId;
        IsWalkable = value >= 0;
        TileReference = value > 0 ? TileMapInfoTable.Instance.Find(tileMapId, (uint)value) : null;
    }
}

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
        foreach (var tile in m_tileTable)
            if (tile.Info is SiegewarPoint point && point.Id == pointId)
                return tile;
        return null;
    }
}

/// <summary>Builds boards. That asks the database for every place on them, so their users keep them.</summary>
public sealed class TileMapManager : TSingleton<TileMapManager>
{
    public Map? GetTileMap(uint Id)
    {
        if (TileMapTable.Instance.GetTileMap(Id) is not { Rows: > 0 } grid)
            return null;
        var map = new Map();
        map.Initialize(Id, new Size(grid.Column, grid.Rows), grid.Data);
        return map;
    }

    /// <summary>A war's board, with its planets and stations attached to their cells.</summary>
    public Map? GetTileMap(Siegewar war)
    {
        var map = GetTileMap(war.TileMapId);
        foreach (var tile in map ?? [])
            if (tile.Value > 0)
                tile.Info = SiegewarPointTable.Instance.Find(war.Id, (uint)tile.Value);
        return map;
    }
}
