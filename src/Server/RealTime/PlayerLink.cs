using System.Net.Sockets;
using System.Text;
using OVMod.Data;
using OVMod.Engine;

namespace OVMod.Server.RealTime;

/// <summary>
/// One player's real-time connection. It answers everything about the channel, its chat rooms and whispers, and passes all
/// other messages to the matchmaker.
/// </summary>
public sealed class PlayerLink : IFrameReceiver
{
    private const int LastRoom = 999;

    /// <summary>The longest chat line in characters. The game's input field takes fewer.</summary>
    private const int LongestLine = 200;

    /// <summary>How many chat lines a player may send at once. After that he may send one a second.</summary>
    private const int LinesAtOnce = 10;

    private readonly TcpDoor m_door;
    private readonly FrameLink m_link;
    private double m_lineAllowance = LinesAtOnce;
    private long m_lastLineMilliseconds = Environment.TickCount64;

    public PlayerLink(TcpDoor door, Socket socket)
    {
        m_door = door;
        m_link = new FrameLink(socket, this);
    }

    /// <summary>The player's number; 0 until he has entered the channel.</summary>
    public ulong User { get; private set; }

    public string Name { get; private set; } = "";

    /// <summary>The session with which the player has entered. Each of his windows has its own.</summary>
    public string Session { get; private set; } = "";

    /// <summary>The player's chat room; 0 while he is in none.</summary>
    public uint Room { get; private set; }

    /// <summary>How many heartbeats in a row the game has not sent back.</summary>
    public int Missed { get; set; }

    /// <summary>True while others in a live battle's room depend on the player: from the choice of the units to the end of the fight.</summary>
    public bool IsInBattle { get; set; }

    /// <summary>Until then the radio does not answer this player, in the milliseconds of the system.</summary>
    internal long RadioSilentUntil { get; set; }

    public bool IsOpen => m_link.IsOpen;

    public void Start() => m_link.Start();

    public void Close() => m_link.Close();

    public bool Send<T>(T message, string text = "")
        where T : struct => Send(message, Encoding.Unicode.GetBytes(text));

    public bool Send<T>(T message, byte[] rest)
        where T : struct
    {
        var writer = new CPacketWriter();
        writer.Write(message);
        writer.Combine(rest);
        return m_link.Send(writer.Buff!, writer.Size);
    }

    /// <summary>Sends a heartbeat with a wrong checksum, for tests.</summary>
    public void Garble()
    {
        var heartbeat = CPacket.PacketToBytes(new SYN_HEARTBEAT { Header = Head(_CMD.ESYN_HEARTBEAT) });
        m_link.Send(heartbeat, heartbeat.Length, spoilt: true);
    }

    bool IFrameReceiver.OnSent(FrameLink link, int size) => true;

    void IFrameReceiver.OnClosed(FrameLink link, string? error) => m_door.Remove(this);

    bool IFrameReceiver.OnReceived(FrameLink link, byte[] data, int size)
    {
        var command = (_CMD)new CPacketReader(data, size).Read<PACKET_HEADER>().Cmd;
        var reader = new CPacketReader(data, size);
        try
        {
            if (command == _CMD.ESYN_HEARTBEAT)
                Missed = 0;
            else if (command == _CMD.EREQ_ENTERCHANNEL)
                EnterChannel(reader.Read<REQ_ENTERCHANNEL>());
            else if (User == 0)
                return false;
            else
                Answer(command, reader);
            return !reader.IsShort;
        }
        catch (Exception e)
        {
            Log.Error($"Real-time {command} of {User}", e);
            return false;
        }
    }

    private void Answer(_CMD command, CPacketReader reader)
    {
        switch (command)
        {
            case _CMD.EREQ_EXITCHANNEL:
                Send(new ANS_EXITCHANNEL { Header = Head(_CMD.EANS_EXITCHANNEL) });
                m_door.Matchmaker.Forget(this);
                (User, Room) = (0, 0);
                break;
            case _CMD.EREQ_ENTERCHATTINGROOM:
                EnterRoom(reader.Read<REQ_ENTERCHATTINGROOM>().RoomIdx);
                break;
            case _CMD.EREQ_CHATTING:
                var chat = reader.Read<REQ_CHATTING>();
                var text = reader.ReadUnicode(chat.Len);
                if (reader.IsShort || text.Length == 0)
                    break;
                // The game sends no line that is too long or forbidden, and nobody writes so fast by hand.
                if (text.Length <= LongestLine && !IsForbidden(text) && TakeLineAllowance())
                    Chat(chat, text);
                break;
            default:
                m_door.Matchmaker.Answer(this, command, reader);
                break;
        }
    }

