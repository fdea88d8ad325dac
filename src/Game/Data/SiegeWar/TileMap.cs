namespace OVMod.Data;

/// <summary>A hex map: below 0 blocked, 0 open space, above 0 the number of a planet or station.</summary>
public sealed class TileMap : Row
{
    public uint Id { get; private set; }
    public int Rows { get; private set; }
    public int Column { get; private set; }
    /// <summary>By row and column.</summary>
    public int[,] Data { get; private set; } = new int[0, 0];

    public void Init(uint id, int rows, int column, int[,] table)
    {
        Id = id;
        Rows = rows;
        Column = column;
        Data = table;
    }
}

public sealed class TileMapTable : GenericTable<TileMapTable, TileMap>
{
    private readonly Dictionary<uint, TileMap> m_maps = [];

    public override string KeyField => "ID";

    public override void Clear()
    {
        base.Clear();
        m_maps.Clear();
    }

    /// <summary>The map with a number, which is empty if there is no such map; null without a database.</summary>
    public TileMap? GetTileMap(uint id)
    {
        if (m_maps.TryGetValue(id, out var map) || TableName.Length == 0)
            return map;
        using var query = DBMS.Query($"SELECT * FROM {TableName} WHERE ID = ?1 ORDER BY ROW")?.Bind(1, id);
        if (query is null)
            return null;
        var grid = MapTable.ReadGrid(query, "COL_", 0, int.MaxValue);
        map = new TileMap();
        map.Init(id, grid.GetLength(0), grid.GetLength(1), grid);
        m_maps.Add(id, map);
        return map;
    }
}

/// <summary>What stands on a tile of a map.</summary>
public sealed partial class TileMapInfo : Row
{
    public uint TileMapId { get; private set; }
    public uint TielId { get; private set; }
    public string Prefab { get; private set; } = "";

    public override bool Load(Query row)
    {
        TileMapId = row.UInt("TILE_MAP_ID");
        TielId = row.UInt("TILE_ID");
        Prefab = row.String("PREFAB");
        return true;
    }
}

public sealed class TileMapInfoTable : GenericTable<TileMapInfoTable, TileMapInfo>
{
    public override string KeyField => "";

    public TileMapInfo? Find(uint tilemapId, uint tileId) => First("TILE_MAP_ID = ?1 AND TILE_ID = ?2", tilemapId, tileId);
}
