using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Tools.Driving;

namespace OVMod.Window.Commands;

/// <summary>
/// Clicks and types through the X server, like a real mouse and keyboard. The game is stopped until the events have arrived,
/// so the result does not depend on how busy the machine is. A key can also have its name in X11, and others with it: ctrl+v.
/// </summary>
internal sealed class XdotoolDriver(Desktop desktop) : IInputDriver
{
    private readonly InputDriver m_eyes = new(desktop.Shoot);
    private string m_window = "";

    public bool Click(Node target, out string fault) => InputDriver.ReachRead(target, out var pixel, out fault) && Xdotool($"{MoveTo(pixel)} click 1");

    public bool DoubleClick(Node target, out string fault) =>
        InputDriver.Reach(target, out var pixel, out fault) && Xdotool($"{MoveTo(pixel)} click --repeat 2 1");

    public bool Drag(Node from, Node to, out string fault) =>
        InputDriver.Reach(from, out var pixel, out fault)
        && Xdotool($"{MoveTo(pixel)} mousedown 1") && Xdotool(MoveTo(Pointer.PixelOf(to))) && Xdotool("mouseup 1");

    public void Type(string text) => Xdotool($"type '{text.Replace("'", @"'\''")}'");

    public bool Key(string name, float seconds)
    {
        name = name switch
        {
            "Enter" => "Return",
            "Space" or [_] => name.ToLowerInvariant(),
            ['D', _] => name[1..],
            _ => name,
        };
        if (seconds <= 0)
            return Xdotool($"key {name}");
        var isDown = Xdotool($"keydown {name}");
        for (var t = 0f; t < seconds; t += 0.04f)
            DriveScript.HeadlessFrame(0.04f);
        return isDown && Xdotool($"keyup {name}");
    }

    public void Wheel(float steps) => Xdotool($"click --repeat {(int)Math.Abs(steps)} {(steps > 0 ? 4 : 5)}");

    public string TextOf(Node node) => m_eyes.TextOf(node);

    public bool IsSeen(Node node) => m_eyes.IsSeen(node);

    public bool Shoot(string file) => m_eyes.Shoot(file);

    /// <summary>Runs a shell command, then passes its events to the game. Returns false when the command fails.</summary>
    public bool Shell(string command)
    {
        if (m_window.Length == 0)
        {
            using var search = Process.Start(new ProcessStartInfo("xdotool", ["search", "--onlyvisible", "--name", "^OVMod$"]) { RedirectStandardOutput = true })!;
            m_window = search.StandardOutput.ReadLine() ?? "";
        }
        using var shell = Process.Start(new ProcessStartInfo("sh", ["-c", command]) { Environment = { ["WINDOW"] = m_window } })!;
        shell.WaitForExit();
        desktop.TakeEvents();
        DriveScript.HeadlessFrame(0.04f);
        return shell.ExitCode == 0;
    }

    private bool Xdotool(string words) => Shell("xdotool " + words);

    private static string MoveTo(Vector2 pixel) => string.Create(CultureInfo.InvariantCulture, $"mousemove --window $WINDOW {pixel.X:0} {Screen.Height - pixel.Y:0}");
}
