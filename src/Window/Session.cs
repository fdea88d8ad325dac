using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Server;
using OVMod.Tools;

namespace OVMod.Window;

/// <summary>What every command needs around the game: the data folder, the log and the local server.</summary>
internal sealed class Session : IDisposable
{
    private readonly string m_dataPath;
    private readonly IDisposable m_lock;

    private Session(Options options, ContentFolder content, string dataPath, IDisposable folderLock)
    {
        Options = options;
        Content = content;
        m_dataPath = dataPath;
        m_lock = folderLock;
        var logFile = Path.Combine(m_dataPath, "game.log");
        Log.OpenFile(logFile);
        Log.ReportCrashes($"The game has stopped after an error. Your captain is saved; {logFile} has the details.");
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
            Home = new HomeServer(m_dataPath, options.Drive != null || options.Captain != null ? ["--control", "--fast-battles"] : []);
    }

    public Options Options { get; }

    public ContentFolder Content { get; }

    /// <summary>The game's own server. Null when the game plays on another server or shows a single scene.</summary>
    public HomeServer? Home { get; }

    /// <summary>Null, after a sentence on the console, when the data folder cannot be written or another game is using it.</summary>
    public static Session? Open(Options options, ContentFolder content)
    {
        var dataPath = options.Data ?? Boot.UsualDataPath;
        IDisposable? folderLock;
        try
        {
            // A single scene has no captain, so any number of them may be open beside a game.
            folderLock = FileLock.TryTake(Path.Combine(dataPath, "game.lock")) ?? (options.Scene != null ? Stream.Null : null);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Console.Error.WriteLine($"The game cannot write in its data folder {dataPath}. Check the folder's rights and the disk's free space, or name another with --data.");
            return null;
        }
        if (folderLock != null)
            return new Session(options, content, dataPath, folderLock);
        Console.Error.WriteLine($"The game is already running with the data folder {dataPath}. Close it first, or name another folder with --data.");
        return null;
    }

    /// <summary>Loads the first scene.</summary>
    public void StartGame() => Boot.Start(new BootSettings
    {
        Content = Content,
        DataPath = m_dataPath,
        Server = Options.Server ?? Home?.Address ?? "",
        IsServerReady = () => Home?.IsReady ?? true,
        ServerFault = () => Home?.Fault,
        RestartServer = () => Home?.Retry(),
        Debug = Options.Debug,
        Language = Options.Language,
    }, Options.Scene);

    /// <summary>Ends the game as closing it would, and starts it anew.</summary>
    public void RestartGame()
    {
        Loop.TellQuitting();
        Loop.Reset();
        StartGame();
    }

    public Desktop OpenWindow(bool hidden) => new(Options, Content, hidden);

    public void Dispose()
    {
        Home?.Dispose();
        m_lock.Dispose();
    }
}
