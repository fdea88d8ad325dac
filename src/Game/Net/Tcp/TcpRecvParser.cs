using OVMod.Template;

namespace OVMod.Network;

/// <summary>
/// Handles the messages of the real-time link. Worker threads put them into a queue, which is emptied once a tick. When the
/// link is lost, everything that waits for an answer is told so.
/// </summary>
public sealed partial class TcpRecvParser : SystemSingleton<TcpRecvParser>
{
    public const ushort SUCCESS = 0;
    public const ushort SUCCESS_WITHINFO = 1;

    /// <summary>Handles the message at the start of a buffer; false stops the link.</summary>
    private delegate bool RecvFunc(CBuffer Packet);

    private readonly Dictionary<_CMD, RecvFunc> m_recvMap = [];
    private readonly Queue<CBuffer> m_packetQueue = new();
    private readonly Queue<CBuffer> m_backPacketQueue = new();

    /// <summary>Raised with the result of the next connect; then its listeners are removed.</summary>
    public event Action<bool>? OnConnectCall;

    /// <summary>Raised when the channel has let the player in or not; then its listeners are removed.</summary>
    public event Action<bool>? OnAnsEnterChannel;

    /// <summary>Raised with the result code of entering a chat room; then its listeners are removed.</summary>
    public event Action<ushort>? OnAnsEnterChattingRoom;

    /// <summary>Adds a received message to the queue. Any thread may call it.</summary>
    public void AddPacket(CBuffer Packet)
    {
        lock (m_packetQueue)
            m_packetQueue.Enqueue(Packet);
    }

    /// <summary>Drops what has come and was not handled yet.</summary>
    public void ClearPacket()
    {
        TakeAll();
        while (m_backPacketQueue.TryDequeue(out var packet))
            CBufferPool.g_Instance.Free(packet);
    }

    public bool NetworkParser(CBuffer Packet)
    {
        var command = (_CMD)new CPacketReader(Packet.Buff, Packet.Offset).Read<PACKET_HEADER>().Cmd;
        try
        {
            return !m_recvMap.TryGetValue(command, out var handler) || handler(Packet);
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
        // A live battle and a waiting dialog end only by a message of the server, so they must not wait for a silent one.
        var isAwaited = Room.IsMatching || Room.IsInRoom || OnAnsEnterChannel is not null || OnAnsEnterChattingRoom is not null;
        if (isAwaited && link.IsSilent)
            link.Close();
        TakeAll();
        var ok = true;
        while (m_backPacketQueue.TryDequeue(out var packet))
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
        lock (m_packetQueue)
            while (m_packetQueue.TryDequeue(out var packet))
                m_backPacketQueue.Enqueue(packet);
    }

    /// <summary>Calls all listeners and removes them. One that listens again meanwhile waits for the next answer.</summary>
    private static void Tell<T>(ref Action<T>? listeners, T answer)
    {
        var told = listeners;
        listeners = null;
        told?.Invoke(answer);
    }

    /// <summary>Tells everything that waits for an answer that the link is lost.</summary>
    internal void TellLost()
    {
        Tell(ref OnConnectCall, false);
        Tell(ref OnAnsEnterChannel, false);
        Tell(ref OnAnsEnterChattingRoom, HttpNetworkManager.ERROR);
    }
}
