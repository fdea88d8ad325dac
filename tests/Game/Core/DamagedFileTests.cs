using System.Text;
using OVMod.Server;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the start of the game with an account that has progressed and a damaged file in the data folder.</summary>
public sealed class DamagedFileTests : IClassFixture<DamagedFileTests.Veteran>, IDisposable
{
    private readonly HeadlessGame m_game = new("new");

    public DamagedFileTests(Veteran veteran) => Copy(veteran.Folder, m_game.DataPath);

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void Damaged_bundles_are_fetched_again_and_a_doubled_setting_does_no_harm()
    {
        Cut("assets/uipack");
        File.WriteAllBytes(PathOf("assets/loading"), []);
        File.WriteAllText(PathOf("settings.json"), File.ReadAllText(PathOf("settings.json")).Replace("{", """{ "twice": 1, "twice": 2,"""));

        m_game.StartAtHome();
        m_game.Play("expect OptionalMessageBox \"MB must be loaded\"", "click Yes", "click Go", "wait LOBBY_DIALOG 60");
    }

    /// <summary>
    /// Loses files as a disk, a synchronised folder or the player would, and notices it some days later. At the first start the player
    /// only looks at the question. LostFileTests loses all combinations.
    /// </summary>
    [Theory]
    [InlineData("missing", "server.db")]
    [InlineData("missing", "settings.json")]
    [InlineData("missing", "server.db", "guid_config.txt", "settings.json")]
    [InlineData("garbage", "server.db", "guid_config.txt")]
    [InlineData("foreign", "server.db", "guid_config.txt")]
    [InlineData("old", "server.db")]
    public void Whichever_files_are_lost_the_game_offers_to_put_them_back_and_finds_the_captain(string harm, params string[] lost)
    {
        var captain = File.ReadAllText(PathOf("guid_config.txt"));
        if (harm == "old")
        {
            var old = File.ReadAllBytes(PathOf("server.db"));
            m_game.StartAtHome();
            m_game.Play("wait Go 60");
            m_game.QuitAtHome();
            File.Move(PathOf("server.db"), PathOf("server.copy.db"), overwrite: true);
            File.WriteAllBytes(PathOf("server.db"), old);
        }
        foreach (var file in harm == "old" ? [] : lost)
        {
            File.Delete(PathOf(file));
            if (harm == "garbage")
                File.WriteAllBytes(PathOf(file), [.. Enumerable.Range(0, 9000).Select(static at => (byte)(at * at >> 3))]);
            else if (harm == "foreign")
                File.WriteAllBytes(PathOf(file), file == "server.db" ? OtherCaptain() : Encoding.UTF8.GetBytes(Guid.NewGuid() + "\n"));
        }
        foreach (var copy in Directory.GetFiles(m_game.DataPath, "*.copy.*"))
            File.SetLastWriteTimeUtc(copy, DateTime.UtcNow.AddDays(-3));

        m_game.StartAtHome();
        m_game.Play("wait OptionalMessageBox 60", "expect OptionalMessageBox \"in the data folder\"");
        m_game.QuitAtHome();
        m_game.StartAtHome();
        Assert.True(HeadlessGame.Until(() =>
        {
            foreach (var button in (string[])["Yes", "Guest", "Go"])
                if (IsSeen(button))
                    m_game.Play("run 0.5", $"maybe {button}", "run 0.5");
            return Scene.Scene.CurInstance is Scene.Prepare;
        }));
        Assert.Equal(captain, File.ReadAllText(PathOf("guid_config.txt")));
    }