    /// <summary>
    /// Lets the player into the channel when his token is valid. An expired token is refused with a code that makes the game
    /// renew it. The name comes from the account, not from the request.
    /// </summary>
    private void EnterChannel(REQ_ENTERCHANNEL request)
    {
        var accounts = m_door.Server.Accounts;
        var (name, refusal) = m_door.Server.Store.Work(() => accounts.IsValid(request.UserIdx, request.szToken)
            ? (accounts.Name(request.UserIdx), DEF.INVALID_TOKEN)
            : ("", accounts.IsRenewable(request.UserIdx, request.szToken) ? DEF.EXPIRE_TOKEN : DEF.INVALID_TOKEN));
        if (name.Length > 0)
        {
            if (User != 0 && User != request.UserIdx)
                m_door.Matchmaker.Forget(this);
            (User, Name, Session, Room) = (request.UserIdx, name, request.szToken, 0);
            m_door.Enter(this);
        }

        Send(new ANS_ENTERCHANNEL
        {
            Header = { Cmd = (ushort)_CMD.EANS_ENTERCHANNEL, Rtn = name.Length > 0 ? DEF.SUCCESS : refusal },
            UserIdx = request.UserIdx,
            szName = name,
        });
    }

    /// <summary>Only one thread at a time may read the reference tables.</summary>
    private bool IsForbidden(string text)
    {
        lock (m_door.Server.Store.Gate)
            return ForbiddenWordTable.Instance.IsForbidden(text);
    }

    private bool TakeLineAllowance()
    {
        var now = Environment.TickCount64;
        m_lineAllowance = Math.Min(LinesAtOnce, m_lineAllowance + (now - m_lastLineMilliseconds) / 1000.0);
        m_lastLineMilliseconds = now;
        if (m_lineAllowance < 1)
            return false;
        m_lineAllowance--;
        return true;
    }

    private void EnterRoom(uint room)
    {
        var exists = room is >= 1 and <= LastRoom;
        if (exists && Room == 0)
            room = m_door.FirstRoom(this, room);
        else if (exists)
            m_door.ChooseRoom(this, room);
        if (exists)
            Room = room;
        Send(new ANS_ENTERCHATTINGROOM
        {
            Header = Head(_CMD.EANS_ENTERCHATTINGROOM),
            RoomIdx = room,
            Rtn = exists ? DEF.SUCCESS : DEF.INVALID_CHATTINGROOM,
        });
    }

    /// <summary>
    /// Sends a line to everybody in the sender's chat room, or to one player as a whisper. The sender gets it back with the
    /// code SUCCESS_WITHINFO, which marks it as his own; a whisper then carries the receiver's id and name.
    /// </summary>
    private void Chat(REQ_CHATTING request, string text)
    {
        switch ((ECHATTING_TYPE)request.Type)
        {
            case ECHATTING_TYPE.CHATTING_TYPE_NORMAL when Room == 0:
                Line(request.Type, User, Name, "", DEF.INVALID_CHATTINGROOM);
                break;
            case ECHATTING_TYPE.CHATTING_TYPE_NORMAL:
                foreach (var player in m_door.Players().Where(p => p.Room == Room))
                    player.Line(request.Type, User, Name, text, player == this ? DEF.SUCCESS_WITHINFO : DEF.SUCCESS);
                _ = m_door.Radio.Hear(this, text);
                break;
            case ECHATTING_TYPE.CHATTING_TYPE_WHISPER:
                var receivers = m_door.Players().FindAll(p => p.Name.Equals(request.szName, StringComparison.OrdinalIgnoreCase));
                if (receivers.Count == 0)
                {
                    Line(request.Type, User, request.szName, "", DEF.INVALID_CHATTINGUSER);
                    break;
                }

                receivers.ForEach(other => other.Line(request.Type, User, Name, text, DEF.SUCCESS));
                Line(request.Type, receivers[0].User, receivers[0].Name, text, DEF.SUCCESS_WITHINFO);
                break;
        }
    }

    internal void Line(ushort type, ulong user, string name, string text, ushort code) => Send(
        new ANS_CHATTING
        {
            Header = Head(_CMD.EANS_CHATTING),
            UserIdx = user,
            szName = name,
            Type = type,
            Len = (ushort)text.Length,
            Rtn = code,
        },
        text);

    internal static PACKET_HEADER Head(_CMD command) => new() { Cmd = (ushort)command };
}
