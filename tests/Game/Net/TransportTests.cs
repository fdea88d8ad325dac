/*
 * Drives HttpNetworkManager against a ScriptedServer that answers by a function of the test and
 * records each request in Seen. Serve must come before the first request, since it points the
 * static server address at the script. Answers reach the callbacks while Wait runs the loop, and
 * Keep gathers their result codes in m_results. Most tests compare those codes with the number of
 * requests that the server saw.
 */
using HttpRecvData;
using OVMod.Engine;
using OVMod.Network;

namespace OVMod.Tests.Game.Net;

public sealed class TransportTests : IDisposable
{
    private readonly HttpNetworkManager m_manager;
    private readonly List<ushort> m_results = [];
    private ScriptedServer? m_server;

    public TransportTests()
    {
        Loop.Reset();
        m_manager = new Node("Network").Add<HttpNetworkManager>();
        NetworkUserInfo.Instance.Reset();
        NetworkUserInfo.Instance.UserIdx = 7;
        NetworkUserInfo.Instance.UserToken = "old";
    }

    public void Dispose()
    {
        m_manager.Clear();
        m_server?.Dispose();
    }

    [Fact]
    public void A_path_is_busy_until_its_answer_and_free_inside_the_callback()
    {
        Serve(_ => (200, Code(0)));
        var again = false;
        // The callback does not keep its own result. The one result that Wait counts comes from
        // the inner Send, which is accepted because the path is released before the callback runs.
        Assert.True(Send("mail", r => again = Send("mail")));
        Assert.False(Send("mail"));
        Wait(1);
        Assert.True(again);
        Assert.Equal("/v1/mail", m_server!.Seen[0].Path);
    }

    [Fact]
    public void An_action_waits_behind_a_quiet_request_and_its_double_click_is_not_sent()
    {
        Serve(_ => (200, Code(0)));
        var notSent = 0;
        // This request has no callback and holds the path contact. The first action waits for it
        // and is then sent, while the second finds an equal action waiting and only raises
        // notSent: two requests seen, one not sent.
        m_manager.Send(EHttpVer.POST, "contact", () => [], Decode, null, Quiet: true);
        m_manager.SendAction(() => Send("contact"), () => notSent++);
        m_manager.SendAction(() => Send("contact"), () => notSent++);
        Wait(1);
        Assert.Equal((2, 1), (m_server!.Seen.Count, notSent));
    }

    [Theory]
    [InlineData(0, 4)]
    [InlineData(408, 4)]
    [InlineData(200, 4)] // an answer that cannot be decoded
    [InlineData(500, 1)]
    public void What_fails_is_asked_again_under_one_number_and_then_reported(int status, int attempts)
    {
        Serve(_ => (status, []));
        // The empty body makes Decode throw, so even status 200 counts as a failure worth
        // repeating: one try and three repeats. Status 500 is final at once.
        Send("purchaseproduct");
        Wait(1);
        Assert.Equal([HttpNetworkManager.ERROR], m_results);
        Assert.Equal(attempts, m_server!.Seen.Count);
        // Repeats keep the Id of the first try, so a purchase that is asked for again can be told
        // from a second purchase.
        Assert.Single(m_server.Seen.Select(r => r.Id).Distinct());
    }

    [Fact]
    public void A_fetch_that_fails_is_reported_too()
    {
        Serve(_ => (503, []));
        Assert.True(m_manager.Get(m_server!.Address + "/", "aos/1.0", Decode, Keep));
        Wait(1);
        Assert.Equal([HttpNetworkManager.ERROR], m_results);
    }

    [Fact]
    public void Requests_that_expire_together_share_one_renewal_and_are_all_answered()
    {
        // Code 1102 says that the session has expired. All three requests go out with the token
        // old and get 1102, one renewal stores new, and each is then repeated with its old Id, so
        // mail is seen twice.
        Serve(r => r.Path.EndsWith("/session") ? (200, Session("new", 0)) : (200, Code(Token(r) == "new" ? 0 : 1102)));
        Send("mail");
        Send("friend");
        Send("notice");
        Wait(3);
        Assert.Equal([0, 0, 0], m_results);
        Assert.Equal(1, m_server!.Seen.Count(r => r.Path.EndsWith("/session")));
        Assert.Equal(2, m_server.Seen.Count(r => r.Path.EndsWith("/mail")));
        Assert.Single(m_server.Seen.Where(r => r.Path.EndsWith("/mail")).Select(r => r.Id).Distinct());
    }

    [Fact]
    public void A_refused_renewal_fails_every_waiting_request()
    {
        Serve(r => r.Path.EndsWith("/session") ? (200, Session("", 1100)) : (200, Code(1102)));
        Send("mail");
        Send("friend");
        Wait(2);
        Assert.Equal([HttpNetworkManager.ERROR, HttpNetworkManager.ERROR], m_results);
    }

    [Fact]
    public void A_session_that_never_holds_is_renewed_once_a_request()
    {
        var renewals = 0;
        // Each renewal succeeds, yet the server keeps answering 1102. A request may cause only one
        // renewal; without that limit it would renew and repeat forever.
        Serve(r => r.Path.EndsWith("/session") ? (200, Session($"t{++renewals}", 0)) : (200, Code(1102)));
        Send("mail");
        Wait(1);
        Assert.Equal([HttpNetworkManager.ERROR], m_results);
        Assert.Equal(1, renewals);
    }

