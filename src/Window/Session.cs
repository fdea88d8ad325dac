using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Tools;

namespace OVMod.Window;

/// <summary>What every command needs around the game: the data folder, the log and the local server.</summary>
internal sealed class Session : IDisposable
{
    private readonly string m_dataPath;

    public Session(Options options, ContentFolder content)
    {
        Options = options;
        Content = content;
        m_dataPath = options.Data ?? Boot.UsualDataPath;
        Log.OpenFile(Path.Combine(m_dataPath, "game.log"));
        Log.ToConsole = options.Drive == null;
        ToolComponents.Register();
        if (options.Seed is { } seed)
            GameRandom.Seed(seed);
        if (options.Headless)
            Screen.Resize(options.Width, options.Height);

        // A drive file may ask in its first line for an account that is further on; the server reads the variable.
        if (options.Drive != null && File.ReadLines(options.Drive).FirstOrDefault()?.Split('=') is ["# OVMOD_SEED", var outfit])
            Environment.SetEnvironmentVariable("OVMOD_SEED", outfit);
        if (options.Server == null && options.Scene == null && BuildSettings.Current.ConfigServer.Length == 0)
            Home = new HomeServer(m_dataPath, hasControl: options.Drive != null);
    }

    public Options Options { get; }

    public ContentFolder Content { get; }

    /// <summary>The game's own server. Null when the game plays on another server or shows a single scene.</summary>
    public HomeServer? Home { get; }

    /// <summary>Loads the first scene.</summary>
    public void StartGame() => Boot.Start(new BootSettings
    {
        Content = Content,
        DataPath = m_dataPath,
        Server = Options.Server ?? Home?.Address ?? "",
        IsServerReady = () => Home?.IsReady ?? true,
        Debug = Options.Debug,
        Language = Options.Language,
    }, Options.Scene);

    public Desktop OpenWindow(bool hidden) => new(Options, Content, hidden);

    public void Dispose() => Home?.Dispose();
}
