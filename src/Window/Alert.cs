using System.Diagnostics;
using System.Runtime.InteropServices;
using OVMod.Window.Ui;

namespace OVMod.Window;

/// <summary>Tells the player of a trouble for which the game's own window cannot open: on the console, and in a small window of the system.</summary>
internal static class Alert
{
    private const uint ErrorIcon = 0x10, ConsoleOfParent = uint.MaxValue;

    /// <summary>Whether somebody sits before the screen. A driven game only writes to the console.</summary>
    public static bool IsShown { get; set; }

    /// <summary>Lets the program write to the console from which it was started. On Windows a program with a window has none by itself.</summary>
    public static void FindConsole()
    {
        if (OperatingSystem.IsWindows())
            _ = AttachConsole(ConsoleOfParent);
    }

    /// <summary>Returns when the player has closed the window.</summary>
    public static void Tell(string text)
    {
        Console.Error.WriteLine(text);
        if (!IsShown)
            return;
        IsShown = false;
        try
        {
            if (OperatingSystem.IsWindows())
                _ = MessageBoxW(0, text, "OVMod", ErrorIcon);
            else if (OperatingSystem.IsMacOS())
                Process.Start("osascript", ["-e", "on run argv", "-e", "display alert \"OVMod\" message (item 1 of argv)", "-e", "end run", text]).WaitForExit();
            else
                X11Alert.Show(text);
        }
        catch (Exception e) when (e is DllNotFoundException or System.ComponentModel.Win32Exception)
        {
            // The console has the text.
        }
    }

    [DllImport("user32.dll", CharSet = CharSet.Unicode)]
    private static extern int MessageBoxW(nint owner, string text, string title, uint type);

    [DllImport("kernel32.dll")]
    private static extern int AttachConsole(uint process);
}
