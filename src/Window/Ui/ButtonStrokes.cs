using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>
/// Records every press and release of the mouse buttons, as X11 or Windows reports them. Raylib only tells whether a button
/// is down in each frame, so it misses a quick tap, or clicks during a slow frame.
/// </summary>
internal static unsafe class ButtonStrokes
{
    private const int XPress = 4, XRelease = 5, XLeft = 1, XRight = 3;
    private const int WindowProcedure = -4;
    private const uint InputContext = 0x281, LeftDown = 0x201, LeftUp = 0x202, RightDown = 0x204, FocusLost = 0x8;

    private const long ShowComposition = 0x80000000;

    private static delegate* unmanaged<nint, nint, byte*, int> s_convert;
    private static nint s_procedure;
    private static bool s_wasRightPressed;

    /// <summary>The presses and releases of the left button, with their pixels from the window's top left corner.</summary>
    public static Queue<(bool IsDown, Vector2 Pixel)> Left { get; } = new();

    public static bool TakeRightPress() => Interlocked.Exchange(ref s_wasRightPressed, false);

    /// <summary>Starts recording. Call it after the window has opened. Returns false on systems other than X11 and Windows.</summary>
    public static bool Listen()
    {
        if (OperatingSystem.IsWindows() && Environment.Is64BitProcess)
        {
            s_procedure = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), WindowProcedure, &HearMessage);
            return s_procedure != 0;
        }
        if (X11.Display is not (not 0 and var display))
            return false;
        s_convert = X11.XESetWireToEvent(display, XPress, &HearEvent);
        X11.XESetWireToEvent(display, XRelease, &HearEvent);
        return true;
    }

    /// <summary>Called by Xlib for each event. Records mouse events and passes all of them on.</summary>
    [UnmanagedCallersOnly]
    private static int HearEvent(nint display, nint converted, byte* wire)
    {
        var isDown = (wire[0] & 0x7f) == XPress;
        if (wire[1] == XLeft)
            Left.Enqueue((isDown, new Vector2(*(short*)(wire + 24), *(short*)(wire + 26))));
        s_wasRightPressed |= isDown && wire[1] == XRight;
        return s_convert(display, converted, wire);
    }

    /// <summary>
    /// Called by Windows for each message. Records mouse messages and passes all of them on. Losing the focus counts as a
    /// release, because Windows sends none then.
    /// </summary>
    [UnmanagedCallersOnly]
    private static nint HearMessage(nint window, uint message, nint keys, nint place)
    {
        if (message is LeftDown or LeftUp)
            Left.Enqueue((message == LeftDown, new Vector2((short)place, (short)(place >> 16))));
        else if (message == FocusLost)
            Left.Enqueue((false, Raylib.GetMousePosition()));
        s_wasRightPressed |= message == RightDown;
        if (message == InputContext)
            place = (nint)(place & ~ShowComposition); // the text field shows the syllable in progress
        return CallWindowProcW(s_procedure, window, message, keys, place);
    }

    [DllImport("user32.dll")]
    private static extern nint SetWindowLongPtrW(nint window, int index, delegate* unmanaged<nint, uint, nint, nint, nint> procedure);

    [DllImport("user32.dll")]
    private static extern nint CallWindowProcW(nint procedure, nint window, uint message, nint keys, nint place);
}
