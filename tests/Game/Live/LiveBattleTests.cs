/*
 * Drives the game headlessly against a running server and checks what a live battle looks like
 * from one player's side. The constructor signs in and walks to the arena; from there "click
 * RTB_FOA" starts a search, after which the tests poll the singleton behind Room with
 * HeadlessGame.Until, because its state changes only while frames run. Opponent brings in a second
 * player who speaks the network protocol directly, so a test can send single messages and read
 * those the game sends. With such a peer the order is fixed: wait for ELOAD, call Loaded, then
 * wait for the start banner to come and go.
 */
using Common;
using OVMod.Engine;
using OVMod.Engine.Navigation;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.Server.RealTime.Battles;
using OVMod.Tools.Driving;
using OVMod.UI;
using static System.BitConverter;

namespace OVMod.Tests.Game.Live;

/// <summary>Tests live battles with the whole game and a server whose rooms use the game's time.</summary>
public sealed class LiveBattleTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");
    private readonly InputDriver m_hands = new();
    /// <summary>
    /// Read before a test can change it. The network manager is a singleton, so Dispose must put
    /// this value back or the next test would inherit a changed patience.
    /// </summary>
    private readonly TimeSpan m_patience = TcpNetworkManager.Instance.Patience;

    public LiveBattleTests()
    {
        m_game.Start();
        // A missing constant logs only a warning, so warnings are switched on.
        Assert.True(HeadlessGame.Until(() => App.IsValidInstance));
        Logger.SetLevel(Logger.Level.Warn);
        m_game.Play("play ways/veteran.txt", "each step?code=40", "click Arena", "run 1");
    }

    private static RtBManager Room => RtBManager.Instance;

    /// <summary>
    /// Null while there is no member info or no entity on the field, so tests ask again at each
    /// poll instead of keeping the entity.
    /// </summary>
    private static Entity.Character? Own => Room.MyInfo?.CharEntity;

    /// <summary>
    /// The first enemy is enough in a duel. It becomes null some time after a death and is set
    /// again by the revival, so a reference kept across a death would be stale.
    /// </summary>
    private static Entity.Character? Foe => Room.GetEnemyTeamMemberInfo().FirstOrDefault()?.CharEntity;

    public void Dispose()
    {
        TcpNetworkManager.Instance.Patience = m_patience;
        m_game.Dispose();
    }

    /// <summary>
    /// Plays a whole duel in three stages: stand still until the computer scores, wait for the
    /// revival, then fight until the result. The start positions are compared as team and seat, so
    /// index 4 stands for Ring.Start(1, 1).
    /// </summary>
    [Fact]
    public void A_duel_against_the_computer_is_a_fight_for_both()
    {
        var chatRoom = ChannelManager.Instance.ChattingRoom;
        m_game.Play("click RTB_FOA", "wait RTB_MISSION_START 90", "gone RTB_MISSION_START 60");
        // The floor and the start positions must be the same as on the server.
        Assert.Equal(Enumerable.Range(0, 6).Select(at => Ring.Start(at / 3, at % 3)), Room.PlayScene!.Participant!.m_spawnPosition.Select(spot => spot.WorldPosition));
        // Steps of 0.1 radians give 63 points around the ring, and the navigation area must find
        // floor near each of them.
        for (var angle = 0f; angle < MathF.Tau; angle += 0.1f)
            Assert.True(NavArea.Current!.Sample(new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * Ring.Radius, 0.3f, out _));
        // A player who does nothing is defeated, and then revived with full life.
        Assert.True(HeadlessGame.Until(() => Room.EnemyTeamScore == 1, 120));
        // Until then the camera follows the winner.
        Assert.True(HeadlessGame.Until(() => Own?.IsLive() != true && Room.PlayScene.m_cameraAnchor!.IsFocused, 4));
        Assert.True(HeadlessGame.Until(() => Own is { } unit && unit.Life == unit.MaxLife, 10));
        // Fight returns true in each case, so it runs once per poll for its key presses and
        // Room.IsResult alone ends the loop. With the operands swapped, it would not steer until
        // the battle was over.
        Assert.True(HeadlessGame.Until(() => Fight() && Room.IsResult, 320));

        // Both members are taken while the room still holds them, because the unit is checked
        // again after the return to the lobby.
        var (me, computer) = (Room.MyInfo!, Room.GetEnemyTeamMemberInfo().Single());
        Assert.True(me.Kill > 0);
        // A side scores by the deaths of the other: with 3 kills and 2 deaths the score must be 3
        // to 2.
        Assert.Equal((Room.MyTeamScore, Room.EnemyTeamScore), (computer.Death, me.Death));
        var unit = me.Unit!;
        // The expected outcome follows from the player's own counts, since the fight is not
        // scripted: 3 kills and 2 deaths give Won, 2 and 2 give Drawn.
        m_game.Play($"wait Ledger/{(me.Kill > me.Death ? "Won" : me.Kill < me.Death ? "Lost" : "Drawn")} 20", "run 1", "key Enter", "wait LOBBY_DIALOG 60");
        Assert.Equal(chatRoom, ChannelManager.Instance.ChattingRoom);
        // The unit died at least once in this battle, so this shows that battle damage does not
        // stay with it in the lobby.
        Assert.True(unit is { IsDie: false, IsInAction: false } && unit.StatController.Life == unit.StatController.MaxLife);
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void Two_players_see_each_other_fight_and_the_one_who_stays_wins()
    {
        using var peer = Opponent();
        Assert.True(HeadlessGame.Until(() => Room.RtBState == (ushort)ERTB_STATE.ELOAD, 60));
        peer.Loaded();
        m_game.Play("wait RTB_MISSION_START 60", "gone RTB_MISSION_START 60");
        // The peer searched first, which leaves the second team to this player.
        Assert.Equal(1, Room.MyTeam);
        var me = Room.MyInfo!.UserIdx;
        var told = new List<byte[]>();
        // Adds what the peer has heard since the last call and then decodes the whole list.
        // Messages therefore stay findable in later calls, even if an earlier poll was looking for
        // something else.
        List<(ulong From, int Type, byte[] Record)> Told()
        {
            told.AddRange(peer.Heard());
            return told.Data(3);
        }

        // The second team sees the scene from the other side. For both, "ahead" leads to the centre.
        m_game.Play("key W 0.5", "gone NOTIFICATION");
        // A live battle can't stop for one player. Neither half a second without focus nor the
        // Escape key may bring up a notification or the pause dialog, and the wait of 0 lets
        // neither pass by closing in time.
        Loop.TellFocus(false);
        m_game.Play("run 0.5", "gone NOTIFICATION 0");
        Loop.TellFocus(true);
        m_game.Play("key Escape", "gone PLAY_PAUSE_DIALOG 0");
        // The peer must learn of the run from a Move record sent by this player, whose float at
        // byte 24 has dropped below 5.5.
        Assert.True(HeadlessGame.Until(() => Told().Exists(data => data.From == me && data.Type == LivePeer.Move && ToSingle(data.Record, 24) < 5.5f), 10));
        // The two numbers arrive as X and Z. This puts the peer close enough to the centre for the
        // attack that follows to pick it as its target.
        peer.Tell(LivePeer.Move, LivePeer.MoveTo(0, 1.5f));
        Assert.True(HeadlessGame.Until(() => Vector3.Distance(Foe!.GetPosition(), new Vector3(0, 0, 1.5f)) < 0.6f, 20));

        // A hit takes life only when the victim's own client says so.
        m_game.Play("run 3", "key Space 2");
        Assert.Equal(Foe!.MaxLife, Foe.Life);
        // Byte 89 is 1 for a pressed attack and 0 for a released one. The eight bytes from 90 on
        // hold the target's user id.
        Assert.Contains(Told(), data => data.Type == LivePeer.Attack && data.Record[89] == 1 && ToUInt64(data.Record, 90) == peer.Idx);
        // The attack is repeated in each poll until this game answers with a Hit of its own. That
        // record starts with the life left, followed by the change at byte 4, which must be
        // negative.
        Assert.True(HeadlessGame.Until(() =>
        {
            peer.Tell(LivePeer.Attack, LivePeer.Deed(float.NegativeInfinity, pressed: 1, target: me));
            return Told().Exists(data => data.Type == LivePeer.Hit && ToInt32(data.Record, 4) < 0 && ToUInt32(data.Record) < Own!.MaxLife);
        }, 30));
        // The peer decides its own death, in the same layout: 0 life left after a loss of 100.
        // ReportDeath names the killer, and that earns this player the point expected below.
        peer.Tell(LivePeer.Hit, LivePeer.Life(0, -100));
        peer.ReportDeath(me);
        peer.Tell(LivePeer.Die, LivePeer.Deed());
        m_game.Play("expect Points/Ours \"001\"", "run 5");
        Assert.Null(Foe);
        peer.Tell(LivePeer.Revival, LivePeer.Deed());
        Assert.True(HeadlessGame.Until(() => Foe is { Life: > 0 }, 20));

        // Leaves in the middle of the battle. The using declaration disposes the peer once more at
        // the end, so its Dispose must bear a second call.
        peer.Dispose();
        m_game.Play("wait Ledger/Won 60", "wait Foe1/Gone");
        // A result that nobody confirms closes by itself.
        m_game.Control("step?code=90000");
        m_game.Play("wait LOBBY_DIALOG 60");
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void The_others_are_told_when_a_guard_is_lowered()
    {
        using var peer = Opponent();
        // Clicks through the units until the one in the room is a defender, and so needs an
        // account that owns one. The short run lets the choice reach MyInfo, which the condition
        // reads. It must happen before the loading starts.
        for (var i = 0; Room.MyInfo!.Unit?.Reference!.Vocation != "DEFENDER"; i++)
            m_game.Play($"click Unit{i}", "run 0.3");
        Assert.True(HeadlessGame.Until(() => Room.RtBState == (ushort)ERTB_STATE.ELOAD, 60));
        peer.Loaded();
        m_game.Play("wait RTB_MISSION_START 60", "gone RTB_MISSION_START 60", "run 1", "key Shift 1");

        var told = new List<byte[]>();
        Assert.True(HeadlessGame.Until(() =>
        {
            told.AddRange(peer.Heard());
            // Apart from moves, exactly two messages may arrive, in this order: the
            // characteristic, then the release. The list only grows, so one extra message makes
            // the pattern fail for good.
            return told.Data(3).FindAll(data => data.Type != LivePeer.Move) is [{ Type: (int)RtBManager.EPLAY_SYN.CHARACTERISTIC }, { Type: LivePeer.Attack } release] && release.Record[89] == 0;
        }, 10));
    }

    [Fact]
    public void A_room_is_left_when_the_other_drops_the_server_falls_silent_or_the_loading_takes_too_long()
    {
        // Opponent returns with both players in the room, so disposing the peer at once is a
        // player who drops out before the battle.
        Opponent().Dispose();
        m_game.Play("gone RTB_INFO_DIALOG 30", "wait RTB_FOA", "run 3", "click RTB_FOA", "wait RTB_INFO_DIALOG 60");
        // Any silence is longer than a negative patience, so the game gives the connection up
        // without a real wait. The value is restored before the next search, which would otherwise
        // fail in the same way.
        TcpNetworkManager.Instance.Patience = TimeSpan.FromMilliseconds(-1);
        m_game.Play("wait Confirm", "gone RTB_INFO_DIALOG", "click Confirm");
        TcpNetworkManager.Instance.Patience = m_patience;
        m_game.Play("click RTB_FOA", "wait RTB_INFO_DIALOG 60");
        Assert.True(HeadlessGame.Until(() => Room.RtBState == (ushort)ERTB_STATE.ELOAD, 60));
        m_game.Control("step?code=31000");
        m_game.Play("wait Confirm 60", "expect MessageBox \"closed\"", "click Confirm", "wait LOBBY_DIALOG 60");
    }

    [Theory]
    [InlineData("matching")]
    [InlineData("moving")]
    [InlineData("room")]
    [InlineData("launch")]
    [InlineData("battle")]
    public void A_killed_server_leaves_nobody_stuck(string moment)
    {
        m_game.Play("click RTB_FOA", "wait Matching");
        // Waits for the moment at which the server dies. "matching" has no arm of its own: the
        // default is true at once, because the script above has already seen the search begin.
        Assert.True(HeadlessGame.Until(() => moment switch
        {
            "moving" => ChannelManager.Instance.IsConnecting,
            "room" => Room is { IsInRoom: true, RtBState: (ushort)ERTB_STATE.EREADY } && Find("RTB_INFO_DIALOG") is not null,
            "launch" => Room is { IsInRoom: true, RtBState: (ushort)ERTB_STATE.ELOAD },
            "battle" => Room.PlayScene is { PlayTime: > 2 },
            _ => true,
        }, 120));
        m_game.KillServer();
        Assert.True(HeadlessGame.Until(() => Room is { IsMatching: false, IsInRoom: false }, 60));
        Assert.True(HeadlessGame.Until(() => Find("Confirm") is not null || Find("Notice") is not null, 60), "The player is not told");

        // The player presses every button that leads on, and can then search again.
        m_game.ReviveServer();
        // Presses one button per round, the first in the list that is visible and takes the click.
        // Dialog buttons come before the screens behind them, and the loop ends only when a new
        // search is running.
        Assert.True(HeadlessGame.Until(() =>
        {
            if (Room.IsMatching && Find("Matching") is not null)
                return true;
            foreach (var name in (string[])["Confirm", "Yes", "Skip", "Guest", "Go", "RTB_FOA", "Arena"])
                if (Find(name) is { } node && m_hands.Click(node, out _))
                    break;
            return false;
        }, 300));
        Assert.Null(WaitingDialog.Instance);
    }

    /// <summary>For one frame, runs towards the enemy and attacks. Releases all keys when the battle is over.</summary>
    private static bool Fight()
    {
        // Stays zero when the battle is over or either unit is missing. Each key below is then
        // wanted up, which is how all of them get released.
        var way = !Room.IsResult && Own is { } own && Foe is { } foe ? foe.GetPosition() - own.GetPosition() : Vector3.Zero;
        var isFar = way.Length() > 1.8f;
        // Steers by world axes with a dead zone of 0.4. An enemy at (-1, 0, 3) holds W and A, one
        // at (0.3, 0, 3) only W, and one within 1.8 only Space.
        foreach (var (key, isDown) in (ReadOnlySpan<(Key, bool)>)
            [(Key.W, isFar && way.Z > 0.4f), (Key.S, isFar && way.Z < -0.4f), (Key.D, isFar && way.X > 0.4f), (Key.A, isFar && way.X < -0.4f), (Key.Space, !isFar && way != Vector3.Zero)])
        {
            // Acts only on a change, so a key that is still wanted stays held over many frames
            // instead of being pressed anew.
            if (isDown && !Keyboard.IsDown(key))
                Keyboard.Press(key);
            else if (!isDown && Keyboard.IsDown(key))
                Keyboard.Release(key);
        }

        return true;
    }

    /// <summary>Another player who searches for a duel first, and is in the same room now.</summary>
    private LivePeer Opponent()
    {
        // The peer must search before the click for the teams to be fixed, but can wait for its
        // match only after it, since the match needs both players.
        var peer = new LivePeer(m_game.Address, App.CurrentTcpServer.m_port);
        peer.Search(LivePeer.Duel);
        m_game.Play("click RTB_FOA");
        peer.AwaitMatch();
        Assert.True(peer.Enter());
        m_game.Play("wait RTB_INFO_DIALOG 60");
        Assert.True(HeadlessGame.Until(() => Room.GetEnemyTeamMemberInfo().Count > 0, 10));
        Assert.Equal(peer.Idx, Room.GetEnemyTeamMemberInfo().Single().UserIdx);
        return peer;
    }

    /// <summary>
    /// Only looks: the script gets a step that does nothing and a writer that drops its output.
    /// Null means that no such node is seen.
    /// </summary>
    private Node? Find(string name) => new DriveScript(m_hands, () => { }, TextWriter.Null).Seen(name);
}
