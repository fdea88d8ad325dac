/*
 * Runs the script files of the journeys folder as theory cases, once as written and, for a chosen
 * set, with answers of the server cut. Both ways go through Start, which picks the account from
 * the script's first line and returns a started game that the caller must dispose.
 */
using OVMod.Network;

namespace OVMod.Tests.Journeys;

/// <summary>
/// Plays every journey of this folder as a new player, without a window. The program plays the same files with --drive. A
/// first line "# OVMOD_SEED=middle" chooses another account.
/// </summary>
public sealed class JourneyTests
{
    public static TheoryData<string> Files => [.. Directory.GetFiles(HeadlessGame.Journeys, "*.txt").Select(file => Path.GetFileNameWithoutExtension(file)!).Order()];

    [Theory]
    [MemberData(nameof(Files))]
    public void The_journey_can_be_played(string journey)
    {
        using var game = Start(journey, out var lines);
        game.Play(lines);
    }

    [Theory]
    [InlineData("campaign")]
    [InlineData("store")]
    [InlineData("inventory")]
    [InlineData("units")]
    [InlineData("progress")]
    [InlineData("arena")]
    [InlineData("ships")]
    [InlineData("realm-map")]
    [InlineData("siege")]
    public void With_the_first_answer_of_every_request_cut_the_journey_passes_and_the_books_agree(string journey)
    {
        using var game = Start(journey, out var lines);
        game.Control("cut-all");
        // The line "quit" is left out because the audit afterwards needs the game still running.
        game.Play([.. lines.Where(line => line != "quit"), "run 5"]);
        AccountAudit.MustAgree(HttpNetworkManager.Instance!, journey);
    }

    private static HeadlessGame Start(string journey, out string[] lines)
    {
        const string Seed = "# OVMOD_SEED=";
        lines = File.ReadAllLines(Path.Combine(HeadlessGame.Journeys, journey + ".txt"));
        // "# OVMOD_SEED=middle" gives the account "middle", a file without that line "new". The
        // seed line stays among the lines that are played.
        var game = new HeadlessGame(lines[0].StartsWith(Seed, StringComparison.Ordinal) ? lines[0][Seed.Length..] : "new");
        game.Start();
        return game;
    }
}
