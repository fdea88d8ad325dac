using System.Net.Sockets;
using Encryption;

namespace OVMod.Network;

/// <summary>
/// One open connection that carries framed messages both ways, for the game and for the server. Any fault ends it
/// for good; the next connection is a new object, so nothing late of this one can disturb it.
/// </summary>
public sealed class FrameLink(Socket socket, IFrameReceiver receiver)
{
    public const int HeaderSize = 12;

    /// <summary>The largest real message, a chat line of 65,535 units, takes about half of this.</summary>
    public const int LargestFrame = 256 * 1024;

    /// <summary>A peer that no longer reads is cut off before its messages fill the memory.</summary>
    private const int MostWaiting = 4 * LargestFrame;

    private readonly Lock m_SendLock = new();
    private readonly CBuffer m_Recv = new(2 * CTcp.SOCKET_BUFF_SIZE);
    private CBuffer m_Send = new(CTcp.SOCKET_BUFF_SIZE);
    private CBuffer m_SendPost = new(CTcp.SOCKET_BUFF_SIZE);
    private bool m_Sending;
    private uint m_SendSeq, m_RecvSeq;
    private int m_Closed;

    public bool IsOpen => m_Closed == 0;

    public void Start() => _ = Receive();

    /// <summary>Queues one message; false when the link is closed or the message is too large for a frame.</summary>
    public bool Send(byte[] data, int size)
    {
        if (!IsOpen || size > LargestFrame - HeaderSize) return false;
        bool flooded;
        lock (m_SendLock)
        {
            flooded = m_Send.Offset > MostWaiting;
            Append(m_Send, data, size, ++m_SendSeq);
            if (m_Sending && !flooded) return true;
            m_Sending = true;
        }

        if (flooded) Close("The other side does not read.");
        else _ = SendWaiting();
        return !flooded;
    }

    /// <summary>Drops what is still unsent and cuts the connection at once.</summary>
    public void Close(string? error = null)
    {
        if (Interlocked.Exchange(ref m_Closed, 1) != 0) return;
        try
        {
            socket.LingerState = new LingerOption(true, 0);
            socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            error ??= e.Message;
        }

        socket.Dispose();
        receiver.OnClosed(this, error);
    }

    internal static void Append(CBuffer buffer, byte[] data, int size, uint seq)
    {
        var header = new TCP_HEADER
        {
            Ver = CPacket.TCP_PACKET_HEADER_VER,
            Size = (uint)(size + HeaderSize),
            Crc = CCRC.CRC16(data, size),
            Seq = seq,
        };
        buffer.Expand(size + HeaderSize);
        RecordLayout<TCP_HEADER>.Write(ref header, buffer.Buff, buffer.Offset);
        buffer.Offset += HeaderSize;
        buffer.Add(data.AsSpan(0, size));
    }

    private async Task SendWaiting()
    {
        try
        {
            while (true)
            {
                lock (m_SendLock)
                {
                    if (m_Send.Offset == 0)
                    {
                        m_Sending = false;
                        return;
                    }

                    (m_Send, m_SendPost) = (m_SendPost, m_Send);
                }

                for (var sent = 0; sent < m_SendPost.Offset;)
                {
                    var n = await socket.SendAsync(m_SendPost.Buff.AsMemory(sent, m_SendPost.Offset - sent));
                    if (!receiver.OnSent(this, n) || n <= 0)
                    {
                        Close();
                        return;
                    }

                    sent += n;
                }

                m_SendPost.Clear();
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            receiver.OnSent(this, 0);
            Close(e.Message);
        }
    }

    private async Task Receive()
    {
        try
        {
            while (IsOpen)
            {
                m_Recv.Expand(CTcp.SOCKET_BUFF_SIZE);
                var n = await socket.ReceiveAsync(m_Recv.Buff.AsMemory(m_Recv.Offset, CTcp.SOCKET_BUFF_SIZE));
                m_Recv.Offset += n;
                if (n > 0 && TakeFrames()) continue;
                Close();
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(e.Message);
        }
    }

    /// <summary>Hands on every whole frame; false when one is wrong or the receiver has had enough.</summary>
    private bool TakeFrames()
    {
        while (m_Recv.Offset >= HeaderSize)
        {
            var header = CPacket.BytesToStruct<TCP_HEADER>(m_Recv.Buff);
            if (header.Ver != CPacket.TCP_PACKET_HEADER_VER || header.Size is <= HeaderSize or > LargestFrame) return false;
            if (m_Recv.Offset < header.Size) return true;

            var size = (int)header.Size - HeaderSize;
            m_Recv.Drop(HeaderSize);
            if (CCRC.CRC16(m_Recv.Buff, size) != header.Crc || ++m_RecvSeq != header.Seq) return false;
            if (!receiver.OnReceived(this, m_Recv.Buff, size)) return false;
            m_Recv.Drop(size);
        }

        return true;
    }
}

/// <summary>Who hears of a link's messages. The calls come from worker threads.</summary>
public interface IFrameReceiver
{
    /// <summary>The message stands in the first <paramref name="size"/> bytes; false closes the link.</summary>
    bool OnReceived(FrameLink link, byte[] data, int size);

    bool OnSent(FrameLink link, int size);

    void OnClosed(FrameLink link, string? error);
}

public static class CTcp
{
    /// <summary>The most that one receive asks for.</summary>
    public const int SOCKET_BUFF_SIZE = 8192;
}
