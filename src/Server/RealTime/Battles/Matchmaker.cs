using System.Diagnostics;
using System.Net;
using System.Security.Cryptography;
using OVMod.Engine;
using OVMod.Server.Api.Player;

namespace OVMod.Server.RealTime.Battles;

/// <summary>
/// Brings players together who look for a real-time battle, and runs their rooms. All of it happens under the store's lock,
/// as every request does, because only one thread at a time may read the reference tables.
/// </summary>
public sealed class Matchmaker(GameServer server) : IDisposable
{
    /// <summary>Seconds that a player waits for others before the computer takes the empty seats.</summary>
    public const int WaitSeconds = 10;

    private const float Tick = 0.05f;

    /// <summary>The most seconds that one step simulates after the server was held up.</summary>
    private const float LongestPause = 0.5f;

    private sealed record Search(PlayerLink Link, ushort Type, double Since);

    private readonly List<Search> m_queue = [];
    private readonly List<BattleRoom> m_rooms = [];
    private Random m_random = new(Dice.Of(nameof(Matchmaker)).Next());
    private Timer? m_timer;
    private long m_lastTick;
    private double m_now;
    private bool m_isStepped;

    /// <summary>How many players look for a match or have a room.</summary>
    public int Busy
    {
        get
        {
            lock (server.Store.Gate)
                return m_queue.Count + m_rooms.Sum(room => room.Seats.Count(seat => seat.Link is not null || seat.IsKept));
        }
    }

    public void Start()
    {
        m_lastTick = Stopwatch.GetTimestamp();
        m_timer = new Timer(_ => OnTimer(), null, TimeSpan.Zero, TimeSpan.FromSeconds(Tick));
    }

    public void Dispose()
    {
        m_timer?.Dispose();
        lock (server.Store.Gate)
        {
            m_queue.Clear();
            m_rooms.Clear();
        }
    }

    /// <summary>
    /// Lets the given time pass at once, for tests. After the first step, time passes only by further steps, and the random
    /// numbers are the same in every run.
    /// </summary>
    public void Step(float seconds)
    {
        lock (server.Store.Gate)
        {
            if (!m_isStepped)
                (m_isStepped, m_random) = (true, new Random(1));
            Advance(seconds);
        }
    }

    private void OnTimer()
    {
        lock (server.Store.Gate)
        {
            var seconds = (float)Stopwatch.GetElapsedTime(m_lastTick).TotalSeconds;
            m_lastTick = Stopwatch.GetTimestamp();
            Advance(m_isStepped ? 0 : Math.Min(seconds, LongestPause));
        }
    }

    private void Advance(float seconds)
    {
        var ticks = Math.Max(1, (int)MathF.Round(seconds / Tick));
        for (var tick = 0; tick < ticks; tick++)
        {
            m_now += seconds / ticks;
            Match();
            foreach (var room in m_rooms)
                Update(room, seconds / ticks);
            m_rooms.RemoveAll(room => room.IsClosed);
        }
    }

    /// <summary>Updates a room. When that fails, only this room closes, which ends the battle for its members.</summary>
    private static void Update(BattleRoom room, float seconds)
    {
        try
        {
            room.Update(seconds);
        }
        catch (Exception e)
        {
            Log.Error($"Battle room in {room.State}", e);
            room.Close();
        }
    }

