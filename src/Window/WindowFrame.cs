using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Window.Ui;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>The window's size, icon and full-screen state. Size and state are stored for the next start.</summary>
internal sealed class WindowFrame : IDisposable
{
    private const int LeastWidth = 640, LeastHeight = 360, UsualWidth = 1280, UsualHeight = 720;
    private const string WidthKey = "WINDOW_WIDTH", HeightKey = "WINDOW_HEIGHT", FullKey = "WINDOW_FULL", MaximisedKey = "WINDOW_MAXIMISED";

    private readonly bool m_isHidden;
    private int m_width, m_height; // the size of the normal window, even while it is maximised or full-screen
    private (int, int) m_lastSize, m_sizeBefore;
    private bool m_isBorderless; // full screen where no window manager does it

    /// <param name="hidden">True for a window that only takes pictures: it has exactly the size of the options, and nothing is stored</param>
    public WindowFrame(Options options, ContentFolder content, bool hidden)
    {
        m_isHidden = hidden;
        RaylibLog.Listen();
        // AlwaysRunWindow keeps the game running while the window is minimised. Otherwise Raylib would block, and the server
        // would get no answer to its heartbeats.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow
            | (OperatingSystem.IsMacOS() ? ConfigFlags.HighDpiWindow : 0)); // the full resolution of Retina screens
        RaylibLog.IsOpening = true;
        Raylib.InitWindow(options.Width, options.Height, "OVMod");
        RaylibLog.IsOpening = false;
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(LeastWidth, LeastHeight);
        (m_width, m_height) = (options.Width, options.Height);
        X11.SurviveErrors();
        X11Window = Ui.X11Window.Find();
        if (!hidden)
            Show(options, content);
    }

    /// <summary>Null on other systems than X11.</summary>
    public X11Window? X11Window { get; }

    public bool IsMinimised => Raylib.IsWindowMinimized();

    public bool HasFocus => Raylib.IsWindowFocused();

    /// <summary>The monitor's refresh rate in hertz; 60 if it is unknown.</summary>
    public int RefreshRate { get; private set; } = 60;

    private static (int, int) Size => (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    private bool IsFull => m_isBorderless || X11Window?.IsFull == true;

    public void ToggleFull()
    {
        if (!m_isBorderless && X11Window?.ToggleFull() == true)
            return;
        m_isBorderless = !m_isBorderless;
        Raylib.ToggleBorderlessWindowed();
    }

    /// <summary>Called once a frame. Passes the window's size to the game.</summary>
    public void Follow()
    {
        // A borderless window covers the desktop's panels, but not a window to which the player has switched.
        var onTop = m_isBorderless && HasFocus;
        if (onTop && !Raylib.IsWindowState(ConfigFlags.TopmostWindow))
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else if (!onTop && Raylib.IsWindowState(ConfigFlags.TopmostWindow))
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        if (IsMinimised)
            return;
        Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (Size == m_lastSize)
            return;
        m_lastSize = Size;
        m_sizeBefore = (m_width, m_height);
        KeepSize();
    }

    /// <summary>Called once a second. Reads the monitor's refresh rate and the size of the normal window.</summary>
    public void Inquire()
    {
        RefreshRate = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is > 0 and var rate ? rate : 60;
        KeepSize();
    }

    /// <summary>Notes the size of the normal window. The size of a full or maximised one can arrive before the news of that, and is taken back then.</summary>
    private void KeepSize()
    {
        if (IsMinimised)
            return;
        if (!IsFull && !Raylib.IsWindowMaximized())
            (m_width, m_height) = Size;
        else if ((m_width, m_height) == Size)
            (m_width, m_height) = m_sizeBefore;
    }

    public void Dispose()
    {
        if (!m_isHidden)
        {
            KeepSize();
            Prefs.SetInt(Prefs.Type.System, WidthKey, m_width);
            Prefs.SetInt(Prefs.Type.System, HeightKey, m_height);
            Prefs.SetInt(Prefs.Type.System, FullKey, IsFull ? 1 : 0);
            Prefs.SetInt(Prefs.Type.System, MaximisedKey, Raylib.IsWindowMaximized() ? 1 : 0);
        }
        Raylib.CloseWindow();
    }

    private void Show(Options options, ContentFolder content)
    {
        var monitor = Raylib.GetCurrentMonitor();
        int roomWide = Math.Max(LeastWidth, Raylib.GetMonitorWidth(monitor)), roomHigh = Math.Max(LeastHeight, Raylib.GetMonitorHeight(monitor));
        if (!options.HasSize)
        {
            // At the first start the window takes two thirds of a large monitor, or most of a small one. GNOME maximises a new window that covers four fifths.
            var fitting = Math.Min(roomWide / (float)UsualWidth, roomHigh / (float)UsualHeight);
            var scale = Math.Min(Math.Max(1, fitting * 2 / 3), fitting * .83f);
            m_width = Math.Clamp(Prefs.GetInt(Prefs.Type.System, WidthKey, (int)MathF.Round(UsualWidth * scale)), LeastWidth, roomWide);
            m_height = Math.Clamp(Prefs.GetInt(Prefs.Type.System, HeightKey, (int)MathF.Round(UsualHeight * scale)), LeastHeight, roomHigh);
            Raylib.SetWindowSize(m_width, m_height);
        }
        var corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowPosition((int)corner.X + Math.Max(0, roomWide - m_width) / 2, (int)corner.Y + Math.Max(0, roomHigh - m_height) / 2);

        // On macOS the icon belongs to the application and not to the window.
        if (!OperatingSystem.IsMacOS() && content.TryRead("program/window:icon", out var png, ".png"))
        {
            var icon = Raylib.LoadImageFromMemory(".png", png.ToArray());
            Raylib.SetWindowIcon(icon);
            Raylib.UnloadImage(icon);
        }
        var isFull = options.Full || (!options.HasSize && Prefs.GetInt(Prefs.Type.System, FullKey) != 0);
        if (!isFull && !options.HasSize && Prefs.GetInt(Prefs.Type.System, MaximisedKey) != 0)
            Raylib.MaximizeWindow(); // before the window is shown: a window manager on X11 reads the wish then, and can miss a later one
        // On X11 Raylib would wait until the window can be seen, which is never on a desktop that is not shown.
        if (X11Window != null)
            X11Window.Show();
        else
            Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.PollInputEvents(); // tells Raylib the new size, which it restores after full screen
        if (isFull)
            ToggleFull();
    }
}
