using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Server;
using OVMod.Tools;

namespace OVMod.Window;

/// <summary>What every command needs to run the game: the data folder, the log and the local server.</summary>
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

        // The first line of a drive file can choose an account that has already progressed. The server reads this variable.
        if (options.Drive != null && File.ReadLines(options.Drive).FirstOrDefault()?.Split('=') is ["# OVMOD_SEED", var outfit])
            Environment.SetEnvironmentVariable("OVMOD_SEED", outfit);
        if (options.Server == null && options.Scene == null && BuildSettings.Current.ConfigServer.Length == 0)
            Home = new HomeServer(m_dataPath, options.Drive != null || options.Captain != null ? ["--control", "--fast-battles"] : []);
    }

    public Options Options { get; }

    public ContentFolder Content { get; }

    /// <summary>The local server; null when the game uses another server or shows a single scene.</summary>
    public HomeServer? Home { get; }

    /// <summary>Opens a session. Prints the reason and returns null when the data folder cannot be written or another game uses it.</summary>
    public static Session? Open(Options options, ContentFolder content)
    {
        var dataPath = options.Data ?? Boot.UsualDataPath;
        IDisposable? folderLock;
        try
        {
            // A single scene uses no account, so it can run beside a game.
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

    /// <summary>Closes the game properly and starts it again.</summary>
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
