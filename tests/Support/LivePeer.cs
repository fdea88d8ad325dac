using static System.BitConverter;

namespace OVMod.Tests.Support;

/// <summary>A player of live battles whose bytes are all written and read by hand.</summary>
public sealed class LivePeer : IDisposable
{
    public const int Team = 0, Duel = 1;
    public const int Move = 0, Attack = 1, Skill = 2, Hit = 4, Die = 5, Revival = 6;

    private readonly ServerFixture.Player m_player;
    private readonly int m_port;
    private HandClient m_link = null!;

    public LivePeer(string address, int port)
    {
        m_player = Task.Run(() => ServerFixture.Login(address, Guid.NewGuid().ToString())).Result;
        m_port = port;
        Connect();
    }

    /// <summary>A second window of the same captain, which has a session of its own.</summary>
    public LivePeer(LivePeer captain, string session)
    {
        m_player = captain.m_player with { Token = session };
        m_port = captain.m_port;
        Connect();
    }

    public ulong Idx => m_player.Idx;

    public uint Token { get; private set; }

    public int Side { get; private set; }

    public void Connect()
    {
        m_link?.Dispose();
        m_link = new HandClient(m_port);
        m_link.Enter(m_player, 1);
    }

    public void Dispose() => m_link.Dispose();

    public void Send(HandBytes message) => m_link.Send(message);

    public byte[] Wait(int command) => m_link.Wait(command);

    /// <summary>
    /// All messages that the server has sent so far. When this returns, the server has also handled everything that was sent
    /// to it.
    /// </summary>
    public List<byte[]> Heard()
    {
        Send(new HandBytes().U16(7).U32(1));
        var heard = new List<byte[]>();
        while (m_link.Next() is var message && ToUInt16(message) != 8)
        {
            if (ToUInt16(message) == 0)
                Send(new HandBytes().U16(0));
            else
                heard.Add(message);
        }

        return heard;
    }

    public void Search(int type)
    {
        Send(new HandBytes().U16(11).U16(type));
        Assert.Equal(0, ToUInt16(Wait(12), 8));
    }

    public void AwaitMatch()
    {
        var answer = Wait(12);
        Assert.Equal((121, 1, m_port), (answer.Length, (int)ToUInt16(answer, 8), (int)ToUInt16(answer, 18)));
        Token = ToUInt32(answer, 2);
    }

    /// <summary>Enters the room on a new connection, as the game does. Returns false when the room refuses.</summary>
    public bool Enter(uint? token = null)
    {
        Connect();
        Send(new HandBytes().U16(16).U32(token ?? Token));
        var answer = Wait(17);
        Side = ToUInt16(answer, 6);
        return ToUInt16(answer, 8) == 0;
    }

    public void Loaded()
    {
        Send(new HandBytes().U16(22));
        Assert.Equal(0, ToUInt16(Wait(23), 2));
    }

    /// <summary>Sends room data, optionally in another player's name.</summary>
    public void Tell(int state, int type, HandBytes record, ulong? sender = null) =>
        Send(new HandBytes().U16(32).U64(sender ?? Idx).U16(record.Done.Length + 4).U16(state).U16(type).Raw(record.Done));

    public void Tell(int type, HandBytes record) => Tell(3, type, record);

    public void ReportDeath(ulong killer) => Send(new HandBytes().U16(28).U64(killer).U8(1));

    public static HandBytes MoveTo(float x, float z, float seconds = 0.2f) => new HandBytes().U64(0).U64(0).F32(x, 0, z, seconds);

    public static HandBytes Deed(float x = 0, string technique = "", int pressed = 0, ulong target = 0) =>
        new HandBytes().Text(technique, 65).F32(x, 0, 0, 0, 0, 0).U8(pressed).U64(target).U64(target == 0 ? 0u : 1u);

    public static HandBytes Life(long life, int damage, string buff = "") => new HandBytes().U32(life).U32(damage).U8(0).U8(0).F32(0, 2, 0).Text(buff, 65);
}

public static class Messages
{
    public static List<byte[]> Of(this List<byte[]> heard, int command) => heard.FindAll(message => ToUInt16(message) == command);

    public static int[] States(this List<byte[]> heard) => [.. heard.Of(24).Select(message => (int)ToUInt16(message, 2))];

    /// <summary>The room data of a state, with the ids of their senders.</summary>
    public static List<(ulong From, int Type, byte[] Record)> Data(this List<byte[]> heard, int state) =>
        [.. heard.Of(32).Where(message => ToUInt16(message, 12) == state).Select(message => (ToUInt64(message, 2), (int)ToUInt16(message, 14), message[16..]))];

    public static int Winner(this List<byte[]> heard) => ToUInt16(heard.Of(31).Single(), 2);
}
