using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>The copy beside the database file, which the game offers if the file is lost.</summary>
public sealed partial class Store
{
    /// <summary>SQLite's error code for a wrong query. In an empty file it means that the tables are missing.</summary>
    private const int NoSuchTable = 1;

    private const string LastTime = "SELECT seen FROM clock WHERE id = 0";

    private const string AllCaptains = "SELECT hex(access) FROM account WHERE access IS NOT NULL AND name IS NOT NULL";

    /// <summary>The captains with their keys' digests, the one who was here last first.</summary>
    private const string LatestCaptains = """
        SELECT hex(access) || name FROM account WHERE access IS NOT NULL AND name IS NOT NULL
        ORDER BY (SELECT max(expires) FROM session WHERE session.account = account.id) DESC
        """;

    /// <summary>
    /// How the file stood to its copy at the first call of <see cref="KeepCopy"/>, before the server's clock went on; null until then.
    /// </summary>
    private FileState? m_found;

    /// <summary>The captains in the copy.</summary>
    private HashSet<string> m_copied = [];

    /// <summary>A captain was new when the last copy was made. It holds almost nothing of him, so it is made anew at the end.</summary>
    private bool m_hasNewcomer;

    /// <summary>The file that <see cref="KeepCopy"/> writes.</summary>
    public static string CopyOf(string path) => CaptainFiles.CopyOf(path);

    /// <summary>
    /// Puts the copy in the place of a file, which stays beside it if there is one. The next start makes a new copy, unless this one is
    /// damaged, too: then it is not offered again.
    /// </summary>
    public static void PutBack(string path, FileState state)
    {
        SetAside(path, state);
        File.Move(CopyOf(path), path);
        File.SetAttributes(path, FileAttributes.Normal); // somebody may have protected the copy
    }

    /// <summary>Goes on without the copy. A damaged file makes way for a new one.</summary>
    public static void GoOn(string path, FileState state)
    {
        CaptainFiles.SetAside(CopyOf(path), path, state == FileState.Behind ? "later" : "old");
        if (state == FileState.Damaged)
            SetAside(path, state);
    }

    private static void SetAside(string path, FileState state)
    {
        foreach (var rest in (string[])["-journal", "-wal", "-shm"])
            File.Delete(path + rest);
        CaptainFiles.SetAside(path, path, state == FileState.Damaged ? "damaged" : "old");
    }

    /// <summary>Compares a file with its copy, as far as this device's captains are concerned.</summary>
    /// <param name="isDamaged">The server could not start with the file</param>
    /// <returns>Null if the player has nothing to decide</returns>
    public static FileComparison? FindLoss(string path, bool isDamaged)
    {
        FileComparison? found = null;
        try
        {
            var own = CaptainFiles.Keys(Path.GetDirectoryName(path)!).ConvertAll(HexDigest);
            found = CaptainFiles.Compare(path, Describe, own.Count > 0 ? own : null);
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} was not compared with its copy: {e.Message}"); // the server will say what is wrong
        }
        if (isDamaged)
            return new FileComparison(FileState.Damaged, default, found?.CopyTime);
        return found is { CopyTime: not null, State: not (FileState.Same or FileState.Ahead) } ? found : null;
    }

    /// <summary>
    /// Finds the captain to whom no key leads any more, as when somebody has brought only the server's file from another computer. Null if
    /// a key in use leads to a captain; one that was set aside belongs to somebody whom the player has left.
    /// </summary>
    public static string? FindStranded(string path)
    {
        const int KeyLength = 2 * SHA256.HashSizeInBytes;
        var folder = Path.GetDirectoryName(path)!;
        try
        {
            var captains = Read(path, LatestCaptains) ?? [];
            return captains.Exists(captain => IsLedTo(captain, CaptainFiles.Keys(folder))) ? null
                : captains.Find(captain => !IsLedTo(captain, CaptainFiles.AllKeys(folder)))?[KeyLength..];
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} was not searched for captains: {e.Message}"); // the server will say what is wrong
            return null;
        }

        static bool IsLedTo(string captain, List<string> keys) => keys.Exists(key => captain.StartsWith(HexDigest(key), StringComparison.Ordinal));
    }

    /// <summary>Lets a key lead to a captain. Only who may write the file can do that, and no server is running on it.</summary>
    public static void GiveKey(string path, string captain, string key)
    {
        try
        {
            using var store = new Store(path);
            store.Work(() => store.Run("UPDATE account SET access = NULL WHERE access = $1", Digest(key))
                + store.Run("UPDATE account SET access = $1 WHERE name = $2", Digest(key), captain));
        }
        catch (Exception e) when (e is SqliteException or StateException)
        {
            throw new IOException(e.Message, e);
        }
    }

    /// <summary>Whose a file is and how late it is; null when it is missing or damaged.</summary>
    private static CaptainFiles.Content? Describe(string path) => Read(path, AllCaptains) is { } captains
        ? new CaptainFiles.Content(captains, DateTime.SpecifyKind(ServerClock.Parse(Read(path, LastTime)?.FirstOrDefault()), DateTimeKind.Utc))
        : null;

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
    /// server. A copy that is later than the file, or holds a captain who is missing there, is set aside first. Without room for a
    /// copy, the server goes on.
    /// </summary>
    public void KeepCopy(bool isLast = false)
    {
        var copy = CopyOf(m_path);
        try
        {
            lock (Gate)
            {
                if (m_found is null)
                    (m_copied, m_found) = ([.. Describe(copy)?.Captains ?? []], CaptainFiles.Compare(m_path, Describe).State);
                var captains = AskAll(AllCaptains).OfType<string>().ToHashSet();
                var hasNewcomer = !captains.IsSubsetOf(m_copied);
                var isOld = File.GetLastWriteTimeUtc(copy).Date != DateTime.UtcNow.Date;
                if (captains.Count == 0 || !(hasNewcomer || isOld || m_found == FileState.Behind || isLast && m_hasNewcomer || !File.Exists(m_path)))
                    return;
                if (m_found == FileState.Behind || !m_copied.IsSubsetOf(captains) || Directory.Exists(copy))
                {
                    CaptainFiles.SetAside(copy, m_path, m_found == FileState.Behind ? "later" : "old");
                    (m_copied, m_found) = ([], FileState.Ahead);
                }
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
}
