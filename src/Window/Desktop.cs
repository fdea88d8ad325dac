using System.Diagnostics;
using System.Globalization;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Rendering;
using OVMod.Tools.Driving;
using OVMod.Window.Render;
using OVMod.Window.Ui;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>The game's window. It runs the game's ticks at their own rate, and draws frames between them at the display's rate.</summary>
internal sealed class Desktop : IDisposable
{
    private const int MostTicksAPicture = 4;

    /// <summary>Up to this many seconds a frame, the game keeps its normal speed on a machine that is always slow.</summary>
    private const double SlowestPicture = 1.5;

    private readonly WindowFrame m_frame;
    private readonly SceneRenderer m_scene;
    private readonly UiDrawer m_widgets;
    private readonly WindowInput m_input;
    private readonly RenderList m_list = new();
    private double m_owed; // time that has passed but was not played yet
    private double m_lastDrawing, m_drawingBefore; // seconds that the last two frames took
    private double m_nextInquiry;
    private int m_level = App.MostGraphicLevel; // as this window has told it last

    public Desktop(Options options, ContentFolder content, bool hidden)
    {
        m_frame = new WindowFrame(options, content, hidden);
        m_frame.Follow();
        m_scene = new SceneRenderer(name => content.TryRead("program/shaders:" + Path.GetFileName(name), out var text)
            ? System.Text.Encoding.UTF8.GetString(text.Span)
            : throw new FileNotFoundException($"The shader {name} is missing"), (Quality)App.GetGraphicLevel(), keepsPace: !hidden);
        m_input = new WindowInput(m_frame);
        m_widgets = new UiDrawer { IsPatient = hidden };
        Scenes.Switched += OnSceneSwitched;
    }

    /// <summary>True when the player has asked to close the window. Stored here because Raylib reports it only until its next poll.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Plays in real time until the player closes the window, the game quits, or the condition is true.</summary>
    public void Run(Func<bool>? until = null)
    {
        var last = Raylib.GetTime();
        while (!Loop.WantsToQuit && !IsClosed && until?.Invoke() != true)
        {
            var now = Raylib.GetTime();
            Step(now - last);
            last = now;
        }
    }

    /// <summary>Handles the events that have arrived and draws a frame. No game time passes.</summary>
    public void TakeEvents()
    {
        X11.Synchronise();
        Poll();
        Step(0);
    }

    /// <summary>Runs one frame: reads the input, plays the ticks that are due, and draws.</summary>
    private void Step(double passed)
    {
        var begun = Raylib.GetTime();
        Follow();
        if (m_frame.IsMinimised != Loop.IsPaused)
            Loop.TellPaused(m_frame.IsMinimised);
        if (m_frame.HasFocus != Loop.HasFocus)
            Loop.TellFocus(m_frame.HasFocus);
        if (begun >= m_nextInquiry)
        {
            m_nextInquiry = begun + 1;
            m_frame.Inquire();
            KeyboardLayout.Read();
            ScreenSleep.Prevent(Screen.NeverSleeps && !m_frame.IsMinimised);
        }
        m_input.Read();

        // After a single slow frame the lost time is not caught up. If all frames are slow, as in a covered window, the game still keeps its speed.
        var tick = 1.0 / App.TicksPerSecond;
        m_owed = Math.Min(m_owed + passed, tick * MostTicksAPicture + Math.Min(SlowestPicture, Math.Min(m_lastDrawing, m_drawingBefore)));
        // While the player sees an old picture a fight must not go on. One tick still answers the server.
        if (m_scene.IsWaiting && !m_frame.IsMinimised)
            m_owed = Math.Min(m_owed, tick);
        while (m_owed >= tick)
        {
            m_owed -= tick;
            Loop.Tick((float)tick);
        }
        Loop.Display((float)passed, (float)(m_owed / tick));

        if (m_frame.IsMinimised)
            Poll();
        else
            Present();

        // Limits the frame rate if nothing is drawn or vertical sync does not work. With vertical sync there is nothing left to wait for.
        var early = begun + .8 / m_frame.RefreshRate - Raylib.GetTime();
        if (early >= .001)
            Thread.Sleep(TimeSpan.FromSeconds(early));
    }

