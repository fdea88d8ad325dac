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
public sealed partial class Store : IDisposable
{
    /// <summary>
    /// Without a log beside it the file is whole after each transaction. SQLite would mix the log of a killed server into whatever older
    /// file somebody has put in the place. Versions before 28 December 2026 had such a log.
    /// </summary>
    private const string Modes = "PRAGMA journal_mode = DELETE";

    private const string Tables = """
        BEGIN;
        CREATE TABLE IF NOT EXISTS account (
            id INTEGER PRIMARY KEY AUTOINCREMENT, access BLOB UNIQUE, name TEXT UNIQUE COLLATE NOCASE,
            options INTEGER NOT NULL DEFAULT 1, push TEXT);
        CREATE TABLE IF NOT EXISTS further_access (digest BLOB PRIMARY KEY, account INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS copy (number INTEGER PRIMARY KEY, mark INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS session (token BLOB PRIMARY KEY, account INTEGER NOT NULL, expires TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS state (
            owner INTEGER NOT NULL, area TEXT NOT NULL, json TEXT NOT NULL, PRIMARY KEY (owner, area)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS answer (
            account INTEGER NOT NULL, request TEXT NOT NULL, body BLOB NOT NULL, given TEXT NOT NULL,
            PRIMARY KEY (account, request)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS clock (id INTEGER PRIMARY KEY, seen TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS session_account ON session (account);
        COMMIT;
        """;

    /// <summary>How long the server of a game that was killed a moment ago may take to end.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private readonly string m_path;
    private readonly IDisposable? m_lock;
    private readonly SqliteConnection m_db;
    private SqliteTransaction? m_transaction;

    static Store() => SQLitePCL.Batteries_V2.Init();

    /// <param name="isServer">No other server can use the file meanwhile. Whoever only looks into it may come beside a server</param>
    public Store(string path, bool isServer = true)
    {
        m_path = path;
        m_lock = isServer ? Take(Path.ChangeExtension(path, ".lock")) : null;
        m_db = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            // A power failure can leave an empty file, which would count as a new one.
            if (new FileInfo(path) is { Exists: true, Length: 0 } && CaptainFiles.CopiesOf(path).Any())
                throw new StateException(StateException.Damaged);
            m_db.Open();
            // A later version whose files this one would misread or shorten sets a number there.
            if (Ask("PRAGMA user_version") is not 0L)
                throw new StateException(StateException.Newer);
            Run(Modes);
            Run(Tables);
            if (Ask("PRAGMA quick_check(1)") is not "ok")
                throw new StateException(StateException.Damaged);
            Ask(LatestCaptains); // fails if another program's file has tables of the same names
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Locked during each transaction.</summary>
    public Lock Gate { get; } = new();

    /// <summary>Opens a file to look into it; null if it is missing or damaged, or a copy that cannot be opened for any other reason.</summary>
    public static Store? Look(string? path, bool isCopy = true)
    {
        try
        {
            return File.Exists(path) ? new Store(path, isServer: false) : null;
        }
        catch (Exception e) when (isCopy || StateException.ReasonOf(e) == StateException.Damaged)
        {
            Log.Warning($"{path} cannot be opened: {e.Message}");
            return null;
        }
    }

    public void Dispose()
    {
        lock (Gate)
            m_db.Dispose();
        m_lock?.Dispose();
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
            catch (SqliteException e) when (e.SqliteExtendedErrorCode == HasMoved)
            {
                transaction.Rollback();
            }
            finally
            {
                m_transaction = null;
            }
            ReturnToPlace();
            return Work(work);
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
