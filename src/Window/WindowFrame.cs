using OVMod.Engine;
using OVMod.Engine.Content;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>The window as the system sees it: its size, icon and full screen, remembered from one start to the next.</summary>
internal sealed class WindowFrame : IDisposable
{
    private const int LeastWidth = 640, LeastHeight = 360, UsualWidth = 1280, UsualHeight = 720;
    private const string WidthKey = "WINDOW_WIDTH", HeightKey = "WINDOW_HEIGHT", FullKey = "WINDOW_FULL", MaximisedKey = "WINDOW_MAXIMISED";

    private readonly bool m_isHidden;
    private int m_width, m_height; // of the ordinary window, also while it is maximised or full
    private bool m_isFull;

    /// <param name="hidden">For pictures: exactly the size of the options, and nothing is remembered</param>
    public WindowFrame(Options options, ContentFolder content, bool hidden)
    {
        m_isHidden = hidden;
        RaylibLog.Listen();
        // Without AlwaysRunWindow, Raylib blocks while the window is minimised, and the server's heartbeats stay unanswered.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow);
        RaylibLog.IsOpening = true;
        Raylib.InitWindow(options.Width, options.Height, "OVMod");
        RaylibLog.IsOpening = false;
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(LeastWidth, LeastHeight);
        (m_width, m_height) = (options.Width, options.Height);
        if (!hidden)
            Show(options, content);
    }

    public bool IsMinimised => Raylib.IsWindowMinimized();

    public bool HasFocus => Raylib.IsWindowFocused();

    /// <summary>Pictures a second of the monitor; 60 where it does not tell.</summary>
    public int RefreshRate { get; private set; } = 60;

    public void ToggleFull()
    {
        m_isFull = !m_isFull;
        Raylib.ToggleBorderlessWindowed();
    }

    /// <summary>Once a picture: hands the window's size to the game.</summary>
    public void Follow()
    {
        // Full screen covers the desktop's panels, but must not cover the window that the player has turned to.
        var onTop = m_isFull && HasFocus;
        if (onTop && !Raylib.IsWindowState(ConfigFlags.TopmostWindow))
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else if (!onTop && Raylib.IsWindowState(ConfigFlags.TopmostWindow))
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        if (IsMinimised)
            return;
        Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (!m_isFull && !Raylib.IsWindowMaximized())
            (m_width, m_height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
    }

    /// <summary>Asks the monitor that the window stands on now.</summary>
    public void ReadMonitor() => RefreshRate = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is > 0 and var rate ? rate : 60;

    public void Dispose()
    {
        if (!m_isHidden)
        {
            Prefs.SetInt(Prefs.Type.System, WidthKey, m_width);
            Prefs.SetInt(Prefs.Type.System, HeightKey, m_height);
            Prefs.SetInt(Prefs.Type.System, FullKey, m_isFull ? 1 : 0);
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
            // The first window takes two thirds of a large monitor, and nine tenths of a small one.
            var fitting = Math.Min(roomWide / (float)UsualWidth, roomHigh / (float)UsualHeight);
            var scale = Math.Min(Math.Max(1, fitting * 2 / 3), fitting * .9f);
            m_width = Math.Clamp(Prefs.GetInt(Prefs.Type.System, WidthKey, (int)MathF.Round(UsualWidth * scale)), LeastWidth, roomWide);
            m_height = Math.Clamp(Prefs.GetInt(Prefs.Type.System, HeightKey, (int)MathF.Round(UsualHeight * scale)), LeastHeight, roomHigh);
            Raylib.SetWindowSize(m_width, m_height);
        }
        var corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowPosition((int)corner.X + Math.Max(0, roomWide - m_width) / 2, (int)corner.Y + Math.Max(0, roomHigh - m_height) / 2);

        // On macOS an icon belongs to the application, not to its window.
        if (!OperatingSystem.IsMacOS() && content.TryRead("program/window:icon", out var png, ".png"))
        {
            var icon = Raylib.LoadImageFromMemory(".png", png.ToArray());
            Raylib.SetWindowIcon(icon);
            Raylib.UnloadImage(icon);
        }
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.PollInputEvents(); // Raylib learns the new size, to which it returns from full screen
        if (options.Full || (!options.HasSize && Prefs.GetInt(Prefs.Type.System, FullKey) != 0))
            ToggleFull();
        else if (!options.HasSize && Prefs.GetInt(Prefs.Type.System, MaximisedKey) != 0)
            Raylib.MaximizeWindow();
    }
}
