/*
 * Runs the game's chat and mail code against a server that the tests reach, kill and restart
 * through GameClient. A test that needs a live chat logs in and requests the player info before it
 * reads App.CurrentTcpServer, whose port and address the chat connects to. Answers come through
 * callbacks, which Ask turns into plain results by waiting with GameClient.Until. Control makes
 * the server send gifts and lines, which must then turn up in MailSystem and ChannelManager.
 */
using Common;
using HttpRecvData;
using OVMod.Engine;

namespace OVMod.Tests.Server;

/// <summary>Tests the game's chat with the real server.</summary>
public sealed class ChannelTests : IDisposable
{
    private readonly GameClient m_game = new();

    public void Dispose() => m_game.Dispose();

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
        // Both calls must still call back with false; a callback that never comes would stop Ask
        // at "no answer".
        Assert.False(Ask(done => chat.ConnectChattingRoom(8, done)));
        Assert.False(Ask(done => chat.ConnectChannelServer(server.m_port, server.m_address, done)));

        m_game.Restart();
        GameClient.Succeed(m_game.Http.Req_UpdateOption);
        Assert.True(Ask(done => chat.ConnectChannelServer(server.m_port, server.m_address, done)));
        // Room 0 leaves the choice to the server, whereas 7 above was taken as asked.
        Assert.True(Ask(done => chat.ConnectChattingRoom(0, done)));
        Assert.InRange(chat.ChattingRoom, 1u, 998u);
    }

    [Fact]
    public void A_second_connect_answers_the_first()
    {
        var answers = new List<string>();
        ChannelManager.Instance.ConnectChannelServer(1, "127.0.0.1", done => answers.Add($"first {done}"));
        ChannelManager.Instance.ConnectChannelServer(2, "127.0.0.1", done => answers.Add($"second {done}"));
        // Nothing waits before this check, so the second call itself must answer the first, and
        // its own answer must not have come yet.
        Assert.Equal(["first False"], answers);
        Assert.True(GameClient.Until(() => answers.Count == 2));
        Assert.Equal("second False", answers[1]);
    }

    [Fact]
    public void Gifts_are_announced_fetched_and_found_in_the_mail()
    {
        m_game.Login("lucky");
        GameClient.Succeed(m_game.Http.ReqPlayerInfo);
        var server = App.CurrentTcpServer;
        Assert.True(Ask(done => ChannelManager.Instance.ConnectChannelServer(server.m_port, server.m_address, done)));
        var box = new Node("Mail").Add<MailSystem>();
        for (var i = 0; i < 3; i++)
            m_game.Control("gift?key=GAME_POINTS&code=70");
        Assert.True(GameClient.Until(() => box.Count == 3));

        // A gift that has come with the mail list before the game could fetch it is not counted again.
        m_game.Control("gift?key=GAME_POINTS&code=70");
        box.UpdateMailList(null);
        Assert.True(GameClient.Until(() => box.GetMailList().Count == 4));
        // The condition turns true at its 101st check, which gives a late announcement time to
        // arrive; counting the fourth gift twice would make Count 5.
        var ticks = 0;
        GameClient.Until(() => ++ticks > 100);
        Assert.Equal(4u, box.Count);
        Assert.Equal(Enumerable.Repeat(("GAME_POINTS", 70u), 4), box.GetMailList().Select(mail => (mail.szArticleType1, mail.ArticleValue1)));
        m_game.Control("say?value=Fog%20ahead");
        Assert.True(GameClient.Until(() => ChannelManager.Instance.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)!.Exists(l => l.ChatMsg == "Fog ahead")));
    }

    private static bool Ask(Action<Action<bool>> question)
    {
        // Null stands for no answer yet, which a plain bool could not tell from false.
        bool? answer = null;
        question(done => answer = done);
        Assert.True(GameClient.Until(() => answer is not null), "no answer");
        return answer!.Value;
    }
}
