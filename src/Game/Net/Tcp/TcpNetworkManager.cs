namespace OVMod.Network;

[Flags]
public enum ENET_LOCK : uint
{
    NONE = 0,
    ALL = 0xFFFFFFFF,
}

/// <summary>
/// The game's one real-time link: to the chat channel, or to the server of a match. All its events, connects and closes
/// included, go to <see cref="TcpRecvParser"/> as messages, so that they take effect in the game's ticks.
/// </summary>
public sealed class TcpNetworkManager : CSocket
{
    /// <summary>Milliseconds from a call of Connect to the attempt.</summary>
    private const int ConnectDelay = 1000;

    private static readonly Lazy<TcpNetworkManager> s_instance = new(() => new TcpNetworkManager());

    private uint m_netLock;
    private int m_reconnectDelay;
    private volatile bool m_connecting;
    private long m_lastHeard;

    private TcpNetworkManager()
    {
    }

    public static TcpNetworkManager Instance => s_instance.Value;

    /// <summary>While set, nothing is sent but heartbeats.</summary>
    public bool bSendLock { get; set; }

    /// <summary>True while connecting. A close that is reported meanwhile belongs to the link before.</summary>
    public bool IsConnecting => m_reconnectDelay > 0 || m_connecting;

    /// <summary>After this time without a message the server counts as lost. It sends a heartbeat every 10 seconds.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(35);

    public bool IsSilent => IsConnected && Environment.TickCount64 - Volatile.Read(ref m_lastHeard) > Patience.TotalMilliseconds;

    /// <summary>Advances the waiting time before a connect, by milliseconds.</summary>
    public void Update(uint DeltaTime)
    {
        if (m_reconnectDelay <= 0)
            return;
        m_reconnectDelay -= (int)Math.Min(DeltaTime, ConnectDelay);
        if (m_reconnectDelay > 0)
            return;
        m_reconnectDelay = 0;
        Close();
        m_connecting = true;
        base.Connect(Port, Ip);
    }

    public override bool Connect(ushort Port, string Ip)
    {
        this.Port = Port;
        this.Ip = Ip;
        m_reconnectDelay = ConnectDelay;
        return true;
    }

    public void Reconnect() => Reconnect(Port, Ip);

    public void Reconnect(ushort Port, string Ip)
    {
        Close();
        Connect(Port, Ip);
    }

    /// <summary>Ends the link and forgets a connect that has not begun.</summary>
    public void Disconnect()
    {
        m_reconnectDelay = 0;
        Close();
    }

    public override bool Send(byte[] Data, int DataSize) => !bSendLock && base.Send(Data, DataSize);

    public bool Send_NoLock(byte[] Data, int DataSize) => base.Send(Data, DataSize);

    public void NetLock(ENET_LOCK Type) => m_netLock |= (uint)Type;

    public void NetUnLock(ENET_LOCK Type) => m_netLock &= ~(uint)Type;

    public bool IsNetLock() => m_netLock != 0;

    public bool IsNetLock(ENET_LOCK Type) => (m_netLock & (uint)Type) != 0;

    public void ClearNetLock() => m_netLock = 0;

    public bool Req_EnterChannel() => Send(new REQ_ENTERCHANNEL
    {
        Header = Head(_CMD.EREQ_ENTERCHANNEL),
        UserIdx = NetworkUserInfo.Instance.UserIdx,
        szToken = NetworkUserInfo.Instance.UserToken!,
        szName = PlayerManager.LocalPlayer?.Name!,
    });

    public bool Req_ExitChannel() => Send(new REQ_EXITCHANNEL { Header = Head(_CMD.EREQ_EXITCHANNEL) });

    public bool Req_EnterChattingRoom(ushort Room) =>
        Send(new REQ_ENTERCHATTINGROOM { Header = Head(_CMD.EREQ_ENTERCHATTINGROOM), RoomIdx = Room });

