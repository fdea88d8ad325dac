using OVMod.Template;

namespace OVMod;

/// <summary>The root of the running program: its servers, its folders, its options, restart and end.</summary>
public partial class App : SystemSingleton<App>
{
    public sealed class HttpServer
    {
        public string m_address = "";
    }

    public sealed class TcpServer
    {
        public string m_address = "";
        public ushort m_port;
    }

    /// <summary>Where game requests go: the login server, and after the server search the game server.</summary>
    public static HttpServer CurrentHttpServer { get; set; } = new();

    /// <summary>The real-time server that the server search found.</summary>
    public static TcpServer CurrentTcpServer { get; set; } = new();

    /// <summary>The folder of everything that the game keeps on this device.</summary>
    public static string DataPath { get; set; } = Boot.UsualDataPath;

    public static string CachePath => DataPath + "/cache";

    /// <summary>Downloaded pictures.</summary>
    public static string InstantPath => DataPath + "/instant";

    public static bool IsDebugMode => IsValidInstance && Instance!.m_debugMode;

    private bool m_debugMode;

    /// <summary>Returns whether the user's download folder holds a folder of this name, which lets testers in during maintenance.</summary>
    public static bool IsDirectoryExists(string? str) =>
        !string.IsNullOrEmpty(str) && !str.Contains("..") && !Path.IsPathRooted(str)
        && Directory.Exists($"{Network.HttpNetworkManager.MarkerFolder}/{str}");

    protected override void Initialize()
    {
        base.Initialize();
        m_debugMode = BuildSettings.Current.Debug;
        Logger.SetLevel(Logger.Level.Error);
        PrepareDirectory();
        CurrentHttpServer = new HttpServer();
        CurrentTcpServer = new TcpServer();
        OVMod.Language.Code = LanguageCode;
        Scene.Entry.ResetStaticFlags();
        (PlayTime, PlayDeltaTime, isPlayTimeInit) = (0, 0, false);
    }

    protected override void OnStart()
    {
        ApplyBGM(false);
        ApplySFX(false);
        ApplyGraphicLevel(true);
        ApplyFPSLevel();
        ApplyNeverSleep(false);
    }

    protected override void OnUpdate() => UCTime.WatchDay();

    private static void PrepareDirectory()
    {
        Directory.CreateDirectory(CachePath);
        Directory.CreateDirectory(InstantPath);
    }
}
