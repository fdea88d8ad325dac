using Common;
using HttpRecvData;
using OVMod.Engine;

namespace OVMod.Tests.Server;

public sealed class ChatTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    private int Port => fixture.Server.RealTime.Port;

    [Fact]
    public async Task Lines_go_to_the_room_and_whispers_to_one_player()
    {
        var (ann, bob, eve) = (await fixture.Login("ann"), await fixture.Login("bob"), await fixture.Login("eve"));
        const string bobName = "Bobby";
        foreach (var (who, call) in new[] { (ann, "Annie"), (bob, bobName), (eve, "Evelyn") })
            fixture.Server.Store.Work(() => fixture.Server.Accounts.Rename(who.Idx, call));
        using var a = new HandClient(Port);
        using var b = new HandClient(Port);
        using var e = new HandClient(Port);
        a.Enter(ann, 5);
        b.Enter(bob, 5);
        e.Enter(eve, 6);

        a.Say("안녕 [ff0000]red");
        var (name, text, code) = b.Hear();
        Assert.NotEqual("forged", name);
        Assert.Equal(("안녕 [ff0000]red", 0), (text, code));
        Assert.Equal((name, text, 1), a.Hear());

        a.Say("psst", bobName);
        Assert.Equal((name, "psst", 0), b.Hear());
        Assert.Equal((bobName, "psst", 1), a.Hear());
        a.Say("anyone?", "nobody");
        Assert.Equal(1301, a.Hear().Code);

        e.Say("alone");
        Assert.Equal(("alone", 1), (e.Hear() is var heard ? heard.Text : "", heard.Code));
        e.Send(new HandBytes().U16(7).U32(1000));
        Assert.Equal(1300, BitConverter.ToUInt16(e.Wait(8), 6));
    }

    [Fact]
    public void Who_lets_three_heartbeats_go_by_is_dropped()
    {
        using var door = new OVMod.Server.RealTime.TcpDoor(fixture.Server, 0) { Heartbeat = TimeSpan.FromMilliseconds(50) };
        using var client = new HandClient(door.Port);
        door.Start();
        var beats = 0;
        Assert.ThrowsAny<IOException>(() =>
        {
            while (client.Wait(0).Length == 2 && ++beats < 10)
            { }
        });
        // Unread messages are lost with the connection.
        Assert.InRange(beats, 0, 3);
    }

    [Fact]
    public async Task Nobody_enters_with_a_wrong_or_expired_token()
    {
        var player = await fixture.Login("thief");
        using var client = new HandClient(Port);
        client.Send(new HandBytes().U16(2).U64(player.Idx).Text("guess", 37).Text("", 51));
        Assert.Equal(1101, BitConverter.ToUInt16(client.Wait(3), 2));

        fixture.Server.Store.Work(() => fixture.Server.Accounts.ExpireAll());
        client.Send(new HandBytes().U16(2).U64(player.Idx).Text(player.Token, 37).Text("", 51));
        Assert.Equal(1102, BitConverter.ToUInt16(client.Wait(3), 2));
    }

    [Fact]
    public async Task Lines_are_bounded_in_length_words_and_rate()
    {
        var player = await fixture.Login("talker");
        fixture.Server.Store.Work(() => fixture.Server.Accounts.Rename(player.Idx, "Talker"));
        using var client = new HandClient(Port);
        client.Enter(player, 7);

        client.Say(new string('a', 5000));
        Assert.Equal(("Talker", "", 100), client.Hear());
        client.Say("Well, damn.");
        Assert.Equal(("Talker", "", 100), client.Hear());
        for (var i = 0; i < 100; i++)
            client.Say("again");
        Assert.InRange(Enumerable.Range(0, 100).Count(_ => client.Hear().Code == 1), 10, 50);
    }
}

