using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using OVMod.Engine;
using OVMod.Server.RealTime.Battles;

namespace OVMod.Server.RealTime;

/// <summary>Accepts the players' real-time links, closes those that no longer answer, and lists the players who are connected.</summary>
public sealed class TcpDoor : IDisposable
{
    /// <summary>A link is closed when so many heartbeats in a row were not answered.</summary>
    private const int MostMissed = 3;

    /// <summary>A player in a battle gets so many heartbeats for one of the others, because a frozen game holds his opponents up.</summary>
    private const int BattleBeats = 3;

    /// <summary>Newcomers are not sent to a chat room with so many players.</summary>
    private const int FullRoom = 50;

    private readonly TcpListener m_listener;
    private readonly ConcurrentDictionary<ulong, uint> m_chosenRooms = [];
    private readonly List<PlayerLink> m_links = [];
    private Timer? m_heartbeat;
    private volatile bool m_isClosed;
    private int m_beats;

    public TcpDoor(GameServer server, int port)
    {
        Server = server;
        Matchmaker = new Matchmaker(server);
        Radio = new Radio(this);
        m_listener = new TcpListener(IPAddress.Loopback, port);
        m_listener.Start();
    }

    public GameServer Server { get; }

    public Matchmaker Matchmaker { get; }

    public Radio Radio { get; }

    public int Port => ((IPEndPoint)m_listener.LocalEndpoint).Port;

    public TimeSpan Heartbeat { get; init; } = TimeSpan.FromSeconds(10);

    public void Start()
    {
        m_heartbeat = new Timer(_ => Beat(), null, Heartbeat / BattleBeats, Heartbeat / BattleBeats);
        Matchmaker.Start();
        _ = Accept();
    }

    public void Dispose()
    {
        m_isClosed = true;
        m_heartbeat?.Dispose();
        Matchmaker.Dispose();
        m_listener.Dispose();
        foreach (var link in All())
            link.Close();
    }

    /// <summary>The players who have entered the channel.</summary>
    public List<PlayerLink> Players() => [.. All().Where(l => l.User != 0)];

    public void TellAll<T>(T message, string text = "")
        where T : struct
    {
        foreach (var player in Players())
            player.Send(message, text);
    }

    /// <summary>Closes the earlier link of the same window, which may not have noticed yet that it was lost.</summary>
    internal void Enter(PlayerLink link)
    {
        foreach (var old in Players().Where(l => l != link && l.User == link.User && l.Session == link.Session))
            old.Close();
    }

    /// <summary>
    /// The chat room for a player who has just entered the channel. The game then asks for any room, so he joins others,
    /// unless somebody is in that room or he has chosen it himself before.
    /// </summary>
    internal uint FirstRoom(PlayerLink link, uint asked)
    {
        if (m_chosenRooms.TryGetValue(link.User, out var chosen) && chosen == asked)
            return asked;
        var rooms = Players().Where(l => l != link && l.Room != 0).CountBy(l => l.Room).Where(room => room.Value < FullRoom).ToList();
        return rooms.Count == 0 || rooms.Exists(room => room.Key == asked) ? asked : rooms.MaxBy(room => room.Value).Key;
    }

    /// <summary>Remembers the room that a player has chosen. The game asks for it again on the new link of a live battle.</summary>
    internal void ChooseRoom(PlayerLink link, uint room) => m_chosenRooms[link.User] = room;

    internal void Remove(PlayerLink link)
    {
        lock (m_links)
            m_links.Remove(link);
    }

    private PlayerLink[] All()
    {
        lock (m_links)
            return [.. m_links];
    }

    private void Beat()
    {
        var isForAll = Interlocked.Increment(ref m_beats) % BattleBeats == 0;
        foreach (var link in All())
        {
            if (!isForAll && !link.IsInBattle)
                continue;
            if (link.Missed++ >= MostMissed)
                link.Close();
            else
                link.Send(new SYN_HEARTBEAT { Header = { Cmd = (ushort)_CMD.ESYN_HEARTBEAT } });
        }
    }

    private async Task Accept()
    {
        while (!m_isClosed)
        {
            try
            {
                var socket = await m_listener.AcceptSocketAsync();
                socket.NoDelay = true;
                var link = new PlayerLink(this, socket);
                lock (m_links)
                    m_links.Add(link);
                link.Start();
            }
            catch (Exception e) when (e is SocketException or InvalidOperationException)
            {
                if (m_isClosed)
                    return;

                // The usual reason is that the process has no file handles left. The pause lets other links close.
                Log.Warning($"A real-time link was not accepted: {e.Message}");
                await Task.Delay(250);
            }
        }
    }
}
