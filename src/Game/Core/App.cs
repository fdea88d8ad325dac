using OVMod.Template;

namespace OVMod;

/// <summary>The root of the running program: its servers, its folders, restart and end.</summary>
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

    /// <summary>Clears the session and starts again with the first scene.</summary>
    public static void Restart() => NotBuilt.Yet();

    public static void Quit() => NotBuilt.Yet();
}