/// <summary>Tests the game's chat with the real server.</summary>
public sealed class ChannelTests : IDisposable
{
    private readonly GameClient m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void Only_a_connected_player_counts_as_on_the_air()
    {
        var (here, away) = (Login("here"), Login("away"));
        Login("me");
        using var link = new HandClient(App.CurrentTcpServer.m_port);
        link.Enter(here, 5);

        Assert.Equal((true, false), (IsOnAir(here), IsOnAir(away)));

        ServerFixture.Player Login(string id)
        {
            m_game.Login(id);
            GameClient.Succeed(done => m_game.Http.ReqPalyerName("Captain" + id, done));
            return new(Network.NetworkUserInfo.Instance.UserIdx, Network.NetworkUserInfo.Instance.UserToken!, 0);
        }

        bool IsOnAir(ServerFixture.Player player) =>
            ((SFriendRecv)GameClient.Succeed(done => m_game.Http.ReqFriendAccept($"{player.Idx}", done))).FriendInfo![0].IsOnAir;
    }

    [Fact]
    public void A_killed_server_leaves_nobody_waiting_and_the_next_one_knows_everybody()
    {
        m_game.Login("me");
        GameClient.Succeed(m_game.Http.ReqPlayerInfo);
        var server = App.CurrentTcpServer;
        var chat = ChannelManager.Instance;

        Assert.True(Ask(done => chat.ConnectChannelServer(server.m_port, server.m_address, done)));
        Assert.True(Ask(done => chat.ConnectChattingRoom(7, done)));
        Assert.Equal(7u, chat.ChattingRoom);
        chat.SendNormalMsg("hello");
        Assert.True(GameClient.Until(() =>
            chat.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)!.Exists(l => l is { bSend: true, ChatMsg: "hello" })));

        m_game.Server.Kill();
        Assert.False(Ask(done => chat.ConnectChattingRoom(8, done)));
        Assert.False(Ask(done => chat.ConnectChannelServer(server.m_port, server.m_address, done)));

        m_game.Restart();
        GameClient.Succeed(m_game.Http.Req_UpdateOption);
        Assert.True(Ask(done => chat.ConnectChannelServer(server.m_port, server.m_address, done)));
        Assert.True(Ask(done => chat.ConnectChattingRoom(0, done)));
        Assert.InRange(chat.ChattingRoom, 1u, 998u);
    }

    [Fact]
    public void A_second_connect_answers_the_first()
    {
        var answers = new List<string>();
        ChannelManager.Instance.ConnectChannelServer(1, "127.0.0.1", done => answers.Add($"first {done}"));
        ChannelManager.Instance.ConnectChannelServer(2, "127.0.0.1", done => answers.Add($"second {done}"));
        Assert.Equal(["first False"], answers);
        Assert.True(GameClient.Until(() => answers.Count == 2));
        Assert.Equal("second False", answers[1]);
    }

    [Fact]
    public void A_gift_is_announced_fetched_and_found_in_the_mail()
    {
        m_game.Login("lucky");
        GameClient.Succeed(m_game.Http.ReqPlayerInfo);
        var server = App.CurrentTcpServer;
        Assert.True(Ask(done => ChannelManager.Instance.ConnectChannelServer(server.m_port, server.m_address, done)));
        var updated = false;
        Bus.Listen(Message.MAIL_UPDATED_LIST, () => updated = true);
        m_game.Control("gift?key=GAME_POINTS&code=70");
        Assert.True(GameClient.Until(() => updated));
        var mails = ((SMailInfoRecv)GameClient.Succeed(m_game.Http.ReqMailList)).MailInfo!;
        Assert.Equal(("GAME_POINTS", 70u), (mails.Single().szArticleType1, mails[0].ArticleValue1));
        m_game.Control("say?value=Fog%20ahead");
        Assert.True(GameClient.Until(() => ChannelManager.Instance.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)!.Exists(l => l.ChatMsg == "Fog ahead")));
    }

    private static bool Ask(Action<Action<bool>> question)
    {
        bool? answer = null;
        question(done => answer = done);
        Assert.True(GameClient.Until(() => answer is not null), "no answer");
        return answer!.Value;
    }
}
