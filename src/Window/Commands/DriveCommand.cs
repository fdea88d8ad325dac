using OVMod.Engine;
using OVMod.Tools.Driving;

namespace OVMod.Window.Commands;

/// <summary>--drive: plays the game by a text file, without a window or with a hidden one for pictures.</summary>
internal sealed class DriveCommand : ICommand
{
    public bool IsAskedFor(Options options) => options.Drive != null || options.Headless;

    public int Run(Session session)
    {
        // The compilation that makes first frames slow only matters to a file that watches for slow frames.
        if (session.Options.DriveLines.Any(static line => line.StartsWith("watch ", StringComparison.Ordinal)))
            WarmUp.Begin();
        session.StartGame();
        return Drive(session);
    }

    /// <summary>Plays the file in the started game, and returns the program's exit code.</summary>
    public static int Drive(Session session)
    {
        var options = session.Options;
        using var desktop = options.Headless ? null : session.OpenWindow(hidden: true);
        var hands = new InputDriver(desktop != null ? desktop.Shoot : null);
        var script = new DriveScript(hands, session.RestartGame, Console.Out)
        {
            Folder = Path.GetDirectoryName(options.Drive) ?? ".",
            PictureFolder = options.Shots,
            Pace = desktop != null ? desktop.MeasurePace : null,
            Server = order => session.Home?.Control(order) == true,
            Later = seconds => UCTime.SetOffsetTime((UCTime.AfterSeconds(seconds) - SystemClock.UtcNow).TotalSeconds),
        };
        var passed = options.Drive == null || script.Play(File.ReadLines(options.Drive));
        if (options.Dump || !passed)
            hands.Dump(Console.Out);
        Loop.TellQuitting();
        return passed ? 0 : 1;
    }
}
