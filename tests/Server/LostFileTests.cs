using System.Globalization;
using Microsoft.Data.Sqlite;
using OVMod.Server.State;

namespace OVMod.Tests.Server;

/// <summary>
/// Loses the captain's files and their copies in every combination, and then does what the game does at its start. With one whole
/// file of each pair the captain must be found.
/// </summary>
public sealed class LostFileTests : IDisposable
{
    private const string Database = "server.db";

    private static readonly Dictionary<string, Func<byte[], byte[], byte[]?>> s_harms = new()
    {
        ["missing"] = static (_, _) => null,
        ["empty"] = static (_, _) => [],
        ["half"] = static (whole, _) => whole[..(whole.Length / 2)],
        ["garbage"] = static (whole, _) => [.. whole.Select(static (_, at) => (byte)(at * at >> 3))],
        ["foreign"] = static (_, foreign) => foreign,
    };

    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-lost-");
    private readonly string m_key = Guid.NewGuid().ToString();

    private string State => PathOf(Database);

    public void Dispose() => m_folder.Delete(recursive: true);

    [Fact]
    public void One_whole_file_of_each_pair_leads_back_to_the_captain()
    {
        var foreign = Captain(Guid.NewGuid().ToString(), "Stranger");
        var own = Captain(m_key, "Okoro");
        string[] files = [.. own.Keys];
        foreach (var (harm, change) in s_harms)
            for (var lost = 1; lost < 1 << files.Length; lost++)
            {
                foreach (var old in m_folder.GetFiles())
                    old.Delete();
                foreach (var (at, file) in files.Index())
                    if (((lost >> at & 1) == 0 ? own[file] : change(own[file], foreign[file])) is { } content)
                        File.WriteAllBytes(PathOf(file), content);

                var isWhole = (string file) => (lost >> Array.IndexOf(files, file) & 1) == 0;
                // The key's copy tells whose folder it is. If that is foreign, a foreign database looks right.
                if (harm == "foreign" && !isWhole("guid_config.copy.txt") && !(isWhole(Database) && isWhole("server.copy.db")))
                    continue;

                // Another captain's settings are as good as any, and without any the player signs in again.
                var canBeFound = (isWhole(Database) || isWhole("server.copy.db")) && (isWhole(CaptainFiles.GuestKey) || isWhole("guid_config.copy.txt"));
                var name = $"{harm}: {string.Join(", ", files.Where(file => !isWhole(file)))}";
                var (isFound, isAsked) = Start();
                Assert.True(isFound || !canBeFound, name);
                Assert.True(isAsked || isWhole(Database) && isWhole(CaptainFiles.GuestKey) || !canBeFound, $"{name}: no question");
                if (isFound)
                    Assert.Equal((true, false), Start()); // nothing is left to ask
            }
    }

    [Fact]
    public void A_copy_is_made_for_each_new_captain_and_when_the_running_server_loses_its_file()
    {
        using (var store = new Store(State))
        {
            store.KeepCopy();
            Assert.False(File.Exists(Store.CopyOf(State)));
            Add(store, m_key, "Okoro");
            store.KeepCopy();
            Add(store, "second", "Imani");
            store.KeepCopy();
            Assert.Equal(2L, InCopy("SELECT count(*) FROM account"));
            store.Run("UPDATE account SET options = 7");
        }
        Assert.Equal(7L, InCopy("SELECT min(options) FROM account"));

        using (var store = new Store(State))
        {
            store.KeepCopy();
            store.Run("UPDATE account SET options = 8");
            if (!OperatingSystem.IsWindows()) // there an open file cannot be deleted
                File.Delete(State);
        }
        Assert.Equal(OperatingSystem.IsWindows() ? 7L : 8L, InCopy("SELECT min(options) FROM account"));
    }

    [Fact]
    public void A_killed_server_leaves_a_whole_file_and_nothing_beside_it_that_would_be_mixed_into_an_older_one()
    {
        using var store = new Store(State);
        Add(store, m_key, "Okoro");
        File.Copy(State, PathOf("killed.db"));
        Assert.Equal("Okoro", Run(PathOf("killed.db"), "SELECT name FROM account"));
        Assert.Empty(m_folder.GetFiles("server.db-*"));
    }

    [Fact]
    public void A_full_disk_is_the_reason_whatever_finds_no_room_on_it()
    {
        if (File.Exists("/dev/full")) // only Linux has it
            Assert.Equal(StateException.NotWritable, StateException.ReasonOf(Assert.ThrowsAny<IOException>(static () => File.WriteAllText("/dev/full", "a temporary file"))));
    }

