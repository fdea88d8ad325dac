/*
 * Plays one long story in a headless game: a won stage, the selection of the next, a paid revival,
 * two defeats. Enter leads from the lobby into a battle by its requests, the download, Play.Stage
 * and then the message to enter the field. The steps build on each other: the first victory
 * selects the second stage, and the advice at the end names a stage won earlier. m_game.Play runs
 * scripted clicks and waits, while HeadlessGame.Until runs the loop until a condition holds or the
 * time is up.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Instance;
using OVMod.Network;
using OVMod.Scene;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class StageTests : IDisposable
{
    private readonly HeadlessGame m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_stage_is_won_phase_by_phase_reported_and_followed_by_the_next_which_can_be_lost()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        GameRandom.Seed(5);
        var first = StageTable.Instance.Find("100101")!;
        var scene = Enter(first);
        Assert.Same(first, scene.StageInfo);
        Assert.Null(Play.Stage);
        scene.Participant!.SetControlType(Entity.ControlType.AI);

        var phases = new List<int>();
        Assert.True(HeadlessGame.Until(() =>
        {
            // Notes each phase once, when it is first seen in play, so the list also proves their
            // order and that none was skipped.
            if (scene.IsPhasePlaying && !phases.Contains(scene.Phase))
                phases.Add(scene.Phase);
            // From the third phase on the clock is at least HTime + 1; before that, Max with 0
            // leaves it as it is. The record below then has a Badge of 2.
            scene.PlayTime = Math.Max(scene.PlayTime, phases.Count > 2 ? first.HTime + 1 : 0); // too slow for three badges
            return !scene.IsPlaying;
        }, 300), $"still in phase {scene.Phase}");
        Assert.Equal("clear", scene.CurStateName);
        Assert.Equal([0, 1, 2], phases);
        Assert.True(HeadlessGame.Until(() => DialogManager.IsOpen("PLAY_MISSION_SUCCESS_DIALOG"), 20), "no result");
        Assert.Equal(2u, PlayRecordManager.FindRecord(first)!.Badge);
        m_game.Play("wait Place2/Star", "run 1", "gone Place3/Star");

        // In the lobby the next stage is selected.
        m_game.Play("run 3", "click Next", "wait Tunnel 60");
        var second = StageTable.Instance.NextStage(first)!;
        Assert.Same(second, Play.Stage);

        scene = Enter(second);
        // Read before the first fall, so that the comparison after the defeat covers the revival
        // as well.
        var gold = PlayerManager.LocalPlayer!.GamePoints;
        scene.Participant!.GetActivatedCharacterEntity()!.OnDeath();
        // A refused revival shows the offer again. During a paid one the battle's clock must not run.
        m_game.Play("wait PLAY_CHARACTER_DIE_DIALOG", "run 1", "key Escape", "run 1", "server refuse?code=100", "click Plate/Cash", "wait Notice", "gone Notice", "wait Plate/Cash", "run 1");
        m_game.Play("server cut?code=0", "click Plate/Cash", "run 0.1");
        // Taken shortly after the click that pays, and compared once RevivalCount has risen, with
        // a tolerance of 0.1.
        var clock = scene.PlayTime;
        Assert.True(HeadlessGame.Until(() => scene.Participant.RevivalCount == 1));
        Assert.Equal(clock, scene.PlayTime, 0.1);

        m_game.Play("run 1");
        scene.Participant.GetActivatedCharacterEntity()!.OnDeath();
        m_game.Play("wait OPTIONAL_MESSAGE_BOX_EX", "run 1", "key Escape", "run 1", "click Foot/Close"); // who wants to pause has not given up
        Assert.True(HeadlessGame.Until(() => scene.CurStateName == "fail", 5), scene.CurStateName);
        Bus.Send(Message.LEVEL_CLEAR); // only the first result counts
        m_game.Play("wait PLAY_RESULT_FAILED_DIALOG 20");
        Assert.False(PlayRecordManager.IsCompleted(second));
        Assert.Equal(gold, PlayerManager.LocalPlayer.GamePoints);
        m_game.Play("run 1", "click Done", "wait Tunnel 60");
        Assert.Null(Play.Stage);

        // The advice names a stage that was won.
        Enter(second);
        Bus.Send(Message.LEVEL_FAILED);
        m_game.Play("wait PLAY_RESULT_FAILED_DIALOG 20", "run 1", "expect Advice \"Earth 1\"");
        Assert.Empty(m_game.Errors);
    }

    /// <summary>Starts a stage from the lobby and returns its running battle.</summary>
    private static Adventure Enter(Stage stage)
    {
        var player = PlayerManager.LocalPlayer!;
        player.TeamTable!.Prepare(stage);
        var answers = 0;
        // A success adds 1 and a failure 100, so three successes give exactly 3, while one refusal
        // ends the wait at once with 100 or more and fails the check.
        void Count(IRecv answer) => answers += answer.isSuccess ? 1 : 100;
        HttpNetworkManager.Instance!.ReqPvERecord(Count);
        HttpNetworkManager.Instance.ReqPveStart(stage, player.PreparedTeam!, null, Count);
        AssetDownloader.Instance!.Download(stage.Episode, null, null, isDone => answers += isDone ? 1 : 100);
        Assert.True(HeadlessGame.Until(() => answers >= 3) && answers == 3, "the server refuses");
        // A running battle leaves Play.Stage null, as the test checks, so it is set again for each
        // entry, before the message.
        Play.Stage = stage;
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, null);
        Assert.True(HeadlessGame.Until(() => Play.Instance.OrNull() is { IsPhasePlaying: true }, 60), "no battle");
        return (Adventure)Play.Instance!;
    }
}
