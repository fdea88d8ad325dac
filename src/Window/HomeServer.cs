using System.Net;
using System.Net.Sockets;
using OVMod.Engine;
using OVMod.Server;

namespace OVMod.Window;

/// <summary>
/// The server that one person plays on. It starts beside the window; one that crashes is started again at the same
/// address, so that the game finds it with its next request.
/// </summary>
internal sealed class HomeServer : IDisposable
{
    /// <summary>A server that ends sooner than this is broken, and starting it over and over helps nobody.</summary>
    private static readonly TimeSpan s_soonest = TimeSpan.FromSeconds(5);

    private const int MostFailures = 3;

    private readonly Lock m_gate = new();
    private readonly string[] m_options;
    private LocalServer? m_server;
    private bool m_isOver;
    private volatile bool m_isReady;

    /// <param name="hasControl">Opens the door through which a driven run can trouble the server</param>
    public HomeServer(string dataPath, bool hasControl)
    {
        var port = FreePort();
        Address = $"http://127.0.0.1:{port}/config/";
        m_options = ["--state", Path.Combine(dataPath, "server.db"), "--port", $"{port}", "--tcp-port", $"{FreePort()}", hasControl ? "--control" : "", hasControl ? "--fast-battles" : ""];
        Directory.CreateDirectory(dataPath);
        var first = new TaskCompletionSource<bool>();
        _ = PendingWork.Track(first.Task); // a driven run waits for it
        _ = Task.Run(() => Keep(first));
    }

    /// <summary>What the game asks for its configuration.</summary>
    public string Address { get; }

    /// <summary>It answers, or has been given up: then the game tells the player.</summary>
    public bool IsReady => m_isReady;

    public bool Control(string order) => m_server?.Control(order) == true;

    public void Dispose()
    {
        lock (m_gate)
        {
            m_isOver = true;
            m_server?.Dispose();
        }
    }

    private async Task Keep(TaskCompletionSource<bool> first)
    {
        for (var failures = 0; failures < MostFailures;)
        {
            var began = DateTime.UtcNow;
            try
            {
                var server = LocalServer.Start(m_options);
                lock (m_gate)
                {
                    if (m_isOver)
                    {
                        server.Dispose();
                        return;
                    }
                    m_server = server;
                }
                _ = server.Address; // waits until it answers
                m_isReady = true;
                first.TrySetResult(true);
                await server.Ended;
            }
            catch (Exception e) when (e is InvalidOperationException or System.ComponentModel.Win32Exception or IOException)
            {
                Log.Error($"Local server: {e.Message}");
            }
            lock (m_gate)
                if (m_isOver)
                    return;
            Log.Warning("The local server has ended; starting it again");
            failures = DateTime.UtcNow - began < s_soonest ? failures + 1 : 0;
        }
        m_isReady = true;
        first.TrySetResult(false);
        Log.Error("The local server does not start");
    }

    private static int FreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
