using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>
/// The database file with all of the server's data. All access goes through <see cref="Work"/>, which runs one transaction
/// at a time. So the file contains only complete requests, even if the server is killed.
/// </summary>
public sealed class Store : IDisposable
{
    private const string Modes = """
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;
        """;

    private const string Tables = """
        CREATE TABLE IF NOT EXISTS account (
            id INTEGER PRIMARY KEY AUTOINCREMENT, access BLOB UNIQUE, name TEXT UNIQUE COLLATE NOCASE,
            options INTEGER NOT NULL DEFAULT 1, push TEXT);
        CREATE TABLE IF NOT EXISTS session (token BLOB PRIMARY KEY, account INTEGER NOT NULL, expires TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS state (
            owner INTEGER NOT NULL, area TEXT NOT NULL, json TEXT NOT NULL, PRIMARY KEY (owner, area)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS answer (
            account INTEGER NOT NULL, request TEXT NOT NULL, body BLOB NOT NULL, given TEXT NOT NULL,
            PRIMARY KEY (account, request)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS clock (id INTEGER PRIMARY KEY, seen TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS session_account ON session (account);
        """;

    /// <summary>SQLite's error code for a wrong query. In an empty file it means that the tables are missing.</summary>
    private const int NoSuchTable = 1;

    private readonly string m_path;

    /// <summary>There was no copy yet at the start. The first one is made anew at the end, since at the first day it would hold almost nothing.</summary>
    private readonly bool m_isFirstDay;
    private bool m_sparesCopy;
    private readonly IDisposable m_lock;
    private readonly SqliteConnection m_db;
    private SqliteTransaction? m_transaction;

    static Store() => SQLitePCL.Batteries_V2.Init();

    public Store(string path)
    {
        (m_path, m_isFirstDay) = (path, !File.Exists(CopyOf(path)));
        // A power failure can leave an empty file, which would count as a new one.
        if (File.Exists(CopyOf(path)) && new FileInfo(path) is { Exists: true, Length: 0 })
            throw new StateException(StateException.Damaged);
        m_lock = FileLock.TryTake(Path.ChangeExtension(path, ".lock")) ?? throw new StateException(StateException.InUse);
        m_db = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        m_db.Open();
        Run(Modes);
        Work(() => Run(Tables)); // on a full disk all of them are missing, and not only some
        if (Ask("PRAGMA quick_check(1)") is not "ok")
            throw new StateException(StateException.Damaged);
    }

    /// <summary>The file that <see cref="KeepCopy"/> writes.</summary>
    public static string CopyOf(string path) => CaptainFiles.CopyOf(path);

    /// <summary>
    /// Puts the copy in the place of a lost file, which stays beside it if there is one. The next start makes a new copy, unless
    /// this one is damaged, too: then it is not offered again.
    /// </summary>
    public static void PutBack(string path)
    {
        SetAside(path);
        File.Move(CopyOf(path), path);
    }

    /// <summary>Renames a damaged file, so that the next start makes a new one.</summary>
    public static void SetAside(string path)
    {
        foreach (var rest in (string[])["-wal", "-shm"])
            File.Delete(path + rest);
        CaptainFiles.SetAside(path, path, "damaged");
    }

    /// <summary>The digests of the keys of all captains in a file; null when it is missing or damaged.</summary>
    public static HashSet<string>? Captains(string path)
    {
        if (!File.Exists(path))
            return null;
        using var db = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Mode = SqliteOpenMode.ReadWrite, Pooling = false }.ToString());
        try
        {
            db.Open();
            using var check = new SqliteCommand("PRAGMA quick_check(1)", db);
            if (check.ExecuteScalar() is not "ok")
                return null;
            using var command = new SqliteCommand("SELECT hex(access) FROM account WHERE access IS NOT NULL AND name IS NOT NULL", db);
            using var reader = command.ExecuteReader();
            var captains = new HashSet<string>();
            while (reader.Read())
                captains.Add(reader.GetString(0));
            return captains;
        }
        catch (SqliteException e) when (e.SqliteErrorCode == NoSuchTable || StateException.ReasonOf(e) == StateException.Damaged)
        {
            return null;
        }
    }

    /// <summary>
    /// Writes a copy beside the file, once a day. A copy that holds a captain who is missing in the file stays: he may still need
    /// it. Without room for a copy, the server goes on.
    /// </summary>
    public void KeepCopy(bool isLast = false)
    {
        var copy = CopyOf(m_path);
        if (m_sparesCopy || (isLast ? !m_isFirstDay : File.GetLastWriteTimeUtc(copy).Date == DateTime.UtcNow.Date))
            return;
        try
        {
            lock (Gate)
            {
                if (Ask("SELECT 1 FROM account WHERE access IS NOT NULL AND name IS NOT NULL LIMIT 1") is null)
                    return;
                if (Captains(copy)?.IsSubsetOf(AskAll("SELECT hex(access) FROM account WHERE name IS NOT NULL").OfType<string>()) == false)
                {
                    m_sparesCopy = true;
                    Log.Warning($"{copy} stays as it is: it holds a captain who is missing in {m_path}");
                    return;
                }
                File.Delete(copy + ".new");
                Run("VACUUM INTO $1", copy + ".new");
                File.Move(copy + ".new", copy, overwrite: true);
            }
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No copy of {m_path}: {e.Message}");
        }
    }

    /// <summary>Locked during each transaction.</summary>
    public Lock Gate { get; } = new();

    public void Dispose()
    {
        KeepCopy(isLast: true);
        lock (Gate)
            m_db.Dispose();
        m_lock.Dispose();
    }

    /// <summary>Runs some work in a transaction. An exception undoes all changes. Work inside other work belongs to its transaction.</summary>
    public T Work<T>(Func<T> work)
    {
        lock (Gate)
        {
            if (m_transaction is not null)
                return work();
            using var transaction = m_transaction = m_db.BeginTransaction();
            try
            {
                var result = work();
                transaction.Commit();
                return result;
            }
            finally
            {
                m_transaction = null;
            }
        }
    }

    public int Run(string sql, params ReadOnlySpan<object?> values)
    {
        using var command = Command(sql, values);
        return command.ExecuteNonQuery();
    }

    /// <summary>Runs a query. Returns the first column of the first row, or null.</summary>
    public object? Ask(string sql, params ReadOnlySpan<object?> values)
    {
        using var command = Command(sql, values);
        return command.ExecuteScalar() is { } value and not DBNull ? value : null;
    }

    public List<object?> AskAll(string sql, params ReadOnlySpan<object?> values)
    {
        using var command = Command(sql, values);
        using var reader = command.ExecuteReader();
        var column = new List<object?>();
        while (reader.Read())
            column.Add(reader.IsDBNull(0) ? null : reader.GetValue(0));
        return column;
    }

    /// <summary>The digest of a secret, which is stored in place of the secret itself.</summary>
    public static byte[] Digest(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    private SqliteCommand Command(string sql, ReadOnlySpan<object?> values)
    {
        var command = m_db.CreateCommand();
        command.CommandText = sql;
        command.Transaction = m_transaction;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i] ?? DBNull.Value);
        return command;
    }
}