    [Fact]
    public void A_broken_decoder_or_callback_costs_nobody_else_the_answer()
    {
        Serve(_ => (200, Code(0)));
        // Three paths, two results: a reports ERROR because its decoder throws, b throws in its
        // callback and keeps nothing, and c gets 0. The codes are sorted because the order of
        // arrival is not fixed.
        m_manager.Send(EHttpVer.POST, "a", () => [], _ => throw new InvalidOperationException(), Keep);
        Send("b", _ => throw new InvalidOperationException());
        Send("c");
        Wait(2);
        Assert.Equal<ushort>([0, HttpNetworkManager.ERROR], m_results.Order());
    }

    [Fact]
    public void The_login_carries_the_push_token_only_when_there_is_a_new_one()
    {
        Serve(_ => (200, new HandBytes().U64(99).U32(5).Text("token", 37).Text("2030-01-01 00:00:00", 33).U16(0).Done));
        m_manager.ReqLogin("guest-é", "", "", null, Keep);
        Wait(1);
        m_manager.ReqLogin("guest-é", "", "", "push", Keep);
        // Wait compares with the total in m_results, so the second login waits for 2.
        Wait(2);
        var password = HttpNetworkManager.GetMd5String("guest-é");
        Assert.Matches("^[0-9a-f]{32}$", password);
        Assert.Equal(new HandBytes().Text("guest-é", 101).Text(password, 101).U8(0).Done, m_server!.Seen[0].Body);
        // The byte after the password tells whether a push token follows; with 0 the body ends
        // there.
        Assert.Equal(new HandBytes().Text("guest-é", 101).Text(password, 101).U8(1).Text("push", 513).Done, m_server.Seen[1].Body);
        Assert.Equal((99ul, "token", 5u), (NetworkUserInfo.Instance.UserIdx, NetworkUserInfo.Instance.UserToken, NetworkUserInfo.Instance.Option));
        Assert.Equal(2030, UCTime.Now.Year);
        // The login has moved the static clock to the server's time, which would otherwise carry
        // over into later tests.
        UCTime.SetOffsetTime(0);
    }

    /// <summary>
    /// The host may come with or without a scheme; it is added only where it is missing, and the
    /// port comes from its own field.
    /// </summary>
    [Theory]
    [InlineData("10.0.0.5", "http://10.0.0.5:8080")]
    [InlineData("http://game", "http://game:8080")]
    public void The_server_search_leads_to_the_game_server(string host, string address)
    {
        Serve(_ => (200, new HandBytes().U8(1).U64(0).U16(8080).Text(host, 101).U16(0).Done));
        m_manager.ReqSearchSessionServer(Keep);
        Wait(1);
        Assert.Equal(address, App.CurrentHttpServer.m_address);
    }

    [Fact]
    public void A_login_answer_cut_anywhere_fails_and_changes_nothing()
    {
        var whole = new HandBytes().U64(99).U32(5).Text("token", 37).Text("", 33).U16(0).Done;
        var length = 0;
        // The function reads length anew for each answer, so one server gives a longer piece in
        // each round. The loop ends before the whole length, so no answer is ever complete.
        Serve(_ => (200, whole[..length]));
        for (; length < whole.Length; length += 7)
        {
            m_results.Clear();
            m_manager.ReqLogin("id", "", "", null, Keep);
            Wait(1);
            Assert.Equal([HttpNetworkManager.ERROR], m_results);
        }

        Assert.Equal("old", NetworkUserInfo.Instance.UserToken);
    }

    private static byte[] Code(int code) => new HandBytes().U16(code).Done;

    private static byte[] Session(string token, int code) => new HandBytes().U64(7).Text(token, 37).U16(code).Done;

    /// <summary>
    /// Works because Send puts nothing but the token into the body.
    /// </summary>
    private static string Token(ScriptedServer.Request request) => System.Text.Encoding.UTF8.GetString(request.Body);

    /// <summary>
    /// Throws for fewer than two bytes, which is how an empty answer becomes one that cannot be
    /// decoded.
    /// </summary>
    private static IRecv Decode(byte[] data) => SRecv.Create(BitConverter.ToUInt16(data));

    private void Keep(IRecv result) => m_results.Add(((SRecv)result).DataRtn);

    private void Serve(Func<ScriptedServer.Request, (int Status, byte[] Body)> answer)
    {
        m_server = new ScriptedServer(answer);
        App.CurrentHttpServer.m_address = m_server.Address;
    }

    /// <summary>
    /// The body is passed as a function so that a repeat after a renewal reads the new token.
    /// </summary>
    private bool Send(string path, ReceiveCallback? callback = null) => m_manager.Send(
        EHttpVer.POST,
        path,
        () => System.Text.Encoding.UTF8.GetBytes(NetworkUserInfo.Instance.UserToken!),
        Decode,
        r =>
        {
            if (callback is null)
                Keep(r);
            else
                callback(r);
        });

    /// <summary>
    /// Goes on while work is pending even if enough results are there, so that one result too many
    /// also fails the exact comparison. After 500 rounds it stops and lets that comparison report
    /// what is missing.
    /// </summary>
    private void Wait(int results)
    {
        for (var i = 0; i < 500 && (m_results.Count < results || PendingWork.IsBusy); i++)
        {
            PendingWork.WaitIdle(1);
            Loop.Frame();
        }

        Assert.Equal(results, m_results.Count);
    }
}
