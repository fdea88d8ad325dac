using OVMod.Data;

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
