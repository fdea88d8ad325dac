using Common;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the way from the start to the lobby with a server that fails.</summary>
public sealed class TroubleTests : IDisposable
{
    private static readonly string[] s_road =
    [
        "server/search", "session", "player", "contact", "achieve", "research", "dailymode", "tutorial", "decal",
        "notice", "attend", "productlist", "watchad/list", "mail",
    ];

    private readonly HeadlessGame m_game = new();
    private readonly InputDriver m_hands = new();

    public void Dispose() => m_game.Dispose();

    [Theory]
    [InlineData("refuse", 1203)]
    [InlineData("drop", 0)]
    [InlineData("delay", 700)]
    public void Whatever_goes_wrong_once_the_player_gets_to_the_lobby(string fault, int code)
    {
        m_game.Start();
        foreach (var path in s_road)
            m_game.Control($"{fault}?path={path}&code={code}");
        Assert.True(HeadlessGame.Until(Insist, 600), Seen());
        HeadlessGame.Until(() => false, 1);
        m_game.Play("click Top/Mail", "wait MAIL_DIALOG");
    }

    /// <summary>The numbers are seconds after the start button; by the last one the lobby is open.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(60)]
    public void A_killed_server_is_told_of_and_once_it_is_back_play_goes_on(float moment)
    {
        m_game.Start();
        m_game.Play("click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go");
        HeadlessGame.Until(() => Insist() && moment < 60, moment);
        m_game.KillServer();
        Assert.True(HeadlessGame.Until(() => Find("Confirm") is not null || Find("Yes") is not null || Insist() && Find("Top/Mail") is { } mail && !m_hands.Click(mail, out _), 120), Seen());
        m_game.ReviveServer();
        Assert.True(HeadlessGame.Until(Insist, 600), Seen());
        // The press that met the dead server may open the mail by itself now.
        Assert.True(HeadlessGame.Until(() => Find("MAIL_DIALOG") is not null || Find("Top/Mail") is { } mail && m_hands.Click(mail, out _) && false), Seen());
    }

    [Fact]
    public void A_list_that_is_refused_on_the_way_to_the_lobby_is_asked_for_again()
    {
        string[] lists = ["achieve", "research", "dailymode", "tutorial", "decal"];
        m_game.Start();
        foreach (var path in lists)
            m_game.Control($"refuse?path={path}&code=100");
        m_game.Play([.. HeadlessGame.ToLobby.TakeWhile(line => !line.StartsWith("wait Tunnel", StringComparison.Ordinal))]);
        foreach (var _ in lists)
            m_game.Play("wait OptionalMessageBox 30", "expect OptionalMessageBox \"Something went wrong\"", "click Yes", "gone OptionalMessageBox");
        m_game.Play("wait Tunnel 60");
    }

    [Fact]
    public void A_garbled_frame_ends_the_link_and_the_next_line_brings_it_back_but_a_lost_server_is_told_once()
    {
        m_game.Start();
        Assert.True(HeadlessGame.Until(Insist, 600), Seen());
        m_game.Play("click Chat", "wait CHAT_DIALOG", "run 1");
        m_game.Control("garble");
        Assert.True(SpinWait.SpinUntil(() => !TcpNetworkManager.Instance.IsConnected, 20_000));
        m_game.Play("click Channel/Say", "type \"Still there?\"", "click Channel/Send");
        Assert.True(HeadlessGame.Until(() => TcpNetworkManager.Instance.IsConnected && WaitingDialog.Instance is null, 600), Seen());
        m_game.Play("click Channel/Send");
        Assert.True(HeadlessGame.Until(() => ChannelManager.Instance.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)![^1].ChatMsg == "Still there?", 600));

