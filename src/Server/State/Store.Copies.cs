using Microsoft.Data.Sqlite;
using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>The captains in the file, and its copies.</summary>
public sealed partial class Store
{
    private const int KeptCopies = 3;

    /// <summary>SQLite's error code when the open file is no longer in its place.</summary>
    private const int HasMoved = 1032;

    /// <summary>Whoever has ever sent a request and has a name, the one who was here last first.</summary>
    private const string LatestCaptains = """
        SELECT id FROM account JOIN answer ON answer.account = id WHERE name IS NOT NULL GROUP BY id ORDER BY max(given) DESC
        """;

    /// <summary>When the last copy was made, and how many captains it holds.</summary>
    private (DateTime Day, long Captains) m_copied;

    /// <summary>The account to which a key leads; null if there is none. An account keeps its first key, and may get further ones.</summary>
    public long? AccountOf(string key) =>
        (long?)Ask("SELECT id FROM account WHERE access = $1 UNION SELECT account FROM further_access WHERE digest = $1", Digest(key));

    /// <summary>Lets a key lead to an account. Returns false if it leads to another one.</summary>
    public bool Lead(string key, long account)
    {
        if (AccountOf(key) is null)
            Work(() => Run("INSERT INTO further_access VALUES ($1, $2)", Digest(key), account));
        return AccountOf(key) == account;
    }

    /// <summary>The captain to whom a key leads; if it leads to none, all captains.</summary>
    public List<SavedCaptain> FindCaptains(string? key)
    {
        var all = AskAll(LatestCaptains).ConvertAll(id => new SavedCaptain(m_path, (long)id!, (string)Ask("SELECT name FROM account WHERE id = $1", id)!,
            ServerClock.Parse((string?)Ask("SELECT max(given) FROM answer WHERE account = $1", id))));
        return all.Find(captain => key is not null && captain.Id == AccountOf(key)) is { } own ? [own] : all;
    }

    /// <summary>
    /// Whether this file has everything that is in another one. Each copy has a mark of its own, which the file gets, too. So whatever
    /// comes from the file later knows the copy's mark, on whichever computer it is.
    /// </summary>
    public bool Covers(Store other) =>
        other.FindCaptains(null) is [] || Ask("SELECT 1 FROM copy WHERE mark = $1", other.Ask("SELECT mark FROM copy ORDER BY number DESC")) is not null;

    /// <summary>Whether another file has everything that is in this one.</summary>
    public bool IsCoveredBy(string path)
    {
        using var other = Look(path);
        return other?.Covers(this) == true;
    }

    private bool Covers(string path)
    {
        using var other = Look(path);
        return other is not null && Covers(other);
    }

    /// <summary>
    /// Copies the file at the start and at the end, once a day, and for each new captain. Nothing is replaced or deleted that holds more than the file.
    /// Without room for a copy, the server goes on.
    /// </summary>
    public void KeepCopy(bool isLast = false)
    {
        try
        {
            lock (Gate)
            {
                var now = (DateTime.Today, Captains: (long)Ask("SELECT count(*) FROM account WHERE access IS NOT NULL AND name IS NOT NULL")!);
                if (now.Captains == 0 || now == m_copied && !isLast)
                    return;
                m_copied = now;
                Work(() => Run("INSERT INTO copy (mark) VALUES (random())"));
                var latest = CaptainFiles.NewCopyOf(m_path, Covers);
                WriteTo(latest);
                // Others can have later dates, if the system's clock was set back.
                foreach (var old in CaptainFiles.CopiesOf(m_path).Where(copy => copy != latest).Skip(KeptCopies - 1).Where(Covers))
                    Directory.Delete(Path.GetDirectoryName(old)!, recursive: true);
            }
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No copy of {m_path}: {e.Message}");
        }
    }

    /// <summary>
    /// Brings the file back to its place, from where somebody has moved or deleted it. If another one has come there and holds more, that
    /// becomes a copy, which the next start offers.
    /// </summary>
    private void ReturnToPlace()
    {
        if (File.Exists(m_path) && !Covers(m_path))
            File.Move(m_path, CaptainFiles.NewCopyOf(m_path, Covers), overwrite: true);
        WriteTo(m_path);
        m_db.Close();
        m_db.Open();
    }

    private void WriteTo(string path) => WholeFile.Write(path, beside =>
    {
        File.Delete(beside);
        Run("VACUUM INTO $1", beside);
        using var written = File.OpenHandle(beside, access: FileAccess.ReadWrite);
        RandomAccess.FlushToDisk(written); // a power failure must not leave half a copy in the place of a whole one
    });
}
