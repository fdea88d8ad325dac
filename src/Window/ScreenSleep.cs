/*
 * Turns a yes-or-no wish, polled from outside, into the request each system understands: an
 * execution state on Windows, an assertion on macOS, a suspended screen saver on X11. Prevent
 * hands only changes to Apply, which picks the system, and itself runs the timer that replaces
 * suspending where X11 cannot do it. The static fields have no lock, so the calls must stay on one
 * thread.
 */
using System.Runtime.InteropServices;
using OVMod.Window.Ui;

namespace OVMod.Window;

/// <summary>
/// Keeps the screen from going dark while nobody touches mouse or keys. Where the system offers no way to do that, nothing
/// happens. The system forgets the wish when the program ends.
/// </summary>
internal static class ScreenSleep
{
    private const string IOKit = "/System/Library/Frameworks/IOKit.framework/IOKit";
    private const string Foundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";
    private const uint Utf8 = 0x08000100, AssertionIsOn = 255;
    private const uint UntilChanged = 0x80000000, SystemIsNeeded = 1, DisplayIsNeeded = 2;

    /// <summary>An X server that cannot suspend its screen saver is told so often, in seconds, that somebody is there.</summary>
    private const int ResetInterval = 30;

    private static bool s_isPrevented, s_cannotSuspend;
    private static int s_secondsToReset;
    /// <summary>
    /// The number macOS gave to the assertion; Assert needs it again to release it.
    /// </summary>
    private static uint s_assertion;

    /// <summary>Called once a second, by the thread of the window.</summary>
    public static void Prevent(bool prevent)
    {
        try
        {
            if (prevent != s_isPrevented)
            {
                // Set before Apply, so that a missing library is tried once per change and not
                // every second.
                s_isPrevented = prevent;
                Apply(prevent);
            }
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            s_cannotSuspend = true;
        }
        // The counter starts at 0, so the first call that gets here resets at once. It is then set
        // to 30 and reaches 0 again 30 calls later.
        if (s_isPrevented && s_cannotSuspend && --s_secondsToReset <= 0 && X11.Display is not 0 and var display)
        {
            s_secondsToReset = ResetInterval;
            _ = X11.XResetScreenSaver(display);
        }
    }

    private static void Apply(bool prevent)
    {
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(prevent ? UntilChanged | SystemIsNeeded | DisplayIsNeeded : UntilChanged);
        else if (OperatingSystem.IsMacOS())
            Assert(prevent);
        else if (X11.Display is not 0 and var display)
        {
            // Comes before the query, which throws if libXss is missing and would then skip this
            // request.
            LinuxDesktop.KeepScreenOn(prevent);
            // A result of 0 means that the server lacks the extension, so Prevent turns to its
            // timer.
            s_cannotSuspend = XScreenSaverQueryExtension(display, out _, out _) == 0;
            if (!s_cannotSuspend)
                XScreenSaverSuspend(display, prevent ? 1 : 0);
        }
    }

    private static void Assert(bool prevent)
    {
        if (!prevent)
        {
            _ = IOPMAssertionRelease(s_assertion);
            return;
        }
        var type = CFStringCreateWithCString(0, "PreventUserIdleDisplaySleep", Utf8);
        var name = CFStringCreateWithCString(0, "OVMod", Utf8);
        _ = IOPMAssertionCreateWithName(type, AssertionIsOn, name, out s_assertion);
        // This code owns both strings, because a Create function made them, and would leak them
        // without the release.
        CFRelease(type);
        CFRelease(name);
    }

    [DllImport("kernel32.dll")]
    private static extern uint SetThreadExecutionState(uint state);

    [DllImport(IOKit)]
    private static extern int IOPMAssertionCreateWithName(nint type, uint level, nint name, out uint assertion);

    [DllImport(IOKit)]
    private static extern int IOPMAssertionRelease(uint assertion);

    [DllImport(Foundation)]
    private static extern nint CFStringCreateWithCString(nint allocator, [MarshalAs(UnmanagedType.LPUTF8Str)] string text, uint encoding);

    [DllImport(Foundation)]
    private static extern void CFRelease(nint item);

    [DllImport("libXss.so.1")]
    private static extern int XScreenSaverQueryExtension(nint display, out int firstEvent, out int firstError);

    [DllImport("libXss.so.1")]
    private static extern void XScreenSaverSuspend(nint display, int suspend);
}
