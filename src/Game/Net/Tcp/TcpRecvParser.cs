using OVMod.Template;

namespace OVMod.Network;

/// <summary>
/// The game's end of the real-time link. Worker threads put messages into its queue; once a frame it answers all that
/// have come. What somebody waits for is always told: a lost link answers for the server.
/// </summary>
public sealed partial class TcpRecvParser : SystemSingleton<TcpRecvParser>
{
    public const ushort SUCCESS = 0;
    public const ushort SUCCESS_WITHINFO = 1;

    /// <summary>Handles the message at the start of a buffer; false stops the link.</summary>
    private delegate bool RecvFunc(CBuffer Packet);

    private readonly Dictionary<_CMD, RecvFunc> m_RecvMap = [];
    private readonly Queue<CBuffer> m_PacketQueue = new();
    private readonly Queue<CBuffer> m_BackPacketQueue = new();

    /// <summary>Told once: the next connect's result.</summary>
    public event Action<bool>? OnConnectCall;

    /// <summary>Told once: whether the channel let us in.</summary>
    public event Action<bool>? OnAnsEnterChannel;

    /// <summary>Told once: the result code of entering a chat room.</summary>
    public event Action<ushort>? OnAnsEnterChattingRoom;

    /// <summary>Called from any thread.</summary>
    public void AddPacket(CBuffer Packet)
    {
        lock (m_PacketQueue)
            m_PacketQueue.Enqueue(Packet);
    }

    /// <summary>Drops what has come and was not handled yet.</summary>
    public void ClearPacket()
    {
        TakeAll();
        while (m_BackPacketQueue.TryDequeue(out var packet))
            CBufferPool.g_Instance.Free(packet);
    }

    public bool NetworkParser(CBuffer Packet)
    {
        var command = (_CMD)new CPacketReader(Packet.Buff, Packet.Offset).Read<PACKET_HEADER>().Cmd;
        try
        {
            return !m_RecvMap.TryGetValue(command, out var handler) || handler(Packet);
        }
        catch (Exception e)
        {
            Logger.Error($"Message {command}: {e}");
            return true;
        }
        finally
        {
            CBufferPool.g_Instance.Free(Packet);
        }
    }

    protected override void Initialize()
    {
        base.Initialize();
        AddFunc();
    }

    protected override void OnUpdate()
    {
        var link = TcpNetworkManager.Instance;
        link.Update((uint)MathF.Round(GameTime.RealDelta * 1000));
        // A battle and a waiting dialog have no way out but the server's word.
        var isAwaited = Room.IsMatching || Room.IsInRoom || OnAnsEnterChannel is not null || OnAnsEnterChattingRoom is not null;
        if (isAwaited && link.IsSilent)
            link.Close();
        TakeAll();
        var ok = true;
        while (m_BackPacketQueue.TryDequeue(out var packet))
        {
            if (ok)
                ok = NetworkParser(packet);
            else
                CBufferPool.g_Instance.Free(packet);
        }

        if (ok)
            return;
        ClearPacket();
        link.ClearNetLock();
        link.Close();
    }

    private void TakeAll()
    {
        lock (m_PacketQueue)
            while (m_PacketQueue.TryDequeue(out var packet))
                m_BackPacketQueue.Enqueue(packet);
    }

    /// <summary>Tells every listener once; one who listens again while being told waits for the next answer.</summary>
    private static void Tell<T>(ref Action<T>? listeners, T answer)
    {
        var told = listeners;
        listeners = null;
        told?.Invoke(answer);
    }

    /// <summary>Answers everybody who still waits for the server that is no longer there.</summary>
    internal void TellLost()
    {
        Tell(ref OnConnectCall, false);
        Tell(ref OnAnsEnterChannel, false);
        Tell(ref OnAnsEnterChattingRoom, HttpNetworkManager.ERROR);
    }
}
