namespace OVMod.Data;

public sealed class Map : Row;

/// <summary>The grid of the realm war's map: below 0 blocked, 0 open, above 0 the number of a battle point or structure.</summary>
public sealed class MapTable : GenericTable<MapTable, Map>
{
    private const int MaxColumns = 100;

    public override string KeyField => "ID";

    /// <summary>The cells by row and column; null until loaded.</summary>
    public int[,]? Data { get; private set; }
    public int Rows => Data?.GetLength(0) ?? 0;
    public int Column => Data?.GetLength(1) ?? 0;

    public override bool LoadFromSQL()
    {
        using var query = DBMS.Query($"SELECT * FROM {TableName} ORDER BY ID");
        if (query is not null)
            Data = ReadGrid(query, "col", 1, MaxColumns);
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        Data = null;
    }

    /// <summary>Reads a grid: each row of the query becomes a row of cells, read from numbered columns.</summary>
    internal static int[,] ReadGrid(Query query, string column, int first, int most)
    {
        var columns = new List<string>();
        while (columns.Count < most && query.Has($"{column}{first + columns.Count}"))
            columns.Add($"{column}{first + columns.Count}");
        var rows = new List<int[]>();
        while (query.Step())
            rows.Add([.. columns.Select(query.Int)]);
        var grid = new int[rows.Count, rows.Count > 0 ? columns.Count : 0];
        for (var r = 0; r < rows.Count; r++)
            for (var c = 0; c < columns.Count; c++)
                grid[r, c] = rows[r][c];
        return grid;
    }
}
