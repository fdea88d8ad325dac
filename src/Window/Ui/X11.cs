using System.Runtime.InteropServices;

namespace OVMod.Window.Ui;

/// <summary>Functions of Xlib that Raylib does not offer.</summary>
internal static unsafe class X11
{
    private const string Xlib = "libX11.so.6";
    private const uint CoreKeyboard = 0x100;

    /// <summary>The window's connection to the X server; 0 on other systems.</summary>
    public static nint Display => OperatingSystem.IsLinux() ? glXGetCurrentDisplay() : 0;

    /// <summary>Waits for all events that other programs have sent through the X server so far.</summary>
    public static void Synchronise()
    {
        if (Display is not 0 and var display)
        {
            // A busy server may answer the first call before it reads another program's events, but not the second.
            _ = XSync(display, discard: 0);
            _ = XSync(display, discard: 0);
        }
    }

    /// <summary>The index of the active keyboard layout.</summary>
    public static int LayoutGroup(nint display)
    {
        var state = stackalloc byte[32]; // the first byte of the record is the layout
        return XkbGetState(display, CoreKeyboard, state) == 0 ? state[0] : 0;
    }

    [DllImport(Xlib)]
    public static extern delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int type, delegate* unmanaged<nint, nint, byte*, int> convert);

    [DllImport(Xlib)]
    public static extern nuint XkbKeycodeToKeysym(nint display, byte keycode, int group, int level);

    [DllImport(Xlib)]
    private static extern int XkbGetState(nint display, uint device, byte* state);

    [DllImport(Xlib)]
    private static extern int XSync(nint display, int discard);

    [DllImport("libGL.so.1")]
    private static extern nint glXGetCurrentDisplay();
}
