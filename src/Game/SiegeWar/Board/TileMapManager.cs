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
}
