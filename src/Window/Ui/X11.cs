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
    public static extern nuint XDefaultRootWindow(nint display);

    [DllImport(Xlib)]
    public static extern nuint XInternAtom(nint display, [MarshalAs(UnmanagedType.LPUTF8Str)] string name, int onlyIfExists);

    [DllImport(Xlib)]
    public static extern int XQueryTree(nint display, nuint window, out nuint root, out nuint parent, nuint** children, out uint count);

    [DllImport(Xlib)]
    public static extern int XGetWindowProperty(
        nint display, nuint window, nuint property, nint offset, nint length, int delete, nuint wantedType,
        out nuint type, out int format, out nuint count, out nuint bytesAfter, nuint** values);

    [DllImport(Xlib)]
    public static extern int XSendEvent(nint display, nuint window, int propagate, nint eventMask, void* message);

    [DllImport(Xlib)]
    public static extern nuint XGetSelectionOwner(nint display, nuint selection);

    [DllImport(Xlib)]
    public static extern int XConvertSelection(nint display, nuint selection, nuint target, nuint property, nuint window, nuint time);

    [DllImport(Xlib)]
    public static extern int XFlush(nint display);

    [DllImport(Xlib)]
    public static extern int XResetScreenSaver(nint display);

    [DllImport(Xlib)]
    public static extern int XFree(void* data);

    [DllImport(Xlib)]
    public static extern nint XOpenIM(nint display, nint database, nint name, nint className);

    /// <summary>In C this takes any number of names with their values, and a final 0.</summary>
    [DllImport(Xlib)]
    public static extern byte* XSetIMValues(nint method, byte* name, void* value, nint end);

    /// <inheritdoc cref="XSetIMValues"/>
    [DllImport(Xlib)]
    public static extern void* XVaCreateNestedList(
        int nothing, byte* name1, void* value1, byte* name2, void* value2, byte* name3, void* value3, byte* name4, void* value4, nint end);

    /// <inheritdoc cref="XSetIMValues"/>
    [DllImport(Xlib)]
    public static extern nint XCreateIC(
        nint method, byte* name1, nint value1, byte* name2, nuint value2, byte* name3, nuint value3, byte* name4, void* value4, nint end);

    [DllImport(Xlib)]
    public static extern void XDestroyIC(nint context);

    [DllImport(Xlib)]
    public static extern void XSetICFocus(nint context);

    [DllImport(Xlib)]
    public static extern int XFilterEvent(byte* message, nuint window);

    [DllImport(Xlib)]
    public static extern int XEventsQueued(nint display, int mode);

    [DllImport(Xlib)]
    public static extern int XPeekEvent(nint display, byte* message);

    [DllImport(Xlib)]
    public static extern int XPending(nint display);

    [DllImport(Xlib)]
    public static extern int XCheckTypedEvent(nint display, int type, byte* message);

    [DllImport(Xlib)]
    public static extern int XPutBackEvent(nint display, byte* message);

    [DllImport(Xlib)]
    public static extern int Xutf8LookupString(nint context, byte* press, byte* letters, int room, out nuint sign, out int status);

    [DllImport(Xlib)]
    public static extern int XLookupString(byte* press, byte* letters, int room, out nuint sign, nint compose);

    [DllImport(Xlib)]
    public static extern void _XRegisterFilterByType(
        nint display, nuint window, int firstType, int lastType, delegate* unmanaged<nint, nuint, byte*, nint, int> filter, nint data);

    [DllImport(Xlib)]
    public static extern void _XUnregisterFilter(nint display, nuint window, delegate* unmanaged<nint, nuint, byte*, nint, int> filter, nint data);

    /// <summary>The beginning of Xlib's record of a font, up to its height.</summary>
    /// <summary>A type of event: another program, such as the window manager, has sent it.</summary>
    public const int ClientMessage = 33;

    /// <summary>What an input method changes in the text that is being composed.</summary>
    [StructLayout(LayoutKind.Explicit)]
    public unsafe struct ComposedChange
    {
        [FieldOffset(4)]
        public int From;

        [FieldOffset(8)]
        public int Length;

        /// <summary>Null when letters are only taken away.</summary>
        [FieldOffset(16)]
        public ComposedText* Text;
    }

    [StructLayout(LayoutKind.Explicit)]
    public struct ComposedText
    {
        [FieldOffset(0)]
        public ushort Length;

        /// <summary>Not 0 when each letter has four bytes.</summary>
        [FieldOffset(16)]
        public int IsWide;

        [FieldOffset(24)]
        public nint Letters;
    }

    [StructLayout(LayoutKind.Explicit)]
    public struct Font
    {
        [FieldOffset(8)]
        public nuint Id;

        [FieldOffset(88)]
        public int Ascent;

        [FieldOffset(92)]
        public int Descent;
    }

    [DllImport(Xlib)]
    public static extern nint XOpenDisplay(nint name);

    [DllImport(Xlib)]
    public static extern int XCloseDisplay(nint display);

    [DllImport(Xlib)]
    public static extern nint XLoadQueryFont(nint display, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);

    [DllImport(Xlib)]
    public static extern int XTextWidth(Font* font, [MarshalAs(UnmanagedType.LPUTF8Str)] string text, int length);

    [DllImport(Xlib)]
    public static extern nuint XCreateSimpleWindow(
        nint display, nuint parent, int x, int y, uint width, uint height, uint border, nuint borderColour, nuint background);

    [DllImport(Xlib)]
    public static extern int XStoreName(nint display, nuint window, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);

    [DllImport(Xlib)]
    public static extern int XSetWMProtocols(nint display, nuint window, nuint* protocols, int count);

    [DllImport(Xlib)]
    public static extern int XSelectInput(nint display, nuint window, nint events);

    [DllImport(Xlib)]
    public static extern nint XCreateGC(nint display, nuint window, nuint mask, nint values);

    [DllImport(Xlib)]
    public static extern int XSetForeground(nint display, nint pen, nuint colour);

    [DllImport(Xlib)]
    public static extern int XSetFont(nint display, nint pen, nuint font);

    [DllImport(Xlib)]
    public static extern int XMapRaised(nint display, nuint window);

    [DllImport(Xlib)]
    public static extern int XNextEvent(nint display, void* message);

    [DllImport(Xlib)]
    public static extern int XDrawString(nint display, nuint window, nint pen, int x, int y, [MarshalAs(UnmanagedType.LPUTF8Str)] string text, int length);

    [DllImport(Xlib)]
    private static extern int XkbGetState(nint display, uint device, byte* state);

    /// <summary>Keeps the program running after an error of the X server, such as a message to a program that has just ended.</summary>
    public static void SurviveErrors()
    {
        if (Display != 0)
            _ = XSetErrorHandler(&Ignore);
    }

    [UnmanagedCallersOnly]
    private static int Ignore(nint display, nint error) => 0;

    [DllImport(Xlib)]
    private static extern nint XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [DllImport(Xlib)]
    private static extern int XSync(nint display, int discard);

    [DllImport("libGL.so.1")]
    private static extern nint glXGetCurrentDisplay();
}
