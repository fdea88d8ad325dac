using System.Runtime.InteropServices;
using SQLitePCL;

namespace OVMod.Data;

/// <summary>
/// A read-only SQLite database held in memory, with its prepared statements. The driver cannot
/// decrypt an image in memory: the encrypted bytes pass through a private temporary file, and only
/// the opened pages, which never reach the disk, are kept.
/// </summary>
public sealed class Database : IDisposable
{
    private readonly sqlite3 m_connection;
    private readonly Dictionary<string, Stack<Query>> m_idle = [];

    static Database() => Batteries_V2.Init();

    private Database(sqlite3 connection) => m_connection = connection;

    /// <summary>Opens an image; an empty key means that it is not encrypted.</summary>
    public static Database Open(ReadOnlySpan<byte> image, string key)
    {
        if (key.Length == 0)
            return FromPages(image.ToArray());

        var folder = Directory.CreateTempSubdirectory("ovmod-");
        try
        {
            var path = Path.Combine(folder.FullName, "image");
            File.WriteAllBytes(path, image);
            Check(raw.sqlite3_open_v2(path, out var file, raw.SQLITE_OPEN_READONLY, null), file);
            using (file)
            {
                Check(raw.sqlite3_key(file, System.Text.Encoding.UTF8.GetBytes(key)), file);
                Check(raw.sqlite3_exec(file, "SELECT count(*) FROM sqlite_master"), file);
                return FromPages(Serialize(file));
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>A prepared query, reused when one with the same text is idle.</summary>
    public Query Query(string text)
    {
        if (m_idle.TryGetValue(text, out var idle) && idle.TryPop(out var query))
        {
            query.Reuse();
            return query;
        }

        Check(raw.sqlite3_prepare_v2(m_connection, text, out var statement), m_connection);
        return new Query(this, text, statement);
    }

    public void Dispose()
    {
        foreach (var query in m_idle.Values.SelectMany(q => q))
            query.Close();
        m_idle.Clear();
        m_connection.Dispose();
    }

    internal void Return(Query query)
    {
        if (!m_idle.TryGetValue(query.Sql, out var idle))
            m_idle.Add(query.Sql, idle = new Stack<Query>(1));
        idle.Push(query);
    }

    internal string Error() => raw.sqlite3_errmsg(m_connection).utf8_to_string();

    private static Database FromPages(byte[] pages)
    {
        Check(raw.sqlite3_open(":memory:", out var connection), connection);
        var memory = raw.sqlite3_malloc64(pages.LongLength);
        Marshal.Copy(pages, 0, memory, pages.Length);
        // From here on the connection owns the memory, also when the call fails.
        Check(raw.sqlite3_deserialize(connection, "main", memory, pages.LongLength, pages.LongLength,
            raw.SQLITE_DESERIALIZE_FREEONCLOSE | raw.SQLITE_DESERIALIZE_READONLY), connection);
        Check(raw.sqlite3_exec(connection, "SELECT count(*) FROM sqlite_master"), connection);
        return new Database(connection);
    }

    private static byte[] Serialize(sqlite3 connection)
    {
        var memory = raw.sqlite3_serialize(connection, "main", out var size, 0);
        if (memory == IntPtr.Zero)
            throw new InvalidDataException("The reference database could not be read");
        var pages = new byte[size];
        Marshal.Copy(memory, pages, 0, pages.Length);
        raw.sqlite3_free(memory);
        return pages;
    }

    private static void Check(int result, sqlite3 connection)
    {
        if (result == raw.SQLITE_OK)
            return;
        var message = raw.sqlite3_errmsg(connection).utf8_to_string();
        throw new InvalidDataException($"Reference database: {message} ({result})");
    }
}
