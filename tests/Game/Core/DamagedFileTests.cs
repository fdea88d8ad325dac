namespace OVMod.Tests.Game.Core;

/// <summary>Tests the start of the game with an account that has progressed and a damaged file in the data folder.</summary>
public sealed class DamagedFileTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public DamagedFileTests()
    {
        m_game.StartAtHome();
        m_game.Play("play ways/veteran.txt");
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

    [Theory]
    [InlineData("guid_config.txt", false, "guid_config.txt in the data folder is missing or damaged")]
    [InlineData("guid_config.txt", true, "guid_config.txt in the data folder is missing or damaged")]
    [InlineData("server.db", false, "server.db in the data folder is damaged")]
    [InlineData("server.db", true, "does not know your captain")]
    public void A_lost_captain_is_told_of_and_comes_back_with_a_copy_of_the_file(string file, bool isMissing, string sentence)
    {
        var (copy, captain) = (File.ReadAllBytes(PathOf(file)), File.ReadAllText(PathOf("guid_config.txt")));
        if (isMissing)
            File.Delete(PathOf(file));
        else
            Cut(file);

        m_game.StartAtHome();
        if (file == "server.db" && isMissing)
            m_game.Play("click Go");
        m_game.Play($"expect OptionalMessageBox \"{sentence}\"");
        m_game.QuitAtHome();
        File.WriteAllBytes(PathOf(file), copy);

        m_game.StartAtHome();
        m_game.Play("click Go", "wait LOBBY_DIALOG 60", "run 3", "gone CHECK_IN_REWARD_LIST_DIALOG 0");
        Assert.Equal(captain, File.ReadAllText(PathOf("guid_config.txt")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_damaged_account_costs_a_day_at_most(bool isEmpty)
    {
        m_game.StartAtHome();
        m_game.Play("click Go", "wait LOBBY_DIALOG 60");
        m_game.QuitAtHome();
        if (isEmpty)
            File.WriteAllBytes(PathOf("server.db"), []);
        else
            Cut("server.db");

        m_game.StartAtHome();
        m_game.Play("expect OptionalMessageBox \"can be put back\"", "click Yes", "wait Go 60", "click Go", "wait LOBBY_DIALOG 60", "expect Top/Gems \"960\"");
        Assert.True(File.Exists(PathOf("server.damaged.db")));
    }

    [Fact]
    public void An_identity_in_the_folder_above_is_taken_over()
    {
        var old = Path.Combine(m_game.DataPath, "..", "guid_config.txt");
        File.Move(PathOf("guid_config.txt"), old);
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
