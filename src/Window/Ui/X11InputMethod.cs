using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using OVMod.Engine.Ui;

namespace OVMod.Window.Ui;

/// <summary>
/// Writes by the desktop's input method, as Korean needs it, while a text field has the keyboard. Raylib takes the keys before
/// the input method has seen them, and cannot show the syllable in progress. So this class passes the keys to the input method
/// itself, and gives the game what comes back, in its order. Without such an input method it does nothing.
/// </summary>
internal static unsafe class X11InputMethod
{
    private const int KeyPress = 2, FocusIn = 9, EventSize = 192, TimeAt = 56, StateAt = 80, KeycodeAt = 84;
    private const int ShiftBit = 1, ControlBit = 4;
    private const nint PreeditCallbacks = 0x2, StatusNothing = 0x400;

    /// <summary>The longest time that one key holds up the game while the input method thinks.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromMilliseconds(20);

    /// <summary>The keys beside the three rows of letters, by their codes in X11.</summary>
    private static readonly Dictionary<uint, Key> s_keys = new()
    {
        [9] = Key.Escape, [22] = Key.Backspace, [23] = Key.Tab, [36] = Key.Enter, [104] = Key.Enter, [110] = Key.Home, [111] = Key.Up,
        [112] = Key.PageUp, [113] = Key.Left, [114] = Key.Right, [115] = Key.End, [116] = Key.Down, [117] = Key.PageDown, [118] = Key.Insert, [119] = Key.Delete,
    };

    private static readonly StringBuilder s_composed = new();
    private static nint s_display, s_method, s_context;
    private static nuint s_window;
    private static bool s_hasEnded; // since then Raylib gets no letters

    /// <summary>Whether the keys come through this class now.</summary>
    public static bool IsOpen { get; private set; }

    /// <summary>True when the window has got the keyboard back. Raylib has then given the keys to an input context of its own.</summary>
    public static bool HasLostKeys { get; private set; }

    /// <summary>Gives the keys to the input method. Also begins a new syllable if it had them already.</summary>
    public static void Open(X11Window window)
    {
        Close();
        (s_display, s_window) = (X11.Display, window.Id);
        if (!Connect() && !s_hasEnded)
            return;
        IsOpen = true;
        Listen(true);
        X11._XRegisterFilterByType(s_display, s_window, FocusIn, FocusIn, &HearFocus, 0);
    }

    /// <summary>Makes a context of the input method. Returns false when there is no method that can show its syllable here.</summary>
    private static bool Connect()
    {
        var calls = stackalloc nint[8]; // four pairs of data and function
        if (s_method == 0)
        {
            s_method = X11.XOpenIM(s_display, 0, 0, 0);
            if (s_method == 0)
                return false;
            calls[1] = (nint)(delegate* unmanaged<nint, nint, nint, void>)&Forget;
            _ = X11.XSetIMValues(s_method, Name("destroyCallback"u8), calls, 0);
        }
        (calls[1], calls[3]) = ((nint)(delegate* unmanaged<nint, nint, nint, int>)&Begin, (nint)(delegate* unmanaged<nint, nint, nint, void>)&End);
        (calls[5], calls[7]) = ((nint)(delegate* unmanaged<nint, nint, X11.ComposedChange*, void>)&Draw, (nint)(delegate* unmanaged<nint, nint, nint, void>)&Ignore);
        var attributes = X11.XVaCreateNestedList(
            0, Name("preeditStartCallback"u8), calls, Name("preeditDoneCallback"u8), calls + 2,
            Name("preeditDrawCallback"u8), calls + 4, Name("preeditCaretCallback"u8), calls + 6, 0);
        s_context = X11.XCreateIC(
            s_method, Name("inputStyle"u8), PreeditCallbacks | StatusNothing, Name("clientWindow"u8), s_window,
            Name("focusWindow"u8), s_window, Name("preeditAttributes"u8), attributes, 0);
        _ = X11.XFree(attributes);
        if (s_context == 0)
            return false;
        X11.XSetICFocus(s_context);
        return true;
    }

    /// <summary>Takes the keys from the input method. A syllable in progress is dropped.</summary>
    public static void Close()
    {
        HasLostKeys = false;
        if (!IsOpen)
            return;
        IsOpen = false;
        Listen(false);
        X11._XUnregisterFilter(s_display, s_window, &HearFocus, 0);
        if (s_context != 0)
            X11.XDestroyIC(s_context);
        s_context = 0;
        s_composed.Clear();
    }

    /// <summary>
    /// Called when the input method has ended, for example because the player starts it anew. Xlib has removed its contexts
    /// then, but tells only the latest user, which is not Raylib. The next text field looks for a new one.
    /// </summary>
    [UnmanagedCallersOnly]
    private static void Forget(nint method, nint data, nint nothing) => (s_method, s_context, s_hasEnded) = (0, 0, true);

    private static byte* Name(ReadOnlySpan<byte> literal) => (byte*)Unsafe.AsPointer(ref MemoryMarshal.GetReference(literal)); // literals do not move

