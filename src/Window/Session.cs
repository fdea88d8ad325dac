using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Server;
using OVMod.Tools;

namespace OVMod.Window;

/// <summary>What every command needs to run the game: the data folder, the log and the local server.</summary>
internal sealed class Session : IDisposable
{
    private readonly string m_wantedPath;
    private string m_dataPath = "";
    private string? m_obstacleId;
    private ScratchFolder? m_scratch;
    private IDisposable? m_lock;

    private Session(Options options, ContentFolder content)
    {
        Options = options;
        Content = content;
        m_wantedPath = options.Data ?? Boot.UsualDataPath;
        Log.ReportCrashes(() => Alert.Tell($"The game has stopped after an error. Your captain is saved; {Path.Combine(m_dataPath, "game.log")} has the details."));
        Log.ToConsole = options.Drive == null;
        ToolComponents.Register();
        if (options.Seed is { } seed)
            GameRandom.SeedBattles(seed);
        if (options.Headless)
            Screen.Resize(options.Width, options.Height);

        // The first line of a drive file can choose an account that has already progressed. The server reads this variable.
        if (options.DriveLines.FirstOrDefault()?.Split('=') is ["# OVMOD_SEED", var outfit])
            Environment.SetEnvironmentVariable("OVMOD_SEED", outfit);
    }

    public Options Options { get; }

    public ContentFolder Content { get; }

    /// <summary>The local server; null when the game uses another server or shows a single scene.</summary>
    public HomeServer? Home { get; private set; }

    /// <summary>Why the data folder cannot be used, as a sentence for the player; null when it can.</summary>
    public string? Obstacle => m_obstacleId is null ? null : Utils.SafeFormat(App.GetLanguageData(m_obstacleId), m_wantedPath);

    /// <summary>
    /// Opens a session. While another game uses the data folder, or it cannot be written, the window can still open to say
    /// so. Without a window this prints the reason and returns null.
    /// </summary>
    public static Session? Open(Options options, ContentFolder content)
    {
        var session = new Session(options, content);
        Language.SetData(Language.ReadBuiltIn());
        session.TakeFolder();
        if (session.Obstacle is null)
            return session;
        Console.Error.WriteLine($"{session.Obstacle} ({session.m_wantedPath}; --data names another folder)");
        if (options is { Drive: null, Headless: false })
        {
            session.m_scratch = new ScratchFolder();
            session.m_dataPath = session.m_scratch.Path;
            return session;
        }
        session.Dispose();
        return null;
    }

    /// <summary>Takes the data folder for this game, and starts the local server on it.</summary>
    private void TakeFolder()
    {
        try
        {
            // A single scene uses no account, so it can run beside a game.
            m_lock = FileLock.TryTake(Path.Combine(m_wantedPath, "game.lock")) ?? (Options.Scene != null ? Stream.Null : null);
            m_obstacleId = m_lock is null ? "GAME_IS_RUNNING" : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            m_obstacleId = "DATA_NOT_WRITABLE";
        }
        if (m_obstacleId != null)
            return;
        m_dataPath = m_wantedPath;
        Log.OpenFile(Path.Combine(m_dataPath, "game.log"));
        if (Options is { Server: null, Scene: null } && BuildSettings.Current.ConfigServer.Length == 0)
            Home = new HomeServer(m_dataPath,
            [
                .. Options.Drive != null || Options.Captain != null ? (string[])["--control", "--fast-battles"] : [],
                .. Options.Seed is { } seed ? (string[])["--luck", $"{seed}"] : [],
            ]);
    }

    /// <summary>Loads the first scene.</summary>
    public void StartGame() => Boot.Start(new BootSettings
    {
        Content = Content,
        DataPath = m_dataPath,
        Server = Options.Server ?? Home?.Address ?? "",
        IsGuest = Options.Server != null,
        IsServerReady = () => Home?.IsReady ?? true,
        ServerFault = () => Obstacle ?? Home?.Fault,
        RestartServer = Retry,
        FindCaptains = () => m_obstacleId is null ? Home?.FindCaptains() : null,
        ChooseCaptain = captain => Home!.ChooseCaptain(captain),
        Debug = Options.Debug,
        Language = Options.Language,
    }, Options.Scene);

    private void Retry()
    {
        if (m_obstacleId != null)
            TakeFolder();
        else
            Home?.Retry();
    }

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
        m_lock?.Dispose();
        m_scratch?.Dispose();
    }
}
