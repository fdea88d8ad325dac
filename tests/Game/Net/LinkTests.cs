/*
 * Runs the real client socket against a listener on the loopback address, with the test playing
 * the server. The constructor opens the link, tests write numbered frames into m_peer, and Until
 * runs the game loop until the client has reacted. The network, channel and parser instances are
 * shared, so tests restore the settings they change and Dispose detaches the handler and
 * disconnects.
 */
using System.Net;
using System.Net.Sockets;
using Common;
using OVMod.Engine;
using OVMod.Network;

namespace OVMod.Tests.Game.Net;

/// <summary>Tests the client's TCP link against a server that sends frames written by hand.</summary>
public sealed class LinkTests : IDisposable
{
    private readonly TcpListener m_listener = new(IPAddress.Loopback, 0);
    private readonly TcpClient m_peer;
    private readonly List<ChannelManager.SChatData> m_lines = [];
    /// <summary>
    /// Running number of the last frame built for the client. It is raised before use, so the first
    /// frame carries 1, and frames must be written in the order in which they were built.
    /// </summary>
    private int m_sent;

    public LinkTests()
    {
        Loop.Reset();
        // The node comes first because it carries the parser whose Instance is used below, and
        // OnConnectCall must be set before Reconnect or the report could be missed.
        new Node("Tcp").Add<TcpRecvParser>();
        ChannelManager.Instance.ClearChatMsg();
        ChannelManager.Instance.OnNormalTypeMsg += m_lines.Add;
        m_listener.Start();
        var connected = false;
        TcpRecvParser.Instance!.OnConnectCall += done => connected = done;
        TcpNetworkManager.Instance.Reconnect((ushort)((IPEndPoint)m_listener.LocalEndpoint).Port, "localhost");
        Assert.True(Until(() => connected));
        // Accepting this late is fine: the system completes the connection in the listener's
        // queue, so the client can report success before this call.
        m_peer = m_listener.AcceptTcpClient();
        m_peer.ReceiveTimeout = 10_000;
    }

    public void Dispose()
    {
        ChannelManager.Instance.OnNormalTypeMsg -= m_lines.Add;
        TcpNetworkManager.Instance.Disconnect();
        m_peer.Dispose();
        m_listener.Dispose();
    }

    [Fact]
    public void A_thousand_links_are_opened_and_closed_from_either_side_without_a_hang()
    {
        var socket = new CSocket();
        // One socket is reused for all rounds; the client closes the even ones and the server the
        // odd ones. No frames are run here, so IsConnected has to change without the game loop.
        for (var i = 0; i < 1000; i++)
        {
            socket.Connect((ushort)((IPEndPoint)m_listener.LocalEndpoint).Port, "127.0.0.1");
            using var other = m_listener.AcceptTcpClient();
            Assert.True(SpinWait.SpinUntil(() => socket.IsConnected, 20_000), $"link {i} did not open");
            if (i % 2 == 0)
                socket.Close();
            else
                other.Close();
            Assert.True(SpinWait.SpinUntil(() => !socket.IsConnected, 20_000), $"link {i} did not close");
        }
    }

    [Fact]
    public void Nobody_waits_for_a_room_on_a_server_that_has_fallen_silent()
    {
        var link = TcpNetworkManager.Instance;
        var patience = link.Patience;
        bool? entered = null;
        ChannelManager.Instance.ConnectChattingRoom(7, done => entered = done);
        // A negative patience has already run out, so the pending request is given up at the next
        // check. The old value is restored before the assertion because the manager outlives this
        // test.
        link.Patience = TimeSpan.FromMilliseconds(-1);
        Until(() => entered is not null);
        link.Patience = patience;
        // This fails for null as well, so a callback that never came is caught too.
        Assert.False(entered);
    }