    /// <summary>Somebody takes only the server's file to another computer, or has lost all keys. Another player's key may lie there.</summary>
    [Theory]
    [InlineData("server.db", false)]
    [InlineData("server.db", true)]
    [InlineData("server.copy.db", false)]
    public void A_captain_whose_keys_are_gone_gets_a_new_one(string kept, bool hasOtherKey)
    {
        foreach (var file in Directory.GetFiles(m_game.DataPath).Where(file => Path.GetFileName(file) != kept))
            File.Delete(file);
        if (hasOtherKey)
            File.WriteAllText(PathOf("guid_config.txt"), Guid.NewGuid() + "\n");

        m_game.StartAtHome();
        if (kept != "server.db")
            m_game.Play("wait OptionalMessageBox 60", "expect OptionalMessageBox \"server.db is missing\"", "click Yes", "gone OptionalMessageBox");
        m_game.Play("wait OptionalMessageBox 60", "expect OptionalMessageBox \"holds captain Captain\"", "click Yes");
        Assert.True(HeadlessGame.Until(() =>
        {
            foreach (var button in (string[])["Accept1", "Accept2", "Yes", "Skip", "Guest", "Go"])
                if (IsSeen(button))
                    m_game.Play("run 0.5", $"maybe {button}", "run 0.5");
            return Scene.Scene.CurInstance is Scene.Prepare;
        }));
        Assert.StartsWith("Captain", PlayerManager.LocalPlayer!.Name, StringComparison.Ordinal); // a newcomer would have had to choose a name
    }

    [Fact]
    public void Who_wants_to_begin_anew_can_and_is_not_asked_again()
    {
        Cut("server.db");
        File.Delete(PathOf("settings.json"));
        m_game.StartAtHome();
        m_game.Play("wait OptionalMessageBox 30", "click No", "run 1", "expect OptionalMessageBox \"without your captain\"", "click No");
        m_game.Play([.. HeadlessGame.ToLobby.TakeWhile(static line => !line.StartsWith("wait Tunnel", StringComparison.Ordinal)).Where(static line => line != "click Yes")]);
        Assert.True(HeadlessGame.Until(static () => Scene.Scene.CurInstance is not Scene.Entry));
        m_game.QuitAtHome();
        m_game.StartAtHome();
        m_game.Play("wait Go 60", "click Go");
        Assert.True(HeadlessGame.Until(static () => Scene.Scene.CurInstance is not Scene.Entry));
        Assert.Equal("Okoro", PlayerManager.LocalPlayer!.Name);
    }

    private static bool IsSeen(string name) => new DriveScript(new InputDriver(), static () => { }, TextWriter.Null).Seen(name) is not null;

    /// <summary>The database of a server that has never known this device's captain.</summary>
    private byte[] OtherCaptain()
    {
        var file = Path.Combine(m_game.DataPath, "../other.db");
        using (var server = LocalServer.Start("--state", file, "--seed", "middle"))
            ServerFixture.Login(server.Address, "stranger").Wait();
        return File.ReadAllBytes(file);
    }

    [Fact]
    public void An_identity_in_the_folder_above_is_taken_over()
    {
        var old = Path.Combine(m_game.DataPath, "..", "guid_config.txt");
        File.Move(PathOf("guid_config.txt"), old);
        File.Delete(PathOf("guid_config.copy.txt")); // versions that kept it there made no copies
        File.WriteAllLines(PathOf("settings.json"), File.ReadAllLines(PathOf("settings.json")).Select(line => line.Replace("IDENTITY_IN_DATA_FOLDER", "UNUSED")));

        m_game.StartAtHome();
        m_game.Play("click Go", "wait LOBBY_DIALOG 60");
        Assert.Equal(File.ReadAllText(old), File.ReadAllText(PathOf("guid_config.txt")));
    }

    private static void Copy(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var folder in Directory.GetDirectories(from, "*", SearchOption.AllDirectories))
            Directory.CreateDirectory(folder.Replace(from, to, StringComparison.Ordinal));
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
            File.Copy(file, file.Replace(from, to, StringComparison.Ordinal));
    }

    private string PathOf(string file) => Path.Combine(m_game.DataPath, file);

    private void Cut(string file)
    {
        using var stream = File.OpenWrite(PathOf(file));
        stream.SetLength(stream.Length / 2);
    }

    /// <summary>The data folder of a captain who has been in the lobby, which all tests begin with.</summary>
    public sealed class Veteran : IDisposable
    {
        private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-veteran-");

        public Veteran()
        {
            using var game = new HeadlessGame("new");
            game.StartAtHome();
            game.Play("wait Terms", "server seed?key=middle", "play ways/veteran.txt"); // any other captain would be a newcomer
            game.QuitAtHome();
            Copy(game.DataPath, Folder);
        }

        public string Folder => Path.Combine(m_folder.FullName, "data");

        public void Dispose() => m_folder.Delete(recursive: true);
    }
}