    /// <summary>Sends a chat line: to the room, or with a name to that player alone.</summary>
    public bool Req_Chatting(string? UserName, ushort Type, string Msg)
    {
        var writer = new CPacketWriter();
        writer.Write(new REQ_CHATTING { Header = Head(_CMD.EREQ_CHATTING), szName = UserName!, Type = Type, Len = (ushort)Msg.Length });
        writer.WriteString(Msg);
        return Msg.Length <= ushort.MaxValue && Send(writer.Buff!, writer.Size);
    }

    public bool Req_TryMatching(EMATCHING_TYPE Type) =>
        Send(new REQ_TRYMATCHING { Header = Head(_CMD.EREQ_TRYMATCHING), Type = (ushort)Type });

    public bool Req_CancelMatching() => Send(new REQ_CANCELMATCHING { Header = Head(_CMD.EREQ_CANCELMATCHING) });

    public bool Req_EnterInstanceRoom(uint Token) =>
        Send(new REQ_ENTERINSTANCEROOM { Header = Head(_CMD.EREQ_ENTERINSTANCEROOM), Token = Token });

    public bool Req_ExitInstanceRoom() => Send(new REQ_EXITINSTANCEROOM { Header = Head(_CMD.EREQ_EXITINSTANCEROOM) });

    public bool Req_PlayInstanceRoom() => Send(new REQ_PLAYINSTANCEROOM { Header = Head(_CMD.EREQ_PLAYINSTANCEROOM) });

    public bool Req_InstanceRoomUserScore(ulong KillerIdx) =>
        Send(new REQ_INSTANCEROOMUSERSCORE { Header = Head(_CMD.EREQ_INSTANCEROOMUSERSCORE), UserIdx = KillerIdx, State = 1 });

    public bool Syn_InstanceRoomData(byte[] DataArr)
    {
        var writer = new CPacketWriter();
        writer.Write(new SYN_INSTANCEROOMDATA
        {
            Header = Head(_CMD.ESYN_INSTANCEROOMDATA),
            UserIdx = NetworkUserInfo.Instance.UserIdx,
            DataLen = (ushort)DataArr.Length,
        });
        writer.Combine(DataArr);
        return DataArr.Length <= ushort.MaxValue && Send(writer.Buff!, writer.Size);
    }

    protected override bool OnRecv(byte[] Data, int DataSize)
    {
        Volatile.Write(ref m_lastHeard, Environment.TickCount64);
        // The higher codes are notices of the client to itself. A server must not be able to send them.
        if (new CPacketReader(Data, DataSize).Read<PACKET_HEADER>().Cmd < (ushort)_CMD.EMAX_PACKET)
            Hand(Data, DataSize);
        return true;
    }

    protected override void OnConnect(bool bConnected)
    {
        m_connecting = false;
        Volatile.Write(ref m_lastHeard, Environment.TickCount64);
        Hand(new SERVERPACKET_HEADER { Cmd = (ushort)_CMD.EON_CONNECT, Rtn = (ushort)(bConnected ? 1 : 0) });
    }

    protected override void OnClose()
    {
        m_connecting = false;
        Hand(Head(_CMD.EON_CLOSE));
    }

    private static PACKET_HEADER Head(_CMD command) => new() { Cmd = (ushort)command };

    private static void Hand<T>(T message)
        where T : struct
    {
        var bytes = CPacket.PacketToBytes(message);
        Hand(bytes, bytes.Length);
    }

    private static void Hand(byte[] data, int size)
    {
        if (!TcpRecvParser.IsValidInstance)
            return;
        var buffer = CBufferPool.g_Instance.Alloc(size);
        buffer.Add(data.AsSpan(0, size));
        TcpRecvParser.Instance!.AddPacket(buffer);
    }

    private bool Send<T>(T message)
        where T : struct
    {
        var bytes = CPacket.PacketToBytes(message);
        return Send(bytes, bytes.Length);
    }
}
