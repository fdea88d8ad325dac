namespace OVMod.Data;

/// <summary>Holds the one open reference database.</summary>
public static class DBMS
{
    private static Database? s_sql;

    public static bool IsOpen => s_sql is not null;

    /// <summary>Opens the database from its bytes, in place of an earlier one. An empty password means that it is not encrypted.</summary>
    public static bool Initialize(ReadOnlySpan<byte> data, string password)
    {
        Release();
        s_sql = Database.Open(data, password);
        return true;
    }

    /// <summary>A prepared query, to be disposed after use; null while no database is open.</summary>
    public static Query? Query(string query) => s_sql?.Query(query);

    public static void Release()
    {
        s_sql?.Dispose();
        s_sql = null;
    }
}
