using System.Net.Sockets;
using System.Text;

namespace OVMod.Tests.Support;

/// <summary>A player on the TCP link whose bytes are all written and read by hand.</summary>
public sealed class HandClient(int port) : IDisposable
{
    private readonly TcpClient m_client = new("127.0.0.1", port) { ReceiveTimeout = 10_000 };
    private int m_sent;

    public void Send(HandBytes payload) => m_client.GetStream().Write(HandFrame.Of(++m_sent, payload.Done));

    /// <summary>The next message with this command. Other messages are skipped.</summary>
    public byte[] Wait(int command)
    {
        while (true)
            if (Next() is var message && BitConverter.ToUInt16(message) == command)
                return message;
    }

    public byte[] Next() => Read((BitConverter.ToInt32(Read(12), 0) >>> 8) - 12);

    /// <summary>Enters the channel, and then the room that the player wants.</summary>
    public void Enter(ServerFixture.Player player, int room)
    {
        EnterChannel(player, room);
        Assert.Equal(room, EnterRoom(room));
    }

    /// <summary>Enters the channel and asks for any room. Returns the one in which the server puts the player.</summary>
    public int EnterChannel(ServerFixture.Player player, int room)
    {
        Send(new HandBytes().U16(2).U64(player.Idx).Text(player.Token, 37).Text("forged", 51));
        Assert.Equal(0, BitConverter.ToUInt16(Wait(3), 2));
        return EnterRoom(room);
    }

    private int EnterRoom(int room)
    {
        Send(new HandBytes().U16(7).U32(room));
        var answer = Wait(8);
        Assert.Equal(0, BitConverter.ToUInt16(answer, 6));
        return BitConverter.ToInt32(answer, 2);
    }

    public void Say(string text, string to = "") =>
        Send(new HandBytes().U16(9).Text(to, 51).U16(to.Length > 0 ? 1 : 0).U16(text.Length).Wide(text));

    /// <summary>Waits for a chat message. Returns its sender, its text and the result code.</summary>
    public (string Name, string Text, int Code) Hear()
    {
        var message = Wait(10);
        var name = Encoding.UTF8.GetString(message, 10, 51).TrimEnd('\0');
        return (name, Encoding.Unicode.GetString(message, 67, message.Length - 67), BitConverter.ToUInt16(message, 65));
    }

    public void Dispose() => m_client.Dispose();

    private byte[] Read(int size)
    {
        var bytes = new byte[size];
        m_client.GetStream().ReadExactly(bytes);
        return bytes;
    }
}