        m_game.KillServer();
        HeadlessGame.Until(() => false, 45); // four reports of the playing time fail without a message
        Assert.Empty(Loop.FindAll<MessageBox>());
        HttpNetworkManager.Instance!.ReqProductList(null);
        HttpNetworkManager.Instance.ReqResearchList(null);
        HttpNetworkManager.Instance.ReqTutorialChapter("S01", null);
        m_game.Play("run 10", "gone MessageBox 0", "expect OptionalMessageBox \"could not be saved\"", "click No", "run 1");
        Assert.Single(Loop.FindAll<MessageBox>()); // it leads to a restart, so it comes after the result
    }

    [Fact]
    public void A_crash_of_the_own_server_costs_nothing_and_a_failed_report_can_be_sent_again()
    {
        m_game.StartAtHome();
        m_game.Play(
            "play ways/newcomer.txt", "click LOBBY_DIALOG/Campaign", "wait Marks/Mark", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1",
            "server kill", "click Fight", "wait EPISODE_DIALOG/Ok 30", "click EPISODE_DIALOG/Ok", "wait Controls/Attack 60", "server kill", "run 6", "key F");
        Assert.True(HeadlessGame.Until(Boot.Settings.IsServerReady));
        m_game.Play(
            "server expire", "server refuse?path=session&code=102", // the server's own fault does not end the session
            "server status?path=pvestage&code=500", "server refuse?path=pvestage&code=102&times=2", "gone MessageBox 0",
            "wait OptionalMessageBox 300", "expect OptionalMessageBox \"could not be saved\"", "key Escape", "click Yes",
            "gone OptionalMessageBox", "expect OptionalMessageBox \"could not be saved\"", "click Yes",
            "gone OptionalMessageBox", "expect OptionalMessageBox \"could not be saved\"", "click Yes", "wait PLAY_MISSION_SUCCESS_DIALOG 60");
        AccountAudit.MustAgree(HttpNetworkManager.Instance!, "the battle");
    }

    [Theory]
    [InlineData(1102, "session has ended")]
    [InlineData(100, "was not saved")]
    public void A_result_that_can_never_be_saved_is_not_offered_again(int code, string told)
    {
        m_game.Start();
        m_game.Play("play ways/newcomer.txt", "click LOBBY_DIALOG/Campaign", "wait Marks/Mark", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1",
            "click Fight", "wait EPISODE_DIALOG/Ok 30", "click EPISODE_DIALOG/Ok", "wait Controls/Attack 60", "run 6", "key F");
        m_game.Control("refuse?path=session&code=1101&times=100");
        m_game.Control($"refuse?path=pvestage&code={code}&times=100");
        m_game.Play("wait MessageBox 300", $"expect MessageBox \"{told}\"", "gone OptionalMessageBox 0");
    }

    [Fact]
    public void A_sign_out_leaves_no_line_and_no_preference_of_the_account()
    {
        m_game.Start();
        m_game.Play("play ways/newcomer.txt", "click Chat", "wait CHAT_DIALOG", "run 1");
        Assert.NotEmpty(ChannelManager.Instance.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)!);
        Prefs.SetInt(Prefs.Type.Player, "AUTO_MODE", 1);

        App.SignOut();
        m_game.Play("wait Guest 30");
        Assert.Empty(ChannelManager.Instance.GetChatMsg(ECHATTING_TYPE.CHATTING_TYPE_NORMAL)!);
        Assert.Equal(0, Prefs.GetInt(Prefs.Type.Player, "AUTO_MODE"));
    }

    [Fact]
    public void An_expired_session_is_renewed_before_the_chat_link_opens()
    {
        m_game.Start();
        m_game.Play("play ways/newcomer.txt");
        App.isPlayTimeInit = false; // the reports of the playing time would renew the session first
        m_game.Control("expire");
        bool? isIn = null;
        TcpRecvParser.Instance!.OnAnsEnterChannel += success => isIn = success;

        Assert.True(TcpNetworkManager.Instance.Req_EnterChannel());
        Assert.True(GameClient.Until(() => isIn is not null));
        Assert.True(isIn);
    }

    [Theory]
    [InlineData("http://127.0.0.1:4000/config/", true)]
    [InlineData("http://localhost/config/", true)]
    [InlineData("https://config.example/", false)]
    public void Without_a_network_only_a_server_on_this_machine_can_be_reached(string server, bool isReachable) =>
        Assert.Equal(isReachable, Scene.Entry.IsReachable(server, () => false));

    /// <summary>Presses every button that leads on. Returns true when the lobby can be used.</summary>
    private bool Insist()
    {
        foreach (var name in (string[])["Confirm", "Yes", "Accept1", "Accept2", "Skip", "Guest", "Go", "Submit", "Done", "Plate/Ok", "Take"])
        {
            if (Find(name) is not { } node || node.Get<Toggle>() is { Value: true })
                continue;
            if (name == "Submit" && Find("PLAYER_NAME_DIALOG/Plate/Name") is { } input && m_hands.TextOf(input) != "Okoro")
            {
                m_hands.Click(input, out _);
                m_hands.Type("Okoro");
                return false;
            }
            if (!m_hands.Click(node, out _) && name is "Confirm" or "Yes")
                m_hands.Key("Enter", 0); // another question covers it
            return false;
        }
        return LobbyNavigationDialog.Instance is { IsSequenceCompleted: true }
            && OVUISystem.EnableInput && !ProgressDialog.IsVisible && WaitingDialog.Instance is null;
    }

    private Node? Find(string name) => new DriveScript(m_hands, () => { }, TextWriter.Null).Seen(name);

    private string Seen()
    {
        var text = new StringWriter();
        m_hands.Dump(text);
        return $"{string.Join('\n', m_game.Errors.TakeLast(20))}\n{text}";
    }
}
