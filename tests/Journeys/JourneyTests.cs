namespace OVMod.Tests.Journeys;

/// <summary>
/// Plays every journey of this folder as a new player, without a window. The program plays the same files with --drive.
/// A first line "# OVMOD_SEED=middle" asks for that account.
/// </summary>
public sealed class JourneyTests
{
    public static TheoryData<string> Files => [.. Directory.GetFiles(HeadlessGame.Journeys, "*.txt").Select(file => Path.GetFileNameWithoutExtension(file)!).Order()];

    [Theory]
    [MemberData(nameof(Files))]
    public void The_journey_can_be_played(string journey)
    {
        const string Seed = "# OVMOD_SEED=";
        var lines = File.ReadAllLines(Path.Combine(HeadlessGame.Journeys, journey + ".txt"));
        using var game = new HeadlessGame(lines[0].StartsWith(Seed, StringComparison.Ordinal) ? lines[0][Seed.Length..] : "new");
        game.Start();
        game.Play(lines);
    }
}