    /// <summary>Brings a file and its copy into each state. Then the captain goes on without the copy, or the server starts alone and nobody is asked.</summary>
    [Theory]
    [InlineData(FileState.Same, "early", "early")]
    [InlineData(FileState.Ahead, "late", "early")]
    [InlineData(FileState.Behind, "early", "late")]
    [InlineData(FileState.Strangers, "foreign", "late")]
    [InlineData(FileState.Damaged, "garbage", "late")]
    [InlineData(FileState.Missing, "", "late")]
    public void Each_state_of_a_file_and_its_copy_has_a_name_and_nothing_later_is_overwritten(FileState state, string file, string copy)
    {
        const string Early = "2026-12-01 10:00:00", Late = "2026-12-24 10:00:00";
        File.WriteAllText(PathOf(CaptainFiles.GuestKey), m_key);
        var files = new Dictionary<string, byte[]>
        {
            ["early"] = Written(m_key, Early),
            ["late"] = Written(m_key, Late),
            ["foreign"] = Written("stranger", Late),
            ["garbage"] = s_harms["garbage"](new byte[9000], [])!,
        };
        foreach (var age in (int[])[0, 1])
            foreach (var isAsked in state == FileState.Damaged ? [true] : (bool[])[true, false]) // no server starts with a damaged file
            {
                var name = $"{age} days, {(isAsked ? "asked" : "alone")}";
                for (var time = 1; time <= 2; time++) // what is set aside the second time must not replace what was the first time
                {
                    File.Delete(State);
                    if (files.TryGetValue(file, out var content))
                        File.WriteAllBytes(State, content);
                    File.WriteAllBytes(Store.CopyOf(State), files[copy]);
                    Run(Store.CopyOf(State), $"UPDATE account SET options = {time}");
                    File.SetLastWriteTimeUtc(Store.CopyOf(State), DateTime.UtcNow.AddDays(-age));

                    var found = Store.FindLoss(State, isDamaged: false);
                    Assert.Equal(state is FileState.Same or FileState.Ahead ? null : state, found?.State);
                    Assert.True(found is null || found.CopyTime == DateTime.Parse(Late, CultureInfo.InvariantCulture), name);
                    if (isAsked && found is not null)
                        Store.GoOn(State, state);
                    for (var day = 0; day < 2; day++)
                    {
                        using (var store = new Store(State))
                        {
                            if (state is FileState.Missing or FileState.Damaged)
                                store.Run("INSERT OR IGNORE INTO account (access, name) VALUES ('new', 'Newcomer')");
                            store.KeepCopy();
                            store.Run("INSERT OR REPLACE INTO clock VALUES (0, '2026-12-28 10:00:00')");
                        }
                        File.SetLastWriteTimeUtc(Store.CopyOf(State), DateTime.UtcNow.AddDays(-1));
                    }
                }
                var late = m_folder.GetFiles("*.db").Where(static old => !old.Name.Contains("damaged", StringComparison.Ordinal) && Run(old.FullName, "SELECT seen FROM clock") is Late);
                if (state is not (FileState.Same or FileState.Ahead))
                    Assert.Equal([1L, 2L], late.Select(static old => Run(old.FullName, "SELECT options FROM account")).Order());
                foreach (var old in m_folder.GetFiles("*.db"))
                    old.Delete();
            }

        byte[] Written(string key, string time)
        {
            File.Delete(State);
            using (var store = new Store(State))
            {
                Add(store, key, "Okoro");
                store.Run("INSERT INTO clock VALUES (0, $1)", time);
            }
            File.Delete(Store.CopyOf(State));
            return File.ReadAllBytes(State);
        }
    }

    private object? InCopy(string query) => Run(Store.CopyOf(State), query);

    private static object? Run(string file, string query)
    {
        using var db = new SqliteConnection($"Data Source={file};Pooling=False");
        db.Open();
        using var command = new SqliteCommand(query, db);
        return command.ExecuteScalar();
    }

    /// <summary>Starts as the game does, with a player who puts back whatever is offered.</summary>
    private (bool IsFound, bool IsAsked) Start()
    {
        for (var isAsked = false; ; isAsked = true)
        {
            var lost = CaptainFiles.FindLost(m_folder.FullName);
            var state = Store.FindLoss(State, isDamaged: false);
            Store? store = null;
            if (state is null)
                try
                {
                    store = new Store(State);
                }
                catch (Exception e) when (StateException.ReasonOf(e) == StateException.Damaged)
                {
                    state = Store.FindLoss(State, isDamaged: true);
                }
            using (store)
            {
                if (state is { CopyTime: null })
                    return (false, isAsked);
                if (state is null && lost.Count == 0)
                {
                    store!.KeepCopy();
                    var key = File.Exists(PathOf(CaptainFiles.GuestKey)) ? File.ReadLines(PathOf(CaptainFiles.GuestKey)).FirstOrDefault() : null;
                    if (store.Ask("SELECT name FROM account WHERE access = $1", Store.Digest(key ?? "")) is "Okoro")
                    {
                        CaptainFiles.Keep(m_folder.FullName);
                        return (true, isAsked);
                    }
                    lost = CaptainFiles.FindChanged(m_folder.FullName);
                    if (lost.Count == 0)
                        return (false, isAsked);
                }
            }
            lost.ForEach(static file => file.PutBack());
            if (state is not null)
                Store.PutBack(State, state.State);
        }
    }

    /// <summary>The files of a captain and their copies.</summary>
    private Dictionary<string, byte[]> Captain(string key, string name)
    {
        File.WriteAllText(PathOf(CaptainFiles.GuestKey), key + "\n");
        File.WriteAllText(PathOf(CaptainFiles.Settings), $$"""{ "name": "{{name}}" }""");
        CaptainFiles.Keep(m_folder.FullName);
        using (var store = new Store(State))
            Add(store, key, name);
        var files = m_folder.GetFiles().Where(static file => file.Extension != ".lock").ToDictionary(static file => file.Name, static file => File.ReadAllBytes(file.FullName));
        foreach (var file in m_folder.GetFiles())
            file.Delete();
        return files;
    }

    private static void Add(Store store, string key, string name) => store.Run("INSERT INTO account (access, name) VALUES ($1, $2)", Store.Digest(key), name);

    private string PathOf(string file) => Path.Combine(m_folder.FullName, file);
}