    /// <summary>Answers a player's message about matches and battle rooms, and ignores any other.</summary>
    public void Answer(PlayerLink link, _CMD command, CPacketReader reader)
    {
        lock (server.Store.Gate)
        {
            var room = m_rooms.Find(room => !room.IsClosed && room.SeatOf(link.User)?.Link == link);
            var seat = room?.SeatOf(link.User);
            switch (command)
            {
                case _CMD.EREQ_TRYMATCHING:
                    Enqueue(link, reader.Read<REQ_TRYMATCHING>().Type);
                    break;
                case _CMD.EREQ_CANCELMATCHING:
                    // A match may have been found while this request was on its way. Then the player keeps his seat.
                    if (seat is null)
                        Forget(link);
                    link.Send(new ANS_CANCELMATCHING { Header = PlayerLink.Head(_CMD.EANS_CANCELMATCHING) });
                    break;
                case _CMD.EREQ_ENTERINSTANCEROOM:
                    var token = reader.Read<REQ_ENTERINSTANCEROOM>().Token;
                    if (m_rooms.Find(wanted => wanted.Token == token)?.Enter(link) != true)
                        link.Send(new ANS_ENTERINSTANCEROOM { Header = PlayerLink.Head(_CMD.EANS_ENTERINSTANCEROOM), Rtn = DEF.DB_NODATA });
                    break;
                case _CMD.EREQ_EXITINSTANCEROOM:
                    room?.Leave(seat!);
                    link.Send(new ANS_EXITINSTANCEROOM { Header = PlayerLink.Head(_CMD.EANS_EXITINSTANCEROOM) });
                    break;
                case _CMD.EREQ_PLAYINSTANCEROOM:
                    if (room?.State == ERTB_STATE.ELOAD)
                        seat!.IsLoaded = true;
                    link.Send(new ANS_PLAYINSTANCEROOM { Header = PlayerLink.Head(_CMD.EANS_PLAYINSTANCEROOM), Rtn = Code(seat?.IsLoaded) });
                    break;
                case _CMD.EREQ_INSTANCEROOMUSERSCORE:
                    var killer = reader.Read<REQ_INSTANCEROOMUSERSCORE>().UserIdx;
                    var isCounted = !reader.IsShort && room?.ReportDeath(seat!, killer) == true;
                    link.Send(new ANS_INSTANCEROOMUSERSCORE { Header = PlayerLink.Head(_CMD.EANS_INSTANCEROOMUSERSCORE), Rtn = Code(isCounted) });
                    break;
                case _CMD.ESYN_INSTANCEROOMDATA:
                    room?.Receive(seat!, new CPacketReader(reader.ReadBytes(reader.Read<SYN_INSTANCEROOMDATA>().DataLen)));
                    break;
            }
        }
    }

    private static ushort Code(bool? isDone) => isDone == true ? DEF.SUCCESS : DEF.DB_NODATA;

    /// <summary>Ends a link's search, and gives up the seat that it has or that is kept for its session. The player's other windows play on.</summary>
    public void Forget(PlayerLink link)
    {
        lock (server.Store.Gate)
        {
            m_queue.RemoveAll(search => search.Link == link);
            foreach (var room in m_rooms)
                if (room.SeatOf(link.User) is { } seat && (seat.Link == link || (seat.IsKept && seat.Session == link.Session)))
                    room.Leave(seat);
        }
    }

    private void Enqueue(PlayerLink link, ushort type)
    {
        var isAllowed = MatchRules.Of(type) is not null && Call.Run(server, link.User, static call => Unlocks.IsOpen(call.Ledger, call.User, "SYSTEM_UNLOCK_PVP_REAL"));
        link.Send(new ANS_TRYMATCHING { Header = PlayerLink.Head(_CMD.EANS_TRYMATCHING), Type = type, Rtn = Code(isAllowed) });
        if (!isAllowed)
            return;
        Forget(link);
        m_queue.Add(new Search(link, type, m_now));
        Match();
    }

    private void Match()
    {
        m_queue.RemoveAll(search => !search.Link.IsOpen);
        for (var at = 0; at < m_queue.Count; at++)
        {
            var first = m_queue[at];
            var seats = 2 * MatchRules.Of(first.Type)!.TeamSize;
            // Nobody meets himself, though he may search in two windows.
            var players = m_queue.Where(search => search.Type == first.Type).Select(search => search.Link).DistinctBy(link => link.User).Take(seats).ToList();
            if (players.Count < seats && m_now - first.Since < WaitSeconds)
                continue;
            m_queue.RemoveAll(search => players.Contains(search.Link));
            Open(first.Type, players);
            // The queue is shorter now, so the search begins again.
            at = -1;
        }
    }

    private void Open(ushort type, List<PlayerLink> players)
    {
        var answer = new ANS_TRYMATCHING { Header = PlayerLink.Head(_CMD.EANS_TRYMATCHING), Type = type, Rtn = DEF.DB_ERROR };
        try
        {
            do
                answer.Token = (uint)RandomNumberGenerator.GetInt32(1, int.MaxValue);
            while (m_rooms.Exists(room => room.Token == answer.Token));
            m_rooms.Add(new BattleRoom(server, answer.Token, type, players, new Random(m_random.Next())));
            answer.Rtn = DEF.SUCCESS_WITHINFO;
        }
        catch (Exception e)
        {
            Log.Error("No battle room", e);
        }

        var address = CPacket.PacketToBytes(new SERVERADDR_INFO { Port = (ushort)server.RealTime.Port, szIp = IPAddress.Loopback.ToString() });
        foreach (var player in players)
            player.Send(answer, address);
    }
}
