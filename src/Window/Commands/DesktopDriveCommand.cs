using System.Diagnostics;
using System.Globalization;
using OVMod.Engine;
using OVMod.Tools.Driving;

namespace OVMod.Window.Commands;

/// <summary>
/// --drive with --xdotool: plays the game by a text file in its visible window.
/// The file can have these actions besides those of <see cref="DriveScript"/>:
/// <code>
/// shell COMMAND              runs a shell command between two frames; $WINDOW is the window's id
/// window STATE               plays in real time until the window is 800x600, minimised, focused or closed
/// live SECONDS               plays in real time for so many seconds of game time
/// levels NAME                takes a picture without widgets at each quality level: NAME-0.png to NAME-2.png
/// </code>
/// </summary>
internal sealed class DesktopDriveCommand : ICommand
{
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(3);

    public bool IsAskedFor(Options options) => options is { Drive: not null, Xdotool: true, Headless: false };

    public int Run(Session session)
    {
        session.StartGame();
        return PlayCommand.Play(session, desktop => Drive(desktop, session.Options));
    }

    private static bool Drive(Desktop desktop, Options options)
    {
        var hands = new XdotoolDriver(desktop);
        var script = new DriveScript(hands, () => throw new FormatException("the window cannot start anew"), Console.Out)
        {
            Folder = Path.GetDirectoryName(options.Drive) ?? ".",
            PictureFolder = options.Shots,
            Pace = desktop.MeasurePace,
        };
        if (Await(() => Loop.HasFocus && Loop.Picture > 0) && File.ReadLines(options.Drive!).All(Play))
            return true;
        new InputDriver().Dump(Console.Out);
        return false;

        bool Play(string line)
        {
            bool? isDone = line.Split(' ', 2) switch
            {
                ["shell", var command] => hands.Shell(command),
                ["window", var state] => Await(() => IsWindow(desktop, state)),
                ["live", var seconds] when GameTime.RealNow + double.Parse(seconds, CultureInfo.InvariantCulture) is var end => Await(() => GameTime.RealNow >= end),
                ["levels", var name] => ShootLevels(desktop, Path.Combine(options.Shots, name)),
                _ => null,
            };
            if (isDone != null)
                Console.WriteLine(isDone.Value ? line : $"{line}   <-- failed");
            return isDone ?? script.Play([line]);
        }

        bool Await(Func<bool> holds)
        {
            var clock = Stopwatch.StartNew();
            desktop.Run(until: () => holds() || clock.Elapsed > s_patience);
            return holds();
        }
    }

    private static bool IsWindow(Desktop desktop, string state) => state switch
    {
        "minimised" => Loop.IsPaused,
        "focused" => Loop.HasFocus && !Loop.IsPaused,
        "closed" => desktop.IsClosed,
        _ => state == $"{Screen.Width}x{Screen.Height}",
    };

    private static bool ShootLevels(Desktop desktop, string name)
    {
        var chosen = App.GetGraphicLevel();
        var areSaved = true;
        foreach (var level in Enum.GetValues<App.GraphicLevel>())
        {
            App.SetGraphicLevel((int)level);
            areSaved &= desktop.Shoot($"{name}-{(int)level}.png", withWidgets: false);
        }
        App.SetGraphicLevel(chosen);
        return areSaved;
    }
}
