using System.Globalization;
using System.Text;
using Microsoft.Data.Sqlite;
using OVMod.Server.State;

namespace OVMod.Tests.Server;

/// <summary>
/// Loses, carries and replaces the captains' files, and then starts as the game does. Whoever is in a whole file must be found, as he was
/// last. An evening is worth a point.
/// </summary>
public sealed class LostFileTests : IDisposable
{
    private const string Okoro = "Okoro", Imani = "Imani", Stranger = "Stranger";

    private static readonly Dictionary<string, Func<byte[], byte[], byte[]?>> s_harms = new()
    {
        ["missing"] = static (_, _) => null,
        ["empty"] = static (_, _) => [],
        ["half"] = static (whole, _) => whole[..(whole.Length / 2)],
        ["garbage"] = static (whole, _) => [.. whole.Select(static (_, at) => (byte)(at * at >> 3))],
        ["foreign"] = static (_, foreign) => foreign,
        ["another program's"] = static (whole, _) => Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(whole).Replace("name TEXT", "mail TEXT")),
    };

    private readonly Computer m_home = new(), m_laptop = new();

    public void Dispose()
    {
        Directory.Delete(m_home.Folder, recursive: true);
        Directory.Delete(m_laptop.Folder, recursive: true);
    }

    [Fact]
    public void Both_captains_are_found_while_the_file_or_its_copy_is_whole_whatever_became_of_their_keys()
    {
        m_laptop.Play(Stranger);
        m_home.Play(Okoro);
        m_home.Play(Imani);
        var (whole, foreign, keys) = (File.ReadAllBytes(m_home.Database), File.ReadAllBytes(m_laptop.Database), m_home.Keys);
        foreach (var (harm, change) in s_harms)
            foreach (var isCopyHarmed in (bool[])[false, true])
                foreach (var left in (string[][])[[.. keys], [keys[0]], [keys[1]], [], [Guid.NewGuid().ToString()]])
                {
                    Directory.Delete(m_home.Folder, recursive: true);
                    var copy = Path.Combine(Directory.CreateDirectory(Path.Combine(m_home.Folder, "copies", "2026-12-24")).FullName, "server.db");
                    foreach (var (file, isHarmed) in new[] { (m_home.Database, !isCopyHarmed), (copy, isCopyHarmed) })
                        if ((isHarmed ? change(whole, foreign) : whole) is { } content)
                            File.WriteAllBytes(file, content);
                    (m_home.Keys, m_home.User) = ([.. left], left.FirstOrDefault());
                    foreach (var wanted in (string[])[Imani, Okoro, Imani])
                        Assert.Equal((harm, isCopyHarmed, left.Length, wanted, 1), (harm, isCopyHarmed, left.Length, wanted, m_home.Find(wanted)));
                    m_home.Questions = 0;
                    m_home.Find(Imani);
                    Assert.Equal(0, m_home.Questions);
                }
    }

    /// <summary>
    /// H and L are evenings at home and on the laptop, with the file of the evening before. For h and l it was forgotten. The question is the
    /// one of the last evening.
    /// </summary>
    [Theory]
    [InlineData("HL", 2, 1)] // the captain's key is not on the laptop
    [InlineData("HLH", 3, 0)]
    [InlineData("HHLLHLLH", 8, 0)]
    [InlineData("HLhL", 3, 1)]
    [InlineData("HLhlH", 4, 1)]
    public void A_file_that_comes_home_is_the_later_one_and_only_who_has_played_on_both_sides_is_asked(string evenings, int points, int questions)
    {
        Computer? last = null;
        foreach (var evening in evenings)
        {
            var here = char.ToUpperInvariant(evening) == 'H' ? m_home : m_laptop;
            if (char.IsUpper(evening) && last is not null && last != here)
                File.Copy(last.Database, here.Database, overwrite: true);
            here.Questions = 0;
            here.Play(Okoro);
            last = here;
        }
        Assert.Equal((points, questions), (last!.Find(Okoro), last.Questions));
    }

    /// <summary>Somebody has tried the game on the laptop before he brings his captains, who were played earlier.</summary>
    [Fact]
    public void Whoever_was_played_last_is_offered_first_and_who_is_not_chosen_is_kept()
    {
        m_home.Play(Okoro);
        m_home.Play(Imani);
        m_laptop.Play(Stranger);
        File.Copy(m_home.Database, m_laptop.Database, overwrite: true);
        Assert.Equal(1, m_laptop.Find(Okoro));
        Assert.Equal([Stranger, Imani, Okoro], m_laptop.Offered);
        Assert.Equal(1, m_laptop.Find(Imani));
        File.Copy(Path.Combine(m_laptop.Folder, "server.old.db"), m_laptop.Database, overwrite: true);
        Assert.Equal(1, m_laptop.Find(Stranger));
    }

    /// <summary>For whoever was there already, the old file is as good as the copy.</summary>
    [Fact]
    public void An_old_file_from_before_the_second_captain_does_not_hide_him()
    {
        m_home.Play(Okoro);
        var old = File.ReadAllBytes(m_home.Database);
        m_home.Play(Imani);
        File.WriteAllBytes(m_home.Database, old);
        m_home.User = m_home.Keys[0];
        Assert.Equal((1, 1), (m_home.Find(Okoro), m_home.Find(Imani)));
        Assert.Equal([Imani, Okoro], m_home.Offered);
    }

    /// <summary>The system's clock was years ahead for three days, and a power failure has emptied a copy.</summary>
    [Fact]
    public void Copies_with_a_later_date_do_not_hide_the_last_evening_and_an_empty_one_asks_nothing()
    {
        for (var day = 1; day < 4; day++)
        {
            m_home.Play(Okoro);
            var today = CaptainFiles.CopiesOf(m_home.Database).Last();
            Directory.Move(Path.GetDirectoryName(today)!, Path.Combine(m_home.Folder, "copies", $"2030-01-0{day}"));
        }
        File.WriteAllBytes(CaptainFiles.CopiesOf(m_home.Database).First(), []);
        m_home.Play(Okoro);
        Assert.Equal(0, m_home.Questions);
        File.Delete(m_home.Database);
        Assert.Equal(4, m_home.Find(Okoro));
    }

    /// <summary>A link that leads nowhere stands for a file on a bad sector, of another user or only in the cloud.</summary>
    [Fact]
    public void A_copy_that_cannot_be_opened_counts_as_none_and_the_captains_own_file_tells_the_reason()
    {
        if (OperatingSystem.IsWindows())
            return;
        m_home.Play(Okoro);
        File.CreateSymbolicLink(Path.Combine(Directory.CreateDirectory(Path.Combine(m_home.Folder, "copies", "2026-12-20")).FullName, "server.db"), "/nowhere/server.db");
        Assert.Equal((1, 0), (m_home.Find(Okoro), m_home.Questions));
        File.Delete(m_home.Database);
        File.CreateSymbolicLink(m_home.Database, "/nowhere/server.db");
        Assert.Equal(StateException.NotWritable, StateException.ReasonOf(Assert.ThrowsAny<Exception>(() => new CaptainFinder(m_home.Database).Compare())));
    }

    [Fact]
    public void A_file_from_a_newer_game_is_named_as_such_and_stays_as_it_is()
    {
        m_home.Play(Okoro);
        using (var store = new Store(m_home.Database))
            store.Run("PRAGMA user_version = 1");
        var before = File.ReadAllBytes(m_home.Database);
        Assert.Equal(StateException.Newer, Assert.Throws<StateException>(() => m_home.Find(Okoro)).TextId);
        Assert.Equal(before, File.ReadAllBytes(m_home.Database));
    }

    /// <summary>On Windows the system does not let go of an open file.</summary>
    [Theory]
    [InlineData("deleted", 0)]
    [InlineData("old", 0)]
    [InlineData("laptop's", 1)]
    public void A_file_that_is_deleted_or_replaced_in_play_costs_nothing(string harm, int questions)
    {
        if (OperatingSystem.IsWindows())
            return;
        m_home.Play(Okoro);
        var old = File.ReadAllBytes(m_home.Database);
        File.WriteAllBytes(m_laptop.Database, old);
        m_laptop.Play(Okoro);
        m_laptop.Play(Okoro);
        m_home.Play(Okoro, () =>
        {
            File.Delete(m_home.Database);
            if (harm != "deleted")
                File.WriteAllBytes(m_home.Database, harm == "old" ? old : File.ReadAllBytes(m_laptop.Database));
        });
        m_home.Questions = 0;
        Assert.Equal((2, questions), (m_home.Find(Okoro), m_home.Questions));
        Assert.Equal(questions, Directory.GetFiles(m_home.Folder, "*.db").Count(file => Computer.Points(file, Okoro) == 3)); // the evenings on the laptop
    }

    /// <summary>A server that somebody starts alone asks nothing. In the middle of the days its file is replaced by an old one.</summary>
    [Fact]
    public void The_copies_of_three_days_are_kept_and_each_that_holds_more_than_the_file()
    {
        m_home.Play(Okoro);
        var old = File.ReadAllBytes(m_home.Database);
        m_home.Play(Okoro);
        List<int> counts = [];
        for (var day = 1; day < 9; day++)
        {
            var copy = CaptainFiles.CopiesOf(m_home.Database).First();
            Directory.Move(Path.GetDirectoryName(copy)!, Path.Combine(m_home.Folder, "copies", $"2026-01-0{day}"));
            if (day == 5)
                File.WriteAllBytes(m_home.Database, old);
            using (var store = new Store(m_home.Database))
                store.KeepCopy();
            counts.Add(CaptainFiles.CopiesOf(m_home.Database).Count());
        }
        Assert.Equal([2, 3, 3, 3, 4, 5, 6, 6], counts);
        Assert.Equal(2, CaptainFiles.CopiesOf(m_home.Database).Max(static copy => Computer.Points(copy, Okoro)));
    }

    [Fact]
    public async Task Folders_that_the_game_has_not_named_are_the_players_own()
    {
        string[] own = ["2026-11-01 before the war", "2026-11-01-02", "2026-13-45", "20261101", "before the war"], old = ["2026-11-01", "2026-11-01-2", "2026-11-02"];
        m_home.Play(Okoro);
        foreach (var name in own.Concat(old))
            File.Copy(m_home.Database, Path.Combine(Directory.CreateDirectory(Path.Combine(m_home.Folder, "copies", name)).FullName, "server.db"));
        m_home.Play(Okoro);
        var left = Directory.GetDirectories(Path.Combine(m_home.Folder, "copies")).Select(Path.GetFileName).ToList();
        Assert.Equal(own, left.Where(own.Contains).Order(StringComparer.Ordinal));
        Assert.Equal(["2026-11-01-2", "2026-11-02"], left.Where(old.Contains).Order(StringComparer.Ordinal));

        // The game first looks for its copies before it has set its own culture. In this one it is the year 1448.
        Assert.Equal(3, await Task.Run(() =>
        {
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("ar-SA");
            return CaptainFiles.CopiesOf(m_home.Database).Count();
        }));
    }

    [Fact]
    public void A_killed_server_leaves_a_whole_file_and_nothing_beside_it_that_would_be_mixed_into_an_older_one()
    {
        m_home.Play(Okoro, () =>
        {
            File.Copy(m_home.Database, m_laptop.Database);
            Assert.Empty(Directory.GetFiles(m_home.Folder, "server.db-*"));
        });
        Assert.Equal(0, Computer.Points(m_laptop.Database, Okoro));
    }

    /// <summary>On a full disk, half a copy would take the last room, and the server would not start any more. Here a folder is in the copy's place.</summary>
    [Fact]
    public void A_copy_that_fails_leaves_nothing_behind()
    {
        m_home.Play(Okoro);
        var copy = CaptainFiles.CopiesOf(m_home.Database).Single();
        File.Delete(copy);
        Directory.CreateDirectory(copy);
        m_home.Play(Okoro);
        Assert.Equal(["server.db", "server.lock"], Directory.GetFiles(m_home.Folder, "*", SearchOption.AllDirectories).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void A_full_disk_is_the_reason_whatever_finds_no_room_on_it()
    {
        if (File.Exists("/dev/full")) // only Linux has it
            Assert.Equal(StateException.NotWritable, StateException.ReasonOf(Assert.ThrowsAny<IOException>(static () => File.WriteAllText("/dev/full", "a temporary file"))));
    }

    /// <summary>A data folder, and a player who always chooses the captain whom he wants, in his latest state.</summary>
    private sealed class Computer
    {
        private static int s_minutes;

        public string Folder { get; } = Directory.CreateTempSubdirectory("ovmod-lost-").FullName;

        public string Database => Path.Combine(Folder, "server.db");

        public List<string> Keys { get; set; } = [];

        /// <summary>The key of whoever is signed in.</summary>
        public string? User { get; set; }

        public int Questions { get; set; }

        public List<string> Offered { get; private set; } = [];

        public static long? Points(string file, string captain)
        {
            using var db = new SqliteConnection($"Data Source={file};Pooling=False");
            db.Open();
            using var command = new SqliteCommand($"SELECT options FROM account WHERE name = '{captain}'", db);
            return (long?)command.ExecuteScalar();
        }

        /// <summary>Plays for an evening. A captain who is not there is a new one.</summary>
        public void Play(string captain, Action? during = null)
        {
            using var store = Start(captain);
            store.Run("INSERT OR IGNORE INTO account (access, name, options) VALUES ($1, $2, 0)", Store.Digest(User!), captain);
            store.KeepCopy();
            during?.Invoke();
            var given = new DateTime(2026, 12, 1).AddMinutes(++s_minutes).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
            store.Work(() => store.Run("INSERT INTO answer VALUES ($1, $2, 'ok', $2)", store.AccountOf(User!), given)
                + store.Run("UPDATE account SET options = options + 1 WHERE id = $1", store.AccountOf(User!)));
            store.KeepCopy(isLast: true);
        }

        /// <summary>Starts the game, and returns the captain's points; -1 if he is not found.</summary>
        public int Find(string captain)
        {
            using var store = Start(captain);
            return store.Ask("SELECT options FROM account WHERE id = $1 AND name = $2", store.AccountOf(User!), captain) is long points ? (int)points : -1;
        }

        private Store Start(string wanted)
        {
            Directory.CreateDirectory(Folder);
            var finder = new CaptainFinder(Database);
            while (true)
            {
                finder.Compare();
                Store? store = null;
                try
                {
                    store = finder.Doubt is null ? new Store(Database) : null;
                }
                catch (Exception e) when (StateException.ReasonOf(e) == StateException.Damaged)
                {
                    finder.Compare(isDamaged: true);
                }
                if (finder.Find(User, Keys) is { } found)
                {
                    store?.Dispose();
                    Questions++;
                    Offered = found.ConvertAll(static captain => captain.Name);
                    finder.Choose(found.Find(captain => captain.Name == wanted) ?? found.FirstOrDefault(), SignIn);
                }
                else if (User is null)
                {
                    SignIn(key => Leads(store!, key, wanted));
                    return store!;
                }
                else if (Leads(store!, User, wanted))
                    return store!;
                else
                {
                    store!.Dispose();
                    User = null; // signs out, to choose another account
                }
            }
        }

        private static bool Leads(Store store, string key, string captain) => store.Ask("SELECT name FROM account WHERE id = $1", store.AccountOf(key)) is string name && name == captain;

        private void SignIn(Predicate<string> canLead)
        {
            User = Keys.Find(canLead);
            if (User is not null)
                return;
            if (Keys.Count == 2)
                Keys.RemoveAt(0);
            Keys.Add(User = Guid.NewGuid().ToString());
            canLead(User);
        }
    }
}
