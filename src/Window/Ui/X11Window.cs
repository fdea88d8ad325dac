using System.Runtime.InteropServices;

namespace OVMod.Window.Ui;

/// <summary>The game's window as the X server and the window manager know it. Raylib does not tell its id.</summary>
internal sealed unsafe class X11Window
{
    private const int Toggle = 2;
    private const nint SubstructureNotify = 1 << 19, SubstructureRedirect = 1 << 20;
    private const int LongestList = 1024;

    private readonly nint m_display;
    private readonly nuint m_root, m_state, m_full;

    private X11Window(nint display, nuint id)
    {
        (m_display, Id) = (display, id);
        m_root = X11.XDefaultRootWindow(display);
        (m_state, m_full) = (Atom("_NET_WM_STATE"), Atom("_NET_WM_STATE_FULLSCREEN"));
    }

    public nuint Id { get; }

    /// <summary>Whether the window manager shows the window in full screen.</summary>
    public bool IsFull => Read(Id, m_state).Contains(m_full);

    /// <summary>Finds the window by this process's id. Returns null on other systems than X11. Call it before the window is shown.</summary>
    public static X11Window? Find()
    {
        if (X11.Display is not (not 0 and var display))
            return null;
        nuint* children = null;
        if (X11.XQueryTree(display, X11.XDefaultRootWindow(display), out _, out _, &children, out var count) == 0 || children == null)
            return null;
        X11Window? found = null;
        for (var i = 0; i < count && found == null; i++)
        {
            var window = new X11Window(display, children[i]);
            if (window.Read(window.Id, window.Atom("_NET_WM_PID")) is [var process] && (int)process == Environment.ProcessId)
                found = window;
        }
        _ = X11.XFree(children);
        return found;
    }

    /// <summary>Asks for the window to be shown, and does not wait for it.</summary>
    public void Show()
    {
        _ = X11.XMapRaised(m_display, Id);
        X11.Synchronise();
    }

    /// <summary>Asks the window manager for full screen, or to end it if the window has it by then. Returns false when there is no manager that knows it.</summary>
    public bool ToggleFull()
    {
        if (!Read(m_root, Atom("_NET_SUPPORTED")).Contains(m_full))
            return false;
        // The record XClientMessageEvent: type, serial, send_event, display, window, message_type, format, and five numbers.
        var message = stackalloc nint[24];
        new Span<nint>(message, 24).Clear();
        (message[0], message[3], message[4], message[5], message[6]) = (X11.ClientMessage, m_display, (nint)Id, (nint)m_state, 32);
        (message[7], message[8], message[10]) = (Toggle, (nint)m_full, 1);
        _ = X11.XSendEvent(m_display, m_root, 0, SubstructureNotify | SubstructureRedirect, message);
        _ = X11.XFlush(m_display);
        return true;
    }

    private nuint Atom(string name) => X11.XInternAtom(m_display, name, 0);

    /// <summary>Reads a window's property that is a list of numbers. A missing one is empty.</summary>
    private nuint[] Read(nuint window, nuint property)
    {
        nuint* values = null;
        if (X11.XGetWindowProperty(m_display, window, property, 0, LongestList, 0, 0, out _, out var format, out var count, out _, &values) != 0 || values == null)
            return [];
        nuint[] list = format == 32 ? [.. new ReadOnlySpan<nuint>(values, (int)count)] : [];
        _ = X11.XFree(values);
        return list;
    }
}