    private static void Listen(bool on)
    {
        if (on)
            X11._XRegisterFilterByType(s_display, s_window, KeyPress, KeyPress, &Hear, 0);
        else
            X11._XUnregisterFilter(s_display, s_window, &Hear, 0);
    }

    [UnmanagedCallersOnly]
    private static int HearFocus(nint display, nuint window, byte* message, nint data)
    {
        HasLostKeys = true;
        return 0; // for Raylib too
    }

    /// <summary>
    /// Called by Xlib for each key press, before Raylib gets it. The input method answers later: it passes a key that it does
    /// not use a second time, and a finished text as a key with the code 0.
    /// </summary>
    [UnmanagedCallersOnly]
    private static int Hear(nint display, nuint window, byte* press, nint data)
    {
        Listen(false); // Xlib calls only the latest listener, so the input method's own must be that for a moment
        var isUsed = s_context != 0 && X11.XFilterEvent(press, 0) != 0;
        if (isUsed)
            AwaitAnswer(*(nuint*)(press + TimeAt));
        Listen(true);
        if (!isUsed)
            Take(press);
        return 1;
    }

    /// <summary>
    /// Handles the input method's answer to a key at once, because it wants that before the next key. Otherwise only one
    /// letter would arrive in each frame.
    /// </summary>
    /// <param name="time">The server's time of that key</param>
    private static void AwaitAnswer(nuint time)
    {
        var clock = Stopwatch.StartNew();
        var message = stackalloc byte[EventSize];
        var others = new Stack<byte[]>();
        for (var isAnswered = false; clock.Elapsed < s_patience;)
        {
            _ = X11.XPending(s_display);
            if (X11.XCheckTypedEvent(s_display, X11.ClientMessage, message) == 0)
            {
                if (isAnswered)
                    break;
                Thread.Sleep(1);
            }
            else if (X11.XFilterEvent(message, 0) != 0)
            {
                isAnswered = true;
                TakeReturned(time);
            }
            else
            {
                others.Push(new ReadOnlySpan<byte>(message, EventSize).ToArray());
            }
        }
        foreach (var other in others)
            fixed (byte* bytes = other)
                _ = X11.XPutBackEvent(s_display, bytes);
    }

    /// <summary>
    /// Takes the keys and texts that Xlib has just put at the front of its queue. Left there, they would change their order
    /// with the next ones.
    /// </summary>
    private static void TakeReturned(nuint time)
    {
        var press = stackalloc byte[EventSize];
        while (X11.XEventsQueued(s_display, 0) > 0)
        {
            _ = X11.XPeekEvent(s_display, press);
            if (*(int*)press != KeyPress || (*(uint*)(press + KeycodeAt) != 0 && *(nuint*)(press + TimeAt) > time))
                return;
            _ = X11.XNextEvent(s_display, press);
            if (X11.XFilterEvent(press, 0) == 0)
                Take(press);
        }
    }

    private static void Take(byte* press)
    {
        const int room = 256;
        var letters = stackalloc byte[room];
        var length = s_context != 0 ? X11.Xutf8LookupString(s_context, press, letters, room, out _, out _) : X11.XLookupString(press, letters, room, out _, 0);
        var text = (s_context != 0 ? Encoding.UTF8 : Encoding.Latin1).GetString(letters, Math.Clamp(length, 0, room));
        uint state = *(uint*)(press + StateAt), code = *(uint*)(press + KeycodeAt);
        if (code == 0 || ((state & ControlBit) == 0 && text.Length > 0 && !char.IsControl(text[0])))
        {
            Keyboard.Type(text);
            return;
        }
        Hold(Key.Shift, (state & ShiftBit) != 0);
        Hold(Key.Control, (state & ControlBit) != 0);
        if (s_keys.TryGetValue(code, out var key) || KeyboardLayout.TryGetKey(code, out key))
            Keyboard.Tap(key);
    }

    private static void Hold(Key key, bool down)
    {
        if (down)
            Keyboard.Press(key);
        else
            Keyboard.Release(key);
    }

    [UnmanagedCallersOnly]
    private static int Begin(nint context, nint data, nint nothing) => -1; // any length

    [UnmanagedCallersOnly]
    private static void End(nint context, nint data, nint nothing) => Compose(0, s_composed.Length, "");

    [UnmanagedCallersOnly]
    private static void Ignore(nint context, nint data, nint nothing) { }

    /// <summary>Called when the syllable in progress changes. The record tells which of its letters are replaced, and by what.</summary>
    [UnmanagedCallersOnly]
    private static void Draw(nint context, nint data, X11.ComposedChange* change)
    {
        var text = change->Text;
        var letters = text == null ? 0 : text->Letters;
        var added = letters == 0 ? "" : text->IsWide != 0 ? Encoding.UTF32.GetString((byte*)letters, text->Length * 4) : Marshal.PtrToStringUTF8(letters)!;
        Compose(change->From, change->Length, added);
    }

    private static void Compose(int from, int length, string text)
    {
        from = Math.Clamp(from, 0, s_composed.Length);
        s_composed.Remove(from, Math.Clamp(length, 0, s_composed.Length - from)).Insert(from, text);
        Keyboard.Compose(s_composed.ToString());
    }
}
