using System.Numerics;
using System.Runtime.InteropServices;

namespace OVMod.Window.Ui;

/// <summary>
/// Every press and release of the left button, as the X server tells it. Raylib only knows whether the button is down at
/// each picture, and so loses a tap on a touch pad, or any click between two slow pictures.
/// </summary>
internal static unsafe class X11Buttons
{
    private const int Press = 4, Release = 5, Left = 1;

    private static delegate* unmanaged<nint, nint, byte*, int> s_convert;

    /// <summary>What has happened, with the pixel counted from the window's top left corner.</summary>
    public static Queue<(bool IsDown, Vector2 Pixel)> Strokes { get; } = new();

    /// <summary>Once the window stands. False where it is not one of X.</summary>
    public static bool Listen()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libGL.so.1", out _) || glXGetCurrentDisplay() is not (not 0 and var display))
            return false;
        s_convert = XESetWireToEvent(display, Press, &Hear);
        XESetWireToEvent(display, Release, &Hear);
        return true;
    }

    /// <summary>Sees the event as it came over the wire, and hands it on.</summary>
    [UnmanagedCallersOnly]
    private static int Hear(nint display, nint converted, byte* wire)
    {
        if (wire[1] == Left)
            Strokes.Enqueue(((wire[0] & 0x7f) == Press, new Vector2(*(short*)(wire + 24), *(short*)(wire + 26))));
        return s_convert(display, converted, wire);
    }

    [DllImport("libGL.so.1")]
    private static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    private static extern delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int type, delegate* unmanaged<nint, nint, byte*, int> convert);
}
