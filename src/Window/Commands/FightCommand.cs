/*
 * Starts the game, opens the arena and prints either a balance report or one told fight. The exit
 * code is 1 only if the arena cannot be opened; who wins does not matter.
 */
using OVMod.Tools.Arena;

namespace OVMod.Window.Commands;

/// <summary>--arena --headless: runs a fight in the test arena, or many duels with --fights, and prints the results.</summary>
internal sealed class FightCommand : ICommand
{
    public bool IsAskedFor(Options options) => options is { Headless: true, Drive: null, Scene: "Arena" };

    public int Run(Session session)
    {
        session.StartGame();
        if (ArenaFights.Open() is not { } field)
        {
            Console.Error.WriteLine("The arena could not be opened; the log says why");
            return 1;
        }
        var seed = session.Options.Seed ?? 1;
        if (session.Options.Fights is { } fights)
        {
            Console.WriteLine(ArenaFights.Balance(field, fights, seed));
            return 0;
        }
        // The same seed draws the two sides and runs their fight; without one on the command line
        // it is 1.
        var (friends, foes) = ArenaFights.Draw(seed);
        Console.WriteLine($"{string.Join(", ", friends.Select(pick => pick.Name))}  against  {string.Join(", ", foes.Select(pick => pick.Name))}");
        Console.WriteLine(ArenaFights.Tell(ArenaFights.Fight(field, seed, friends, foes)));
        return 0;
    }
}
