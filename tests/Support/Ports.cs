using System.Net;
using System.Net.Sockets;

namespace OVMod.Tests.Support;

/// <summary>
/// Finds ports that no other test process uses. A process reserves a block of ports by listening on the first one. All
/// blocks are below the ports that the system uses for outgoing connections.
/// </summary>
public static class Ports
{
    private const int First = 20000, BlockSize = 100, Blocks = 120;

    private static readonly TcpListener s_block = ReserveBlock();
    private static int s_given;

    /// <summary>The next port of this process's block on which nobody listens.</summary>
    public static int Next()
    {
        var start = ((IPEndPoint)s_block.LocalEndpoint).Port + 1;
        for (var tries = 1; tries < BlockSize; tries++)
        {
            var port = start + Interlocked.Increment(ref s_given) % (BlockSize - 1);
            using var probe = TryListen(port);
            if (probe != null)
                return port;
        }

        throw new InvalidOperationException("Every port of this test process is in use");
    }

    private static TcpListener ReserveBlock() =>
        Enumerable.Range(Environment.ProcessId, Blocks).Select(block => TryListen(First + block % Blocks * BlockSize)).FirstOrDefault(held => held != null)
        ?? throw new InvalidOperationException("Every block of test ports is in use");

    private static TcpListener? TryListen(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException)
        {
            listener.Dispose();
            return null;
        }
    }
}
