/*
 * Starts the game on the data folder of a player who has progressed, after files in it were cut,
 * deleted, replaced or set back. The Veteran fixture plays that account once for the class, and
 * the constructor copies its folder into the game of each test, so damage stays within one test. A
 * test harms files before StartAtHome, drives the game with script steps and then looks at the
 * question shown or the captain who was found.
 */
using System.Text;
using OVMod.Server;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the start of the game with an account that has progressed and a damaged file in the data folder.</summary>
public sealed class DamagedFileTests : IClassFixture<DamagedFileTests.Veteran>, IDisposable
{
    /// <summary>
    /// Created before the constructor's body runs, so its DataPath is there when the veteran's
    /// folder is copied into it.
    /// </summary>
    private readonly HeadlessGame m_game = new("new");

    public DamagedFileTests(Veteran veteran) => Copy(veteran.Folder, m_game.DataPath);

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void Damaged_bundles_are_fetched_again_and_a_doubled_setting_does_no_harm()
    {
        Cut("assets/uipack");
        // One bundle is cut in half and the other is empty, so both a partial and a zero-length
        // file are met.
        File.WriteAllBytes(PathOf("assets/loading"), []);
        // Replace changes each brace in the file, so nested objects get the doubled key too: {
        // "a": 1 } becomes { "twice": 1, "twice": 2, "a": 1 }.
        File.WriteAllText(PathOf("settings.json"), File.ReadAllText(PathOf("settings.json")).Replace("{", """{ "twice": 1, "twice": 2,"""));

        m_game.StartAtHome();
        m_game.Play("expect OptionalMessageBox \"MB must be loaded\"", "click Yes", "click Go", "wait LOBBY_DIALOG 60");
    }

    /// <summary>
    /// Loses files as a disk, a synchronised folder or the player would. At the first start the player only looks at the question.
    /// LostFileTests loses all combinations.
    /// </summary>
    [Theory]
    [InlineData("missing", "server.db")]
    [InlineData("missing", "guid_config.txt")]
    [InlineData("missing", "guid_config.txt", "settings.json")]
    [InlineData("missing", "server.db", "guid_config.txt", "settings.json")]
    [InlineData("garbage", "server.db", "guid_config.txt")]
    [InlineData("foreign", "server.db", "guid_config.txt")]
    [InlineData("foreign", "guid_config.txt")]
    [InlineData("old", "server.db")]
    public void Whichever_files_are_lost_the_game_names_the_captain_and_finds_him(string harm, params string[] lost)
    {
        // The database is put back to its state before one more start, so it is older than the
        // other files in the folder. The file named in the test data is not read in this case.
        if (harm == "old")
        {
            var old = File.ReadAllBytes(PathOf("server.db"));
            m_game.StartAtHome();
            m_game.Play("wait Go 60");
            m_game.QuitAtHome();
            File.WriteAllBytes(PathOf("server.db"), old);
        }
        foreach (var file in harm == "old" ? [] : lost)
        {
            File.Delete(PathOf(file));
            // The formula gives the same bytes in each run, so a failure can be repeated: position
            // 10 gives 100 >> 3 = 12, and position 50 gives 312, cut to 56.
            if (harm == "garbage")
                File.WriteAllBytes(PathOf(file), [.. Enumerable.Range(0, 9000).Select(static at => (byte)(at * at >> 3))]);
            else if (harm == "foreign")
                File.WriteAllBytes(PathOf(file), file == "server.db" ? OtherCaptain() : Encoding.UTF8.GetBytes(Guid.NewGuid() + "\n"));
        }

        m_game.StartAtHome();
        m_game.Play("wait OptionalMessageBox 60", "expect OptionalMessageBox \"Captain78, last played\"");
        // Leaving without an answer must settle nothing: the next start has to find the captain
        // all the same.
        m_game.QuitAtHome();
        m_game.StartAtHome();
        Assert.True(HeadlessGame.Until(static () =>
        {
            // Until calls this again and again, so the buttons are pressed whenever they appear,
            // in whichever order and with or without the question.
            Press("Yes", "Go");
            return Scene.Scene.CurInstance is Scene.Prepare;
        }));
        Assert.Equal("Captain78", PlayerManager.LocalPlayer!.Name);
    }

    [Fact]
    public void Lost_settings_come_back_without_a_question()
    {
        Cut("settings.json");
        m_game.StartAtHome();
        m_game.Play("wait Go 60", "gone OptionalMessageBox", "click Go", "wait LOBBY_DIALOG 60");
    }

    /// <summary>After the next start nobody is asked any more, and the first captain is still there.</summary>
    [Fact]
    public void Who_wants_to_begin_anew_can_and_loses_nobody()
    {
        Cut("server.db");
        m_game.StartAtHome();
        // Answering No leads through the steps of a newcomer, where a new name is given.
        m_game.Play("wait OptionalMessageBox 30", "click No", "wait Go 60", "click Go", "wait PLAYER_NAME_DIALOG 60", "click Name", "type Okoro", "click Submit", "wait HAND_TYPE_SELECT_DIALOG", "click Done");
        Assert.True(HeadlessGame.Until(static () => Scene.Scene.CurInstance is not Scene.Entry));
        m_game.QuitAtHome();
        m_game.StartAtHome();
        // The question returns once, now with the first captain on the No button, which shows that
        // he was not lost. Yes keeps the new one.
        m_game.Play("wait OptionalMessageBox 30", "expect No Captain78", "click Yes", "gone OptionalMessageBox");
        for (var start = 0; start < 2; start++)
        {
            m_game.Play("wait Go 60", "gone OptionalMessageBox", "click Go");
            Assert.True(HeadlessGame.Until(static () => Scene.Scene.CurInstance is not Scene.Entry));
            Assert.Equal("Okoro", PlayerManager.LocalPlayer!.Name);
            m_game.QuitAtHome();
            // The second pass shows that the answer lasts beyond one start. The start after it is
            // left for Dispose to end.
            m_game.StartAtHome();
        }
    }

    private static void Press(params string[] buttons)
    {
        var script = new DriveScript(new InputDriver(), static () => { }, TextWriter.Null);
        // Looking first avoids running time for a button that is not there, and "maybe" covers one
        // that disappears during the half second before the click.
        foreach (var button in buttons)
            if (script.Seen(button) is not null)
                script.Play(["run 0.5", $"maybe {button}", "run 0.5"]);
    }

    /// <summary>The database of a server that has never known this device's captain.</summary>
    private byte[] OtherCaptain()
    {
        // The file lies beside the data folder and not in it, so the game does not come across it.
        var file = Path.Combine(m_game.DataPath, "../other.db");
        using (var server = LocalServer.Start("--state", file, "--seed", "middle"))
            ServerFixture.Login(server.Address, "stranger").Wait();
        // Read only after the using block has stopped the server, which until then may still be
        // writing the file.
        return File.ReadAllBytes(file);
    }

    private static void Copy(string from, string to)
    {
        // Folders are made first because File.Copy does not create them. It also throws if a file
        // exists already, so the target must not yet hold any of the same names.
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
        // Keeps the first half, rounded down: 1001 bytes become 500. What is left is a valid
        // beginning with a missing end.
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
            // The copy is made after the game has quit, so its files are no longer changing, and
            // before it is disposed at the end of the constructor.
            Copy(game.DataPath, Folder);
        }

        public string Folder => Path.Combine(m_folder.FullName, "data");

        public void Dispose() => m_folder.Delete(recursive: true);
    }
}
