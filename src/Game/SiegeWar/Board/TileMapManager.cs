using OVMod.Data;
using OVMod.Template;

namespace OVMod.TileMap;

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
            tile.Info = SetttingTile(war, tile.Value);
        return map;
    }

    private static SiegewarPoint? SetttingTile(Siegewar war, int value) => value > 0 ? SiegewarPointTable.Instance.Find(war.Id, (uint)value) : null;
}
