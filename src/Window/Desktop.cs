using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Rendering;
using OVMod.Window.Render;
using OVMod.Window.Ui;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>The game's window: runs the ticks at their own rate and draws pictures between them at the display's.</summary>
internal sealed class Desktop : IDisposable
{
    private const int MostTicksAPicture = 4;

    private readonly SceneRenderer m_scene;
    private readonly UiDrawer m_widgets;
    private readonly WindowInput m_input;
    private readonly RenderList m_list = new();
    private bool m_minimised;

    public Desktop(Options options, ContentFolder content, bool hidden)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | (hidden ? ConfigFlags.HiddenWindow : 0));
        Raylib.InitWindow(options.Width, options.Height, "OVMod");
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException("No window could be opened");
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(640, 360);
        if (options.Full)
            Raylib.ToggleBorderlessWindowed();
        Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        m_scene = new SceneRenderer(name => content.TryRead("program/shaders:" + Path.GetFileName(name), out var text)
            ? System.Text.Encoding.UTF8.GetString(text.Span)
            : throw new FileNotFoundException($"The shader {name} is missing"), (Quality)App.GetGraphicLevel());
        m_input = new WindowInput();
        m_widgets = new UiDrawer { IsPatient = hidden };
    }

    /// <summary>Plays until the player closes the window or the game quits.</summary>
    public void Run()
    {
        double last = Raylib.GetTime(), owed = 0;
        while (!Loop.WantsToQuit && !Raylib.WindowShouldClose())
        {
            double now = Raylib.GetTime(), passed = now - last;
            last = now;
            Follow();
            var tick = 1.0 / App.TicksPerSecond;
            owed = Math.Min(owed + passed, tick * MostTicksAPicture);
            m_input.Read();
            while (owed >= tick)
            {
                owed -= tick;
                Loop.Tick((float)tick);
            }
            Loop.Display((float)passed, (float)(owed / tick));
            if (m_minimised)
            {
                Raylib.PollInputEvents();
                Thread.Sleep(20);
                continue;
            }
            var begun = Raylib.GetTime();
            Draw();
            Raylib.EndDrawing();
            m_scene.KeepPace(Raylib.GetTime() - begun);
        }
        Loop.TellQuitting();
    }

    /// <summary>Draws the present state into a PNG file.</summary>
    public bool Shoot(string file)
    {
        Follow();
        // Twice: the first picture may still make glyphs and skies that the second one shows.
        for (var i = 0; i < 2; i++)
        {
            Loop.Display(0, 1);
            Draw();
            if (i == 0)
                Raylib.EndDrawing();
        }
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        bool saved = Raylib.ExportImage(image, file);
        Raylib.UnloadImage(image);
        Raylib.EndDrawing();
        return saved;
    }

    /// <summary>Makes the pictures of models that screens show, in the source folder that the program was started in.</summary>
    public int ShootModels(string name)
    {
        m_scene.SetQuality(Quality.High);
        return ModelPictures.Shoot(m_scene, Directory.GetCurrentDirectory(), all: true, name == "all" ? "" : name);
    }

    private void Draw()
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(new Raylib_cs.Color(7, 11, 20, 255));
        Drawables.Gather(m_list);
        m_scene.Draw(m_list, Screen.Width, Screen.Height);
        m_widgets.DrawScreen();
    }

    private void Follow()
    {
        bool minimised = Raylib.IsWindowMinimized();
        if (minimised != m_minimised)
            Loop.TellPaused(m_minimised = minimised);
        if (!minimised)
            Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        m_scene.SetQuality((Quality)App.GetGraphicLevel());
    }

    public void Dispose()
    {
        m_widgets.Dispose();
        m_scene.Dispose();
        Raylib.CloseWindow();
    }
}
