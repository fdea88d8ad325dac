using System.Net.Sockets;

namespace OVMod.Network;

/// <summary>
/// One open connection for framed messages, used by the game and the server. Any fault closes it for good. The next
/// connection is a new object, so late events of this one cannot disturb it.
/// </summary>
public sealed class FrameLink(Socket socket, IFrameReceiver receiver)
{
    /// <summary>A peer that no longer reads is cut off before its messages fill the memory.</summary>
    private const int MostWaiting = 4 * FrameReader.LargestFrame;

    private readonly Lock m_sendLock = new();
    private readonly FrameReader m_recv = new();
    private CBuffer m_send = new(CTcp.SOCKET_BUFF_SIZE);
    private CBuffer m_sendPost = new(CTcp.SOCKET_BUFF_SIZE);
    private bool m_sending;
    private uint m_sendSeq;
    private int m_closed;

    public bool IsOpen => m_closed == 0;

    public void Start() => _ = Receive();

    /// <summary>Queues one message; false when the link is closed or the message is too large for a frame.</summary>
    /// <param name="spoilt">Changes a bit after the checksum was taken, as a bad line would</param>
    public bool Send(byte[] data, int size, bool spoilt = false)
    {
        if (!IsOpen || size > FrameReader.LargestFrame - FrameReader.HeaderSize)
            return false;
        bool flooded;
        lock (m_sendLock)
        {
            flooded = m_send.Offset > MostWaiting;
            FrameReader.Append(m_send, data, size, ++m_sendSeq);
            if (spoilt)
                m_send.Buff[m_send.Offset - 1] ^= 1;
            if (m_sending && !flooded)
                return true;
            m_sending = true;
        }

        if (flooded)
            Close("The other side does not read.");
        else
            _ = SendWaiting();
        return !flooded;
    }

    /// <summary>Drops what is still unsent and cuts the connection at once.</summary>
    public void Close(string? error = null)
    {
        if (Interlocked.Exchange(ref m_closed, 1) != 0)
            return;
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

    private async Task SendWaiting()
    {
        try
        {
            while (true)
            {
                lock (m_sendLock)
                {
                    if (m_send.Offset == 0)
                    {
                        m_sending = false;
                        return;
                    }

                    (m_send, m_sendPost) = (m_sendPost, m_send);
                }

                for (var sent = 0; sent < m_sendPost.Offset;)
                {
                    var n = await socket.SendAsync(m_sendPost.Buff.AsMemory(sent, m_sendPost.Offset - sent));
                    if (!receiver.OnSent(this, n) || n <= 0)
                    {
                        Close();
                        return;
                    }

                    sent += n;
                }

                m_sendPost.Clear();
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
                var buffer = m_recv.Buffer;
                buffer.Expand(CTcp.SOCKET_BUFF_SIZE);
                var n = await socket.ReceiveAsync(buffer.Buff.AsMemory(buffer.Offset, CTcp.SOCKET_BUFF_SIZE));
                buffer.Offset += n;
                if (n > 0 && m_recv.Take((data, size) => receiver.OnReceived(this, data, size)))
                    continue;
                Close();
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(e.Message);
        }
    }
}

/// <summary>Receives the events of a <see cref="FrameLink"/>, on worker threads.</summary>
public interface IFrameReceiver
{
    /// <summary>Called for each message, which is in the first <paramref name="size"/> bytes. Returning false closes the link.</summary>
    bool OnReceived(FrameLink link, byte[] data, int size);

    bool OnSent(FrameLink link, int size);

    void OnClosed(FrameLink link, string? error);
}

public static class CTcp
{
    /// <summary>The most bytes read at once.</summary>
    public const int SOCKET_BUFF_SIZE = 8192;
}
