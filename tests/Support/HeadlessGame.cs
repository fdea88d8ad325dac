using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Server;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Support;

/// <summary>The whole game without a window, with its own data folder and server.</summary>
public sealed class HeadlessGame : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-core-");
    private readonly string m_dataBefore = App.DataPath;
    private readonly string[] m_options;
    private LocalServer? m_server;
    private HomeServer? m_home;

    /// <param name="seed">What the account begins with</param>
    /// <param name="options">Further options of the server</param>
    public HeadlessGame(string seed = "taught", params string[] options)
    {
        m_options =
        [
            "--state", Path.Combine(m_folder.FullName, "server.db"), "--control", "--fast-battles", "--seed", seed, .. options,
            "--port", $"{Ports.Next()}", "--tcp-port", $"{Ports.Next()}",
        ];
        Loop.Reset();
        // Another test may have left its own rows in the tables.
        Data.TableManager.Clear();
        PlayerManager.Clear();
        PlayerManager.ClearPvPTeamInfo();
        PlayerManager.ClearPvPTagInfo();
        Log.Written += OnWritten;
    }

    /// <summary>The lines that lead a new player to the lobby.</summary>
    public static string[] ToLobby =>
    [
        "click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go",
        "wait PLAYER_NAME_DIALOG", "click Name", "type Okoro", "click Submit", "wait HAND_TYPE_SELECT_DIALOG", "click Done",
        "wait Tunnel 60", "run 1",
    ];

    /// <summary>The folder of the journeys. Parts that several journeys share are in its folder "ways".</summary>
    public static string Journeys
    {
        get
        {
            for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
                if (Directory.Exists(Path.Combine(at.FullName, "tests", "Journeys")))
                    return Path.Combine(at.FullName, "tests", "Journeys");
            throw new DirectoryNotFoundException("tests/Journeys");
        }
    }

    public List<string> Errors { get; } = [];

    /// <summary>The address of the game's server, for other players.</summary>
    public string Address => m_server!.Address;

    public string DataPath => Path.Combine(m_folder.FullName, "data");

    public static ContentFolder Content => ContentFolder.Locate() ?? throw new InvalidOperationException("The content is not built");

    /// <summary>Starts the game with its first scene, or with another one for tests that need only managers.</summary>
    public void Start(string? scene = null)
    {
        m_server ??= LocalServer.Start(m_options);
        Boot.Start(new BootSettings { Content = Content, DataPath = DataPath, Server = m_server.ConfigurationAddress }, scene);
    }

    /// <summary>Starts the game like the program, with a server that stores its state in the data folder and restarts after a crash.</summary>
    public void StartAtHome()
    {
        m_home?.Dispose();
        var home = m_home = new HomeServer(DataPath, m_options[2..^4]);
        Boot.Start(new BootSettings
        {
            Content = Content,
            DataPath = DataPath,
            Server = home.Address,
            IsServerReady = () => home.IsReady,
            ServerFault = () => home.Fault,
            RestartServer = home.Retry,
            FindCaptains = home.FindCaptains,
            ChooseCaptain = home.ChooseCaptain,
        });
    }

    /// <summary>Ends a game that was started with <see cref="StartAtHome"/>, and its server.</summary>
    public void QuitAtHome()
    {
        Loop.TellQuitting();
        Loop.Reset();
        m_home?.Dispose();
        m_home = null;
    }

    /// <summary>Kills the server.</summary>
    public void KillServer() => m_server!.Kill();

    /// <summary>Starts the server again with its stored state.</summary>
    public void ReviveServer() => _ = (m_server = LocalServer.Start(m_options)).Address;

    /// <summary>Sends an order to the server's control door.</summary>
    public void Control(string order) => Assert.True(m_server!.Control(order), order);

    /// <summary>
    /// Runs the game until a condition is true, for so many game seconds at most. Game time passes as fast as possible, but
    /// waits for answers.
    /// </summary>
    public static bool Until(Func<bool> holds, float seconds = 60)
    {
        for (float t = 0; t < seconds && !holds(); t += 0.04f)
            DriveScript.HeadlessFrame(0.04f);
        return holds();
    }

    /// <summary>Plays lines of a journey.</summary>
    public void Play(params string[] lines)
    {
        var said = new StringWriter();
        var script = new DriveScript(new InputDriver(), () =>
        {
            Loop.TellQuitting();
            Loop.Reset();
            Start();
        }, said)
        {
            Folder = Journeys,
            Server = order => m_home?.Control(order) ?? m_server!.Control(order),
            Later = static seconds => UCTime.SetOffsetTime((UCTime.AfterSeconds(seconds) - SystemClock.UtcNow).TotalSeconds),
        };
        if (script.Play(lines))
            return;
        new InputDriver().Dump(said);
        Assert.Fail($"{said}\n{string.Join('\n', Errors)}");
    }

    public void Dispose()
    {
        Log.Written -= OnWritten;
        Loop.TellQuitting();
        Loop.Reset();
        m_server?.Dispose();
        m_home?.Dispose();
        App.DataPath = m_dataBefore;
        m_folder.Delete(recursive: true);
    }

    private void OnWritten(LogLevel level, string text)
    {
        if (level == LogLevel.Error || text.Contains("Invalid configure key", StringComparison.Ordinal))
            lock (Errors)
                Errors.Add(text);
    }
}
