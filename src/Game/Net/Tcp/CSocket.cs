using System.Net;
using System.Net.Sockets;

namespace OVMod.Network;

/// <summary>
/// A client socket for framed messages to one server at a time. The callbacks run on worker threads and under the
/// socket's lock, so that connects, messages and closes are told in the order in which they happened.
/// </summary>
public class CSocket : IFrameReceiver
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(15);

    private readonly Lock m_sockLock = new();
    private CancellationTokenSource? m_connecting;
    private FrameLink? m_link;

    public ushort Port { get; protected set; }

    public string Ip { get; protected set; } = "127.0.0.1";

    public string LastError { get; private set; } = "";

    public bool IsConnected
    {
        get
        {
            lock (m_sockLock)
                return m_link is { IsOpen: true };
        }
    }

    /// <summary>Called for each valid message, which is in the first <paramref name="DataSize"/> bytes. Returning false closes the link.</summary>
    protected virtual bool OnRecv(byte[] Data, int DataSize) => true;

    protected virtual bool OnSend(int DataSize) => true;

    protected virtual void OnConnect(bool bConnected)
    {
    }

    protected virtual void OnClose()
    {
    }

    public virtual void Close()
    {
        lock (m_sockLock)
        {
            var link = m_link;
            if (m_connecting is null && link is null)
                return;
            m_connecting?.Cancel();
            m_connecting = null;
            m_link = null;
            link?.Close();
            OnClose();
        }
    }

    /// <summary>Starts to connect and returns at once. <see cref="OnConnect"/> reports the result, even when there is no such host.</summary>
    public virtual bool Connect(ushort Port, string Ip)
    {
        lock (m_sockLock)
        {
            Close();
            this.Port = Port;
            this.Ip = Ip;
            var attempt = m_connecting = new CancellationTokenSource(s_patience);
            _ = Task.Run(() => Open(attempt, Port, Ip));
            return true;
        }
    }

    public virtual bool Send(byte[] Data, int DataSize)
    {
        FrameLink? link;
        lock (m_sockLock)
            link = m_link;
        return link?.Send(Data, DataSize) ?? false;
    }

    bool IFrameReceiver.OnReceived(FrameLink link, byte[] data, int size)
    {
        lock (m_sockLock)
            return m_link == link && OnRecv(data, size);
    }

    bool IFrameReceiver.OnSent(FrameLink link, int size) => OnSend(size);

    void IFrameReceiver.OnClosed(FrameLink link, string? error)
    {
        lock (m_sockLock)
        {
            if (m_link != link)
                return;
            m_link = null;
            LastError = error ?? LastError;
            OnClose();
        }
    }

    private async Task Open(CancellationTokenSource attempt, ushort port, string host)
    {
        Socket? socket = null;
        string? error = null;
        try
        {
            var address = await Resolve(host, attempt.Token);
            socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await socket.ConnectAsync(new IPEndPoint(address, port), attempt.Token);
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException or ArgumentException)
        {
            error = e.Message;
        }

        lock (m_sockLock)
        {
            if (m_connecting != attempt)
            {
                socket?.Dispose();
                return;
            }

            m_connecting = null;
            if (error is null)
            {
                m_link = new FrameLink(socket!, this);
                OnConnect(true);
                m_link?.Start();
                return;
            }

            socket?.Dispose();
            LastError = error;
            Logger.Error(error);
            OnConnect(false);
            OnClose();
        }
    }

    /// <summary>The host's first IPv4 address, or else its first IPv6 address.</summary>
    private static async Task<IPAddress> Resolve(string host, CancellationToken token)
    {
        if (IPAddress.TryParse(host, out var address))
            return address;
        var all = await Dns.GetHostAddressesAsync(host, token);
        return all.FirstOrDefault(a => a.AddressFamily == AddressFamily.InterNetwork)
            ?? all.FirstOrDefault(a => a.AddressFamily == AddressFamily.InterNetworkV6)
            ?? throw new SocketException((int)SocketError.HostNotFound, "AddressList Null");
    }
}
