using System.Net;
using System.Net.Sockets;
using Microsoft.Data.Sqlite;
using OVMod.Data;
using OVMod.Engine;

namespace OVMod.Server;

/// <summary>
/// The server that one person plays on. It starts beside the game; one that crashes is started again at the same
/// address, so that the game finds it with its next resend.
/// </summary>
public sealed class HomeServer : IDisposable
{
    private const int MostFailures = 3;

    /// <summary>A server that ends sooner than this after its start counts as a failure.</summary>
    private static readonly TimeSpan s_soonest = TimeSpan.FromSeconds(5);

    private readonly Lock m_gate = new();
    private readonly CaptainFinder m_finder;
    private readonly string[] m_options;
    private LocalServer? m_server;
    private bool m_isDisposed, m_isRunning;
    private string? m_faultTextId;

    /// <param name="options">Further options of <see cref="ServerOptions"/></param>
    public HomeServer(string dataPath, params string[] options)
    {
        var port = FreePort(12000);
        Address = $"http://127.0.0.1:{port}/config/";
        var state = Path.Combine(dataPath, "server.db");
        m_finder = new CaptainFinder(state);
        m_options = ["--state", state, "--port", $"{port}", "--tcp-port", $"{FreePort(16000)}", .. options];
        Start();
    }

    /// <summary>What the game asks for its configuration.</summary>
    public string Address { get; }

    /// <summary>It answers, or has been given up: then <see cref="Fault"/> says why.</summary>
    public bool IsReady
    {
        get
        {
            lock (m_gate)
                return m_isDisposed || m_faultTextId != null || m_isRunning && !m_server!.HasEnded;
        }
    }

    /// <summary>Why it has been given up, as a sentence for the player.</summary>
    public string? Fault => TextTable.Localization(Volatile.Read(ref m_faultTextId));

    /// <summary>Starts a server that has been given up once more.</summary>
    public void Retry()
    {
        if (Interlocked.Exchange(ref m_faultTextId, null) != null)
            Start();
    }

    /// <summary>The captains among whom the player has to choose before he can play; null if he has not.</summary>
    public List<SavedCaptain>? FindCaptains() => m_faultTextId != m_finder.Doubt ? null
        : Attempt(() => m_finder.Find(FirebaseManager.Instance?.SingnInUser?.UserId, FirebaseManager.Ids));

    /// <summary>Goes on with a captain, or without one. Returns false when the disk does not allow it.</summary>
    public bool ChooseCaptain(SavedCaptain? captain) => Attempt(() =>
    {
        m_finder.Choose(captain, FirebaseManager.Instance!.SignIn);
        Retry();
        return true;
    });

    private static T? Attempt<T>(Func<T> work)
    {
        try
        {
            return work();
        }
        catch (Exception e) when (e is SqliteException or StateException or IOException or UnauthorizedAccessException)
        {
            Log.Error("The captains' files", e);
            return default;
        }
    }

    /// <summary>Gives an order through the control door. The order "kill" ends the server as a crash would.</summary>
    public bool Control(string order)
    {
        if (order != "kill")
            return m_server?.Control(order) == true;
        m_server?.Kill();
        return true;
    }

    public void Dispose()
    {
        lock (m_gate)
        {
            if (!m_isDisposed)
                m_server?.Dispose();
            m_isDisposed = true;
        }
    }

    /// <summary>
    /// One of the 4,000 ports from <paramref name="first"/> on. They lie below those that the system gives to outgoing
    /// connections, which could take the port before the server has started.
    /// </summary>
    private static int FreePort(int first)
    {
        for (var attempt = 1; ; attempt++)
        {
            using var listener = new TcpListener(IPAddress.Loopback, attempt < 100 ? first + Random.Shared.Next(4000) : 0);
            try
            {
                listener.Start();
                return ((IPEndPoint)listener.LocalEndpoint).Port;
            }
            catch (SocketException) when (attempt < 100)
            {
                // It is taken; the next attempt draws another.
            }
        }
    }

    /// <summary>Until the server answers, it counts as pending work, so that a driven run waits for it.</summary>
    private void Start()
    {
        PendingWork.Begin();
        _ = Task.Run(KeepRunning);
    }

    private async Task KeepRunning()
    {
        var reason = LocalServer.UnknownFault;
        for (var failures = 0; failures < MostFailures && reason == LocalServer.UnknownFault;)
        {
            var began = Environment.TickCount64;
            try
            {
                m_finder.Compare();
                if (m_finder.Doubt is { } doubt)
                    throw new StateException(doubt);
                await RunOnce();
            }
            catch (Exception e) when (e is StateException or SqliteException or InvalidOperationException or System.ComponentModel.Win32Exception or IOException)
            {
                reason = StateException.ReasonOf(e) ?? reason;
                if (reason == StateException.Damaged)
                    m_finder.Compare(isDamaged: true);
            }
            lock (m_gate)
            {
                m_isRunning = false;
                if (m_isDisposed)
                    break;
            }
            Log.Warning("The local server has ended");
            failures = Environment.TickCount64 - began < s_soonest.TotalMilliseconds ? failures + 1 : 0;
        }
        Volatile.Write(ref m_faultTextId, reason);
        PendingWork.End();
    }

    private async Task RunOnce()
    {
        Task ended;
        LocalServer server;
        lock (m_gate)
        {
            if (m_isDisposed)
                return;
            server = m_server = LocalServer.Start(m_options);
            ended = server.Ended;
        }
        _ = server.Address; // waits until it answers
        lock (m_gate)
            m_isRunning = true;
        PendingWork.End();
        try
        {
            await ended;
        }
        finally
        {
            PendingWork.Begin();
        }
    }
}
