using System.Diagnostics;

namespace OVMod.Window.Ui;

/// <summary>Asks whether the program that has filled the clipboard still answers. Raylib would wait for it for ever.</summary>
internal static unsafe class X11Clipboard
{
    private const int SelectionNotify = 31;

    /// <summary>The X server numbers the windows of each program in a range of its own, of at least so many bits.</summary>
    private const int BitsOfProgram = 18;

    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(.5);

    public static bool Answers(X11Window own)
    {
        var display = X11.XOpenDisplay(0);
        if (display == 0)
            return true;
        var clipboard = X11.XInternAtom(display, "CLIPBOARD", 0);
        var owner = X11.XGetSelectionOwner(display, clipboard);
        var answers = owner == 0 || owner >> BitsOfProgram == own.Id >> BitsOfProgram;
        if (!answers)
        {
            var window = X11.XCreateSimpleWindow(display, X11.XDefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0);
            _ = X11.XConvertSelection(display, clipboard, X11.XInternAtom(display, "TARGETS", 0), clipboard, window, 0);
            var message = stackalloc byte[192]; // the largest record of an event
            for (var clock = Stopwatch.StartNew(); !answers && clock.Elapsed < s_patience; Thread.Sleep(1))
                answers = X11.XPending(display) > 0 && X11.XCheckTypedEvent(display, SelectionNotify, message) != 0;
        }
        _ = X11.XCloseDisplay(display);
        return answers;
    }
}
