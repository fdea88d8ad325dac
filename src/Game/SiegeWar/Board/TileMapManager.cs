using OVMod.Data;
using OVMod.Template;

namespace OVMod.TileMap;

/// <summary>Builds boards. Each call queries the database for every place on the board, so keep the result.</summary>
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