    [Fact]
    public void Heartbeats_come_back_even_through_a_closed_gate()
    {
        TcpNetworkManager.Instance.bSendLock = true;
        Send(new HandBytes().U16(0));
        // 12 bytes of header and the two bytes of message number 0. The echo has running number 1,
        // as the client counts its own frames from the start.
        var echo = new byte[14];
        Assert.True(Until(() => m_peer.Available >= echo.Length));
        m_peer.GetStream().ReadExactly(echo);
        TcpNetworkManager.Instance.bSendLock = false;
        Assert.Equal(HandFrame.Of(1, [0, 0]), echo);
    }

    [Fact]
    public void Strange_messages_are_passed_over()
    {
        var lost = false;
        TcpRecvParser.Instance!.OnConnectCall += done => lost = !done;
        Send(new HandBytes().U16(37).U16(0).U16(0)); // a notice that only the game itself creates
        Send(new HandBytes().U16(38));
        Send(new HandBytes().U16(33).U32(1));
        Send(new HandBytes().U16(999));
        Send(new HandBytes().U16(10).U64(5)); // an incomplete chat message
        Send(Line("gone", text: "x", length: 60_000));
        Send(Line("ann", text: "here"));
        // TCP keeps the order, so once the good line arrives, the strange messages before it have
        // been handled. Single then proves that none of them became a chat line.
        Assert.True(Until(() => m_lines.Count > 0));
        Assert.Equal(("ann", "here", false), (m_lines.Single().UserName, m_lines[0].ChatMsg, m_lines[0].bSend));
        Assert.False(lost);
    }

    [Fact]
    public void Nothing_is_handled_after_the_notice_that_the_server_closes()
    {
        var stream = new MemoryStream();
        stream.Write(Frame(Line("ann", "before")));
        stream.Write(Frame(new HandBytes().U16(1)));
        stream.Write(Frame(Line("ann", "after")));
        // One write carries all three frames, so the last one can already be in the client's
        // buffer when the notice is handled, and it must still be dropped.
        m_peer.GetStream().Write(stream.ToArray());
        Assert.True(Until(() => !TcpNetworkManager.Instance.IsConnected));
        Assert.Equal("before", m_lines.Single().ChatMsg);
    }

    [Fact]
    public void A_lost_link_answers_for_the_server()
    {
        ushort? room = null;
        TcpRecvParser.Instance!.OnAnsEnterChattingRoom += code => room = code;
        m_peer.Close();
        // No room was asked for in this test: the loss of the link alone raises the answer, with
        // ERROR as its code.
        Assert.True(Until(() => room is not null));
        Assert.Equal(HttpNetworkManager.ERROR, room);
        Assert.False(ChannelManager.Instance.SendNormalMsg("anyone?"));
    }

    [Fact]
    public void A_list_keeps_its_latest_lines()
    {
        for (var i = 1; i <= 52; i++)
            ChannelManager.Instance.AddChatMsg(1, 0, false, "ann", $"{i}");
        var kept = ChannelManager.Instance.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)!;
        // Of 52 lines only the first is dropped, which leaves 2 to 52.
        Assert.Equal((51, "2"), (kept.Count, kept[0].ChatMsg));
    }

    /// <summary>
    /// Builds chat message 10. The length field counts characters, not bytes; a length above 0
    /// overrides the true one, to claim more text than follows.
    /// </summary>
    private static HandBytes Line(string name, string text, int length = 0) => new HandBytes()
        .U16(10).U64(5).Text(name, 51).U16(0).U16(length > 0 ? length : text.Length).U16(0).Wide(text);

    private byte[] Frame(HandBytes message) => HandFrame.Of(++m_sent, message.Done);

    private void Send(HandBytes message) => m_peer.GetStream().Write(Frame(message));

    /// <summary>
    /// Runs up to 2000 frames with pauses of 2 ms, so it gives up after 4 seconds or a little more.
    /// The condition is checked once more at the end because the last frame may have fulfilled it.
    /// </summary>
    private static bool Until(Func<bool> holds)
    {
        for (var i = 0; i < 2000 && !holds(); i++)
        {
            Thread.Sleep(2);
            Loop.Frame(0.05f);
        }

        return holds();
    }
}
