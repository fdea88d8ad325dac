using System.Text;

namespace OVMod.Window.Ui;

/// <summary>A plain window with a text. It needs nothing but an X server, no OpenGL and no fonts of the system.</summary>
internal static unsafe class X11Alert
{
    private const int LineLength = 60, Margin = 24;
    private const int KeyPress = 2, ButtonPress = 4, Expose = 12;
    private const nint Events = (1 << 0) | (1 << 2) | (1 << 15);

    /// <summary>Fonts that X servers bring along, from large to small.</summary>
    private static readonly string[] s_fonts = ["-*-helvetica-medium-r-*--18-*", "-*-*-medium-r-*--20-*", "10x20", "fixed"];

    /// <summary>Shows the text until the player closes the window, clicks it or presses a key.</summary>
    public static void Show(string text)
    {
        var display = X11.XOpenDisplay(0);
        if (display == 0)
            return;
        var font = (X11.Font*)s_fonts.Select(name => X11.XLoadQueryFont(display, name)).FirstOrDefault(found => found != 0);
        if (font == null)
            return;
        string[] lines = [.. Wrap(text), "", "Press any key to close."];
        var step = (font->Ascent + font->Descent) * 5 / 4;
        var width = lines.Max(line => X11.XTextWidth(font, line, line.Length)) + 2 * Margin;
        var root = X11.XDefaultRootWindow(display);
        var window = X11.XCreateSimpleWindow(display, root, 0, 0, (uint)width, (uint)(lines.Length * step + 2 * Margin), 0, 0, 0x0B1322);
        _ = X11.XStoreName(display, window, "OVMod");
        var closing = X11.XInternAtom(display, "WM_DELETE_WINDOW", 0);
        _ = X11.XSetWMProtocols(display, window, &closing, 1);
        _ = X11.XSelectInput(display, window, Events);
        var pen = X11.XCreateGC(display, window, 0, 0);
        _ = X11.XSetForeground(display, pen, 0xE6EEF8);
        _ = X11.XSetFont(display, pen, font->Id);
        _ = X11.XMapRaised(display, window);

        var message = stackalloc nint[24]; // the largest record of an event
        do
        {
            _ = X11.XNextEvent(display, message);
            for (var i = 0; i < lines.Length && (int)message[0] == Expose; i++)
                _ = X11.XDrawString(display, window, pen, Margin, Margin + font->Ascent + i * step, lines[i], lines[i].Length);
        }
        while ((int)message[0] is not (KeyPress or ButtonPress or X11.ClientMessage));
        _ = X11.XCloseDisplay(display);
    }

    private static IEnumerable<string> Wrap(string text)
    {
        var line = new StringBuilder();
        foreach (var word in text.Split(' '))
        {
            if (line.Length + word.Length >= LineLength && line.Length > 0)
            {
                yield return line.ToString();
                line.Clear();
            }
            line.Append(line.Length > 0 ? " " : "").Append(word);
        }
        yield return line.ToString();
    }
}
