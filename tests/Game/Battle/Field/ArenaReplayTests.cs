/*
 * Fights one arena battle twice from the same seed, each time after the engine has been reset and
 * started anew, and compares the recorded outcomes. Anything left to chance or carried over
 * between battles shows up as a difference.
 */
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Tools.Arena;

namespace OVMod.Tests.Game.Battle.Field;

public class ArenaReplayTests
{
    [Theory]
    [InlineData(8)]
    [InlineData(42)]
    public void The_same_seed_gives_the_same_fight_blow_for_blow(int seed)
    {
        var folder = Directory.CreateTempSubdirectory("ovmod-arena").FullName;
        var outcomes = new List<ArenaOutcome>();
        Data.TableManager.LoadAll(ContentFolder.Locate()!); // other tests have loaded their own tables
        for (var i = 0; i < 2; i++)
        {
            Loop.Reset();
            Boot.Start(new BootSettings { Content = ContentFolder.Locate()!, DataPath = folder }, "Arena");
            var field = ArenaFights.Open();
            Assert.NotNull(field);
            var (friends, foes) = ArenaFights.Draw(seed);
            outcomes.Add(ArenaFights.Fight(field, seed, friends, foes));
        }
        Loop.Reset();
        Directory.Delete(folder, recursive: true);

        Assert.Equal(outcomes[0], outcomes[1]);
        // Two fights in which nothing happens would be equal as well, so a winner and 20 to 2000
        // hits are required too.
        Assert.NotEqual(0, outcomes[0].Winner);
        Assert.InRange(outcomes[0].Hits, 20, 2000);
    }
}
