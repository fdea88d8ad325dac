/*
 * Turns the command line into orders for PlayingCaptain, gives it a bridge to restart the game and
 * control the home server, and returns 0 if it passed, otherwise 1.
 */
using OVMod.Engine;
using OVMod.Tools.Captain;

namespace OVMod.Window.Commands;

/// <summary>--captain: lets the playing captain play a new account without a window, and prints the results.</summary>
internal sealed class CaptainCommand : ICommand
{
    public bool IsAskedFor(Options options) => options is { Captain: not null, Stage: null };

    public int Run(Session session)
    {
        var options = session.Options;
        var orders = new CaptainOrders(options.Captain!) { Manner = options.Manner, Until = options.Until, Evenings = options.Evenings, Trials = options.Trials };
        // Only a given number replaces Fights; otherwise the orders keep their own default.
        if (options.Fights is { } fights)
            orders = orders with { Fights = fights };
        Log.ToConsole = false;
        session.StartGame();
        var passed = new PlayingCaptain(orders, new Bridge(session.RestartGame, order => session.Home?.Control(order) == true), Console.Out).Play();
        Loop.TellQuitting();
        return passed ? 0 : 1;
    }
}
