using System.Text;
using OVMod.Server;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the start of the game with an account that has progressed and a damaged file in the data folder.</summary>
public sealed class DamagedFileTests : IDisposable
{
    private readonly HeadlessGame m_game = new("new");

    public DamagedFileTests()
    {
        m_game.StartAtHome();
        m_game.Play("wait Terms", "server seed?key=middle", "play ways/veteran.txt"); // any other captain would be a newcomer
        m_game.QuitAtHome();
    }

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
    /// Loses the files of the data folder one by one, and some together, as a disk, a synchronised folder or the player would. The
    /// loss is noticed some days later. After some losses the player only looks at the question at first.
    /// </summary>
    [Fact]
    public void Whichever_files_are_lost_the_game_offers_to_put_them_back_and_finds_the_captain()
    {
        string[] files = ["server.db", "guid_config.txt", "settings.json"];
        string[] copies = ["server.copy.db", "guid_config.copy.txt", "settings.copy.json"];
        var foreign = new Dictionary<string, byte[]>
        {
            [".db"] = OtherCaptain(),
            [".txt"] = Encoding.UTF8.GetBytes(Guid.NewGuid() + "\n"),
            [".json"] = """{ "OPS_SIGNED_IN": 1, "OPS_PELMAR_CHECKED_TERMS": 1 }"""u8.ToArray(),
        };
        var harms = new Dictionary<string, Func<string, byte[]?>>
        {
            ["missing"] = static _ => null,
            ["empty"] = static _ => [],
            ["garbage"] = static _ => [.. Enumerable.Range(0, 9000).Select(static at => (byte)(at * at >> 3))],
            ["foreign"] = name => foreign[Path.GetExtension(name)],
        };
        (string Harm, string[] Files)[] cases =
        [
            .. files.Select(file => (string[])[file]).Append(copies).SelectMany(lost => harms.Keys.Select(harm => (harm, lost))),
            .. files.Select(file => ("missing", files.Except([file]).ToArray())), ("foreign", ["server.db", "guid_config.txt"]),
            ("missing", ["server.db", "guid_config.copy.txt"]), ("missing", ["guid_config.txt", "server.copy.db"]), ("missing", files),
        ];
        var captain = File.ReadAllText(PathOf("guid_config.txt"));

        foreach (var (harm, lost) in cases)
        {
            var name = $"{string.Join(", ", lost)} {harm}";
            foreach (var file in lost)
            {
                File.Delete(PathOf(file));
                if (harms[harm](file) is { } content)
                    File.WriteAllBytes(PathOf(file), content);
            }
            foreach (var copy in copies.Where(copy => File.Exists(PathOf(copy))))
                File.SetLastWriteTimeUtc(PathOf(copy), DateTime.UtcNow.AddDays(-3));

            var (isAsked, isFound) = (false, false);
            for (var start = harm == "missing" ? 0 : 1; start < 2 && !isFound; start++)
            {
                m_game.StartAtHome();
                isFound = HeadlessGame.Until(() =>
                {
                    isAsked |= IsSeen("OptionalMessageBox");
                    foreach (var button in isAsked && start == 0 ? [] : (string[])["Yes", "Guest", "Go"])
                        if (IsSeen(button))
                            m_game.Play("run 0.5", $"maybe {button}", "run 0.5");
                    return Scene.Scene.CurInstance is Scene.Prepare;
                }, isAsked || start > 0 ? 60 : 20);
                m_game.QuitAtHome();
            }
            Assert.True(isFound, $"{name}: the captain is not found");
            Assert.True(isAsked == (files.Intersect(lost).Any() && (lost, harm) is not (["settings.json"], "foreign")), $"{name}: {(isAsked ? "a" : "no")} question");
            Assert.True(captain == File.ReadAllText(PathOf("guid_config.txt")), name);
            Assert.All(copies, copy => Assert.True(File.Exists(PathOf(copy)), $"{name}: no {copy}"));
        }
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

    private string PathOf(string file) => Path.Combine(m_game.DataPath, file);

    private void Cut(string file)
    {
        using var stream = File.OpenWrite(PathOf(file));
        stream.SetLength(stream.Length / 2);
    }
}
