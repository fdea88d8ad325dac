using System.Diagnostics;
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

    private const string LastTime = "SELECT seen FROM clock WHERE id = 0";

    private const string AllCaptains = "SELECT hex(access) FROM account WHERE access IS NOT NULL AND name IS NOT NULL";

    /// <summary>How long the server of a game that was killed a moment ago may take to end.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private readonly string m_path;

    /// <summary>The captains in the copy; null until the first call of <see cref="KeepCopy"/>.</summary>
    private HashSet<string>? m_copied;

    /// <summary>A captain was new when the last copy was made. It holds almost nothing of him, so it is made anew at the end.</summary>
    private bool m_hasNewcomer;
    private bool m_sparesCopy;

    /// <summary>The copy is later than the file, in whose place a synchronised folder or a person has put an old one.</summary>
    private bool m_isCopyAhead;
    private readonly IDisposable m_lock;
    private readonly SqliteConnection m_db;
    private SqliteTransaction? m_transaction;

    static Store() => SQLitePCL.Batteries_V2.Init();

    public Store(string path)
    {
        m_path = path;
        // A power failure can leave an empty file, which would count as a new one.
        if (File.Exists(CopyOf(path)) && new FileInfo(path) is { Exists: true, Length: 0 })
            throw new StateException(StateException.Damaged);
        m_lock = Take(Path.ChangeExtension(path, ".lock"));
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
        File.SetAttributes(path, FileAttributes.Normal); // somebody may have protected the copy
    }

    /// <summary>Renames a damaged file, so that the next start makes a new one.</summary>
    public static void SetAside(string path)
    {
        foreach (var rest in (string[])["-wal", "-shm"])
            File.Delete(path + rest);
        CaptainFiles.SetAside(path, path, "damaged");
    }

    /// <summary>
    /// Looks for this device's captains in a file and in its copy. The file is lost if one of them is only in the copy. If another
    /// one is only in the file, it counts who was last found. A copy from which only strangers are missing in the file is of no
    /// use, and makes way for a new one.
    /// </summary>
    /// <param name="isDamaged">The server could not start with the file</param>
    /// <returns>Null if nothing is lost. Else the time of the copy, if that helps, and whether the file is whole, but another captain's.</returns>
    public static (DateTime? CopyTime, bool IsWhole)? FindLoss(string path, bool isDamaged)
    {
        var copy = CopyOf(path);
        HashSet<string> lost = [];
        HashSet<string>? present = null;
        try
        {
            if (!isDamaged && !File.Exists(copy))
                return null;
            var keys = CaptainFiles.Keys(Path.GetDirectoryName(path)!);
            var lastFound = keys.Copied.Select(HexDigest).ToList();
            List<string> own = [.. keys.Present.Select(HexDigest), .. lastFound];
            present = isDamaged ? null : Captains(path);
            var copied = Captains(copy) ?? [];
            var missing = copied.Except(present ?? []).ToList();
            lost = [.. missing.Intersect(own)];
            if (!lost.Overlaps(lastFound) && present?.Except(copied).Intersect(own).Any() == true)
                lost = [];
            if (lost.Count == 0 && missing.Count > 0 && present?.Overlaps(own) == true)
                CaptainFiles.SetAside(copy, path);
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} was not compared with its copy: {e.Message}"); // the server will say what is wrong
        }
        return lost.Count > 0 || isDamaged ? (lost.Count > 0 ? File.GetLastWriteTime(copy) : null, present is not null) : null;
    }

    /// <summary>The digests of the keys of all captains in a file; null when it is missing or damaged.</summary>
    public static HashSet<string>? Captains(string path) => Read(path, AllCaptains)?.ToHashSet();

    /// <summary>The first column of a query in another file; null when that is missing or damaged.</summary>
    private static List<string>? Read(string path, string query)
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
            using var command = new SqliteCommand(query, db);
            using var reader = command.ExecuteReader();
            var column = new List<string>();
            while (reader.Read())
                column.Add(reader.GetString(0));
            return column;
        }
        catch (SqliteException e) when (e.SqliteErrorCode == NoSuchTable || StateException.ReasonOf(e) == StateException.Damaged)
        {
            return null;
        }
    }

    /// <summary>
    /// Writes a copy beside the file: once a day, for each new captain, and when somebody has deleted the file under the running
    /// server. A copy that holds a captain who is missing in the file stays: he may still need it. One that is later than the file
    /// is set aside. Without room for a copy, the server goes on.
    /// </summary>
    public void KeepCopy(bool isLast = false)
    {
        var copy = CopyOf(m_path);
        if (m_sparesCopy)
            return;
        try
        {
            lock (Gate)
            {
                if (m_copied is null)
                    (m_copied, m_isCopyAhead) = (Captains(copy) ?? [], string.CompareOrdinal(Read(copy, LastTime)?.FirstOrDefault(), Ask(LastTime) as string) > 0);
                var captains = AskAll(AllCaptains).OfType<string>().ToHashSet();
                var hasNewcomer = !captains.IsSubsetOf(m_copied);
                var isOld = File.GetLastWriteTimeUtc(copy).Date != DateTime.UtcNow.Date;
                if (captains.Count == 0 || !(hasNewcomer || isOld || isLast && m_hasNewcomer || !File.Exists(m_path)))
                    return;
                if (!m_copied.IsSubsetOf(captains))
                {
                    m_sparesCopy = true;
                    Log.Warning($"{copy} stays as it is: it holds a captain who is missing in {m_path}");
                    return;
                }
                if (m_isCopyAhead)
                    CaptainFiles.SetAside(copy, m_path, "later");
                m_isCopyAhead = false;
                File.Delete(copy + ".new");
                Run("VACUUM INTO $1", copy + ".new");
                using (var written = File.OpenHandle(copy + ".new", access: FileAccess.ReadWrite))
                    RandomAccess.FlushToDisk(written); // a power failure must not leave half a copy in the place of a whole one
                File.Move(copy + ".new", copy, overwrite: true);
                (m_copied, m_hasNewcomer) = (captains, m_hasNewcomer || hasNewcomer);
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

    private static IDisposable Take(string path)
    {
        for (var began = Stopwatch.GetTimestamp(); ; Thread.Sleep(100))
            if (FileLock.TryTake(path) is { } taken)
                return taken;
            else if (Stopwatch.GetElapsedTime(began) > s_patience)
                throw new StateException(StateException.InUse);
    }

    private static string HexDigest(string secret) => Convert.ToHexString(Digest(secret));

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