    /// <summary>
    /// Plays for so many real seconds as on a machine without a graphics card, and returns the rate of the pictures. When other
    /// programs are running, the processor times of a picture tell more: that of this thread, and that of all threads.
    /// </summary>
    public string MeasurePace(float seconds)
    {
        const int warmUp = 20;
        m_scene.DrawLeast();
        m_scene.IsPatient = false;
        using var process = Process.GetCurrentProcess();
        double begun = 0, last = Raylib.GetTime(), busy = 0, longest = 0;
        var all = TimeSpan.Zero;
        var pictures = -warmUp;
        while (pictures < 10 || last < begun + seconds)
        {
            if (pictures == 0)
            {
                process.Refresh();
                (begun, busy, all) = (last, FrameWatch.Milliseconds(), process.TotalProcessorTime);
            }
            var own = FrameWatch.Milliseconds();
            var now = Raylib.GetTime();
            Step(now - last);
            longest = Math.Max(longest, FrameWatch.Milliseconds() - own);
            last = now;
            pictures++;
        }
        busy = FrameWatch.Milliseconds() - busy;
        process.Refresh();
        all = process.TotalProcessorTime - all;
        return string.Create(CultureInfo.InvariantCulture,
            $"{pictures / (Raylib.GetTime() - begun):0.0} pictures a second; a picture takes {busy / pictures:0.0} ms of this thread, {all.TotalMilliseconds / pictures:0.0} ms of all; the longest took {longest:0} ms");
    }

    /// <summary>Draws the present state of the game into a PNG file.</summary>
    public bool Shoot(string file) => Shoot(file, withWidgets: true);

    /// <summary>Draws the present state of the game, or only its scene at the chosen quality, into a PNG file.</summary>
    public bool Shoot(string file, bool withWidgets)
    {
        Follow();
        if (!withWidgets)
            m_scene.DrawBest();
        var isPatient = m_scene.IsPatient;
        m_scene.IsPatient = true;
        // Drawn twice, because the first frame can still lack new glyphs.
        for (var i = 0; i < 2; i++)
        {
            Loop.Display(0, 1);
            Draw(withWidgets);
            if (i == 0)
                Raylib.EndDrawing();
        }
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        bool saved = Raylib.ExportImage(image, file);
        Raylib.UnloadImage(image);
        Raylib.EndDrawing();
        m_scene.IsPatient = isPatient;
        return saved;
    }

    /// <summary>Takes the pictures of models that screens show, and saves them in the source folder in which the program was started.</summary>
    public int ShootModels(string name)
    {
        m_scene.SetQuality(Quality.High, isChosen: true);
        return ModelPictures.Shoot(m_scene, Directory.GetCurrentDirectory(), all: true, name == "all" ? "" : name);
    }

    private void Poll()
    {
        Raylib.PollInputEvents();
        IsClosed |= Raylib.WindowShouldClose();
    }

    private void Present()
    {
        var begun = Raylib.GetTime();
        Draw(withWidgets: true);
        Raylib.EndDrawing(); // also polls for events
        IsClosed |= Raylib.WindowShouldClose();
        (m_drawingBefore, m_lastDrawing) = (m_lastDrawing, Raylib.GetTime() - begun);
        m_scene.KeepPace(m_lastDrawing, counts: m_frame.HasFocus);
        App.IsGraphicReduced = m_scene.IsReduced;
        App.MostGraphicLevel = m_level = m_scene.IsReduced ? (int)m_scene.Quality : (int)Quality.High;
    }

    private void Draw(bool withWidgets)
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(new Raylib_cs.Color(7, 11, 20, 255));
        Drawables.Gather(m_list);
        var isCovered = m_widgets.TakeScreen();
        // The first widgets take long enough for one picture. The scene begins with the next.
        if (!m_widgets.AreFirst || m_scene.IsPatient)
            m_scene.Draw(m_list, Screen.Width, Screen.Height, isCovered && withWidgets);
        if (withWidgets)
            m_widgets.DrawScreen();
    }

    private void Follow()
    {
        m_frame.Follow();
        m_scene.SetQuality((Quality)App.GetGraphicLevel(), App.HasChosenGraphicLevel);
        if (App.MostGraphicLevel > m_level)
            m_scene.ResetPace();
        m_level = App.MostGraphicLevel;
    }

    private void OnSceneSwitched(string name) => m_scene.BeginScene();

    public void Dispose()
    {
        Scenes.Switched -= OnSceneSwitched;
        m_widgets.Dispose();
        m_scene.Dispose();
        m_frame.Dispose();
    }
}
