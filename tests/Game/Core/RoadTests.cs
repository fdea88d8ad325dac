/*
 * Follows the game from its first frame through the lobby, restarts, a reset, server trouble and
 * the closing of the window. Each test drives one HeadlessGame through scripts and gives orders to
 * its local server through Control, which must come before the step they are meant to affect.
 * Persistent managers are compared as one string of type names, so a doubled, missing or reordered
 * manager shows up as a difference. HeadlessGame.Until serves both to wait for a condition and,
 * with one that is always false, to let a set time pass.
 */
using System.Diagnostics;
using OVMod.Engine;
using OVMod.Engine.Text;
using OVMod.Network;
using OVMod.Scene;
using PacketDef;

namespace OVMod.Tests.Game.Core;

public sealed class RoadTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for every test case, so no two cases share a game.
    /// </summary>
    private readonly HeadlessGame m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void From_the_first_frame_to_the_lobby_and_after_ten_restarts_there_is_one_of_each_manager()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        var managers = Managers();
        var account = NetworkUserInfo.Instance.UserIdx;
        var memory = 0L;
        FontLibrary.PreloadFallbacks(); // else the first tip with a star reads them, at any time

        for (var i = 0; i < 10; i++)
        {
            // After an even round the game may already stand in an Entry scene, so the wait below
            // needs the old one to recognise the new.
            var before = Scene.Scene.CurInstance;
            App.Restart();
            Assert.True(HeadlessGame.Until(() => Scene.Scene.CurInstance is Entry entry && entry != before), "no restart");
            Assert.Null(PlayerManager.LocalPlayer);
            // Even rounds wait 0, 1, 2, 3 and 4 seconds before the next restart and so interrupt
            // the start at different points. Odd rounds go on into the lobby.
            if (i % 2 == 0)
                HeadlessGame.Until(() => false, i / 2f); // at another moment each time
            else
                m_game.Play("click Go", "wait Tunnel 60", "run 3");
            // Measured in round 1, after its visit to the lobby, so that what is loaded once and
            // kept does not count as growth. Rounds 3, 5, 7 and 9 are the four visits that follow.
            if (i == 1)
                memory = GC.GetTotalMemory(forceFullCollection: true);
        }

        // Compared after four more visits to the lobby.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - memory, long.MinValue, 4 << 20);
        // At one report every ten seconds, a minute holds 5 or 6. A manager left over from an
        // earlier restart would report as well and push the count higher.
        Assert.InRange(ReportsIn(60), 5, 6);
        Assert.Equal(managers, Managers());
        Assert.Equal(account, NetworkUserInfo.Instance.UserIdx);
        Assert.Empty(m_game.Errors);
    }

    /// <summary>How many times the playing time is reported in so many seconds.</summary>
    private static int ReportsIn(float seconds)
    {
        // Counts finished HTTP requests by listening to the activities of System.Net.Http, so the
        // game needs no hook for it. Requests may end on other threads, hence the interlocked
        // addition.
        var reports = 0;
        using var listener = new ActivityListener
        {
            ShouldListenTo = source => source.Name == "System.Net.Http",
            Sample = (ref ActivityCreationOptions<ActivityContext> _) => ActivitySamplingResult.AllData,
            ActivityStopped = request => Interlocked.Add(ref reports, request.GetTagItem("url.full") is string url && url.EndsWith("/contact", StringComparison.Ordinal) ? 1 : 0),
        };
        ActivitySource.AddActivityListener(listener);
        HeadlessGame.Until(() => false, seconds);
        return reports;
    }

    [Fact]
    public void A_launch_into_no_stage_is_played_and_undone_and_time_is_reported_every_ten_seconds()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        Assert.Equal("bgm_lobby", AudioMixer.Main.Music?.Name);
        var catapult = Loop.Find("Sled")!;
        var place = catapult.Position;
        Bus.Send(Message.UPDATE_PREPARED_CHARACTER, PlayerManager.LocalPlayer!.ActiveTeam!.GetMember(0));
        Assert.Single(catapult.Find("Seat")!.Children);

        // The first launch adds 1 and the second tap would add 10, so the final value of 1 proves
        // both that the first callback ran once and that the second never did.
        var launches = 0;
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, () => launches++);
        HeadlessGame.Until(() => false, 0.4f);
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, () => launches += 10); // a second tap during the launch
        Assert.True(catapult.Position.Z > place.Z + 1);
        Assert.True(catapult.Find("BoosterLeft")!.IsActive);
        Assert.True(HeadlessGame.Until(() => launches > 0, 2));
        // The sled must come back to exactly the saved position, or every launch would shift it a
        // little.
        Assert.True(HeadlessGame.Until(() => catapult.Position == place, 2), $"{catapult.Position}");
        Assert.Equal(1, launches);
        Assert.Empty(catapult.Find("Seat")!.Children);

        var total = App.PlayTime;
        // The time since the last report drops below 1 when a new report is made, which must
        // happen within 11 seconds. The half second after it leaves room for the server's answer.
        Assert.True(HeadlessGame.Until(() => App.PlayDeltaTime < 1, 11));
        HeadlessGame.Until(() => false, 0.5f);
        Assert.True(App.PlayTime < total + 10, "the server counts the time that has really passed, not what it is told");
        Assert.Empty(m_game.Errors);
    }

    [Theory]
    [InlineData("set?key=service_status&value=1", "expect Maintenance \"being serviced\"")]
    [InlineData("set?key=service_status&value=2", "expect MessageBox \"new version\"")]
    [InlineData("set?key=service_status&value=9", "expect OptionalMessageBox \"Something went wrong\"")]
    [InlineData("set?key=server_asset&value=http://127.0.0.1:1/", "expect OptionalMessageBox \"Unable to connect to server.\"")]
    public void Whoever_cannot_come_in_is_told_why(string order, string seen)
    {
        m_game.Start();
        // The order is given before the terms are accepted, so that the client meets the changed
        // state on its way in.
        m_game.Control(order);
        m_game.Play("click Accept1", "click Accept2", seen);
    }

    [Fact]
    public void Without_a_server_the_player_is_told_and_a_refused_player_can_try_again()
    {
        m_game.Start();
        // The refusal hits the first attempt only: the second click on Go reaches the name dialog
        // without a further order to the server.
        m_game.Control("refuse?path=player&code=1202");
        m_game.Play("click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go",
            "expect OptionalMessageBox \"Something went wrong\"", "click Yes", "wait Title", "click Go", "wait PLAYER_NAME_DIALOG");

        m_game.KillServer();
        App.Restart();
        // Escape brings up a dialog whose No button reads "Quit", so clicking No is what ends the
        // game.
        m_game.Play("expect OptionalMessageBox \"Unable to connect to server.\"", "key Escape", "expect No \"Quit\"", "click No");
        Assert.True(HeadlessGame.Until(() => Loop.WantsToQuit, 2));
    }

    [Fact]
    public void A_reset_makes_every_manager_anew()
    {
        m_game.Start();
        Assert.True(HeadlessGame.Until(() => App.IsValidInstance));
        var (managers, root) = (Managers(), App.Instance);
        var reset = new Node("Reset").Add<OVResetManager>();
        Assert.EndsWith("001", reset.GetID());
        reset.deleteAll();
        // The reset passes through the empty scene, where the app instance is gone, before a new
        // one is made. The next two checks rely on that order.
        Assert.True(HeadlessGame.Until(() => Scenes.Current.Equals("EmptyScene", StringComparison.OrdinalIgnoreCase)));
        Assert.False(App.IsValidInstance);
        Assert.True(HeadlessGame.Until(() => App.IsValidInstance));
        Assert.NotSame(root, App.Instance);
        // The helper goes before the lists are compared, so that its own component cannot appear
        // among the managers.
        reset.Node.DestroyNow();
        Assert.Equal(managers, Managers());
    }

    /// <summary>
    /// Inactive components are included, so a manager that is merely switched off is still counted.
    /// </summary>
    private static string Managers() => string.Join(' ', Loop.Roots.Where(root => root.IsPersistent)
        .SelectMany(root => root.GetAllBelow<Component>(inactiveToo: true)).Select(component => component.GetType().Name));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Closing_the_window_says_goodbye_and_never_waits_long_for_a_server_that_hangs(bool hangs)
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        if (hangs)
            m_game.Control("delay?path=session&code=20000");
        var user = NetworkUserInfo.Instance;
        // Built before the game quits, while the user's token is still at hand, and sent
        // afterwards to see whether the server accepts it.
        var late = CPacket.PacketToBytes(new REQ_UPDATEOPTION { UserIdx = user.UserIdx, szToken = user.UserToken!, Options = user.Option });
        var url = HttpNetworkManager.GetServerUrl("option");

        var start = Stopwatch.GetTimestamp();
        Loop.TellQuitting();
        // TellQuitting returns only when the goodbye is done or given up, so the time measured
        // here is what the player would wait.
        Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 20, "the end waited for the answer");
        // With a hanging server the goodbye may not have been handled yet, so the token is checked
        // only in the other case.
        if (hangs)
            return;
        using var client = new HttpClient();
        var answer = await (await client.PostAsync(url, new ByteArrayContent(late))).Content.ReadAsByteArrayAsync();
        // The old token is answered as expired, which shows that the goodbye closed the session on
        // the server.
        Assert.Equal(HttpNetworkManager.EXPIRE_TOKEN, CPacket.BytesToStruct<ANS_UPDATEOPTION>(answer).Rtn);
    }
}
