/*
 * Covers the modes with a daily limit and the locks that keep new players out. Three tests play
 * through the headless game's screens, while the last sends the requests itself through
 * GameClient, which shows that the server enforces the limit without help from the interface. Each
 * test makes its own game with a named account or seed and throws it away at the end, so used runs
 * do not carry over.
 */
using Common;
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;

namespace OVMod.Tests.Game.Modes;

public sealed class DailyModeTests
{
    [Fact]
    public void A_new_captain_is_told_when_each_mode_opens()
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Play("play ways/newcomer.txt", "click Modes", "click Challenge", "wait Boss/Lock", "wait Survival/Lock");
        Refused("Cards/Boss", "Earth 4");
        Refused("Cards/Survival", "Earth 6");
        game.Play("click TopNavigationBar/Back", "click Row/Arena", "wait Team/Lock");
        Refused("Cards/Team", "Team battles open");
        Refused("Cards/Tag", "Earth 7");
        Refused("RTB_FOA", "Earth 8");

        // Closes the guide again before returning, because the next refusal opens a dialog of the
        // same name and could otherwise match the old one.
        void Refused(string mode, string why) => game.Play(
            $"click {mode}", "wait COMMON_GUIDE_DIALOG", "run 4", $"expect COMMON_GUIDE_DIALOG \"{why}\"", "key Escape", "gone COMMON_GUIDE_DIALOG", "run 0.5");
    }

    /// <summary>
    /// Plays the three runs of one day, loses each, and then checks that the screen refuses a
    /// fourth until a day has passed.
    /// </summary>
    [Fact]
    public void A_hunt_is_lost_with_the_first_unit_and_three_are_all_for_a_day()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Modes", "click Challenge", "click Cards/Boss", "click Orders/2");
        for (var run = 0; run < 3; run++)
        {
            // The difficulty stays the same for the next battle.
            game.Play("run 1", "expect Fight \"8\"", "click Fight", "wait NPC_INFO_DIALOG/Gauge 60", "run 2");
            // Only the active unit falls, yet the failure dialog must follow: a hunt does not send
            // in a replacement.
            Play.Instance!.Participant!.GetActivatedCharacterEntity()!.OnDeath();
            // The first two defeats offer another try. After the third no run is left, so the way
            // out is Done.
            game.Play("wait PLAY_RESULT_FAILED_DIALOG", "gone NPC_INFO_DIALOG/Gauge 0.1", run < 2 ? "click Again" : "click Done");
            if (run < 2)
                game.Play("reach DECK_BOSS_DIALOG COMMON_GUIDE_DIALOG LEVEL_UP_NOTI_DIALOG");
        }

        // After the last run only the way to the lobby is left.
        game.Play("reach LOBBY_DIALOG COMMON_GUIDE_DIALOG LEVEL_UP_NOTI_DIALOG", "run 1", "click Modes", "click Challenge", "click Cards/Boss", "click Orders/2", "run 1", "expect Runs \"0 of 3\"", "click Fight", "expect Screen \"No runs left today\"");
        // 86400 seconds are one day, after which the counter must be back at 3.
        game.Play("later 86400", "run 3", "click TopNavigationBar/Back", "gone DECK_BOSS_DIALOG", "expect BossRuns \"3 of 3\"");
    }

    [Fact]
    public void A_pause_menu_of_the_last_moment_makes_way_for_the_victory()
    {
        using var game = new HeadlessGame("rich");
        game.Start();
        game.Play("play ways/veteran.txt", "click Modes", "click Challenge", "click Cards/Survival", "wait DECK_SURVIVAL_DIALOG", "run 1", "click Fight", "wait SURVIVAL_HUD_DIALOG 40", "run 3");
        var phases = Play.Instance!.PhaseController!;

        // Enemies arrive in phases, so those present are felled again in each round until the last
        // phase is complete. The layer check spares the player's own units.
        Assert.True(HeadlessGame.Until(() =>
        {
            foreach (var foe in Loop.FindAll<Actor>().Where(static unit => unit.IsAttackable() && unit.Node.Layer == Layers.Index("Enemy")))
                foe.OnDeath();
            return phases.Phases[^1].IsCompleted;
        }, 120));
        // The test depends on this gap: the last phase is complete but the battle has not ended
        // yet, and the pause dialog must open inside it.
        Assert.False(Play.Instance.HasEnded);
        Keyboard.Tap(Key.Escape);
        Assert.True(HeadlessGame.Until(static () => Loop.FindFirst<UI.PauseDialog>() is not null, 1));

        game.Play("run 3", "gone PLAY_PAUSE_DIALOG 0", "wait PLAY_DAILY_MODE_RESULT_DIALOG");
    }

    /// <summary>
    /// Asks for one run more than the day allows and expects exactly that one to fail.
    /// </summary>
    [Theory]
    [InlineData(EDAILY_MODES.BOSS, "200101", 3)]
    [InlineData(EDAILY_MODES.SURVIVAL, "210101", 3)]
    public void The_server_counts_the_runs_and_survival_pays_its_tokens(EDAILY_MODES mode, string stageId, int runs)
    {
        using var game = new GameClient();
        game.Control("seed?key=middle");
        game.Login("daily");
        GameClient.Succeed(game.Http.ReqPlayerInfo);
        var (player, stage) = (PlayerManager.LocalPlayer!, StageTable.Instance.Find(stageId)!);

        for (var run = 0; run < runs; run++)
            Assert.True(Start().isSuccess);
        Assert.False(Start().isSuccess);

        var tokens = player.SurPoints;
        // Ends one battle with success, even though the last start was refused: the earlier starts
        // that were granted are what this result belongs to.
        GameClient.Succeed(done => game.Http.ReqDailyModeEnd((byte)mode, (byte)ERESULT_TYPE.Success, stage, done));
        // Checks both directions: survival must pay tokens, and the boss mode must not.
        Assert.Equal(mode == EDAILY_MODES.SURVIVAL, player.SurPoints > tokens);
        AccountAudit.MustAgree(game.Http, "a day's runs");

        IRecv Start() => GameClient.Ask(done => game.Http.ReqDailyModeStart((byte)mode, stage, player.ActiveTeam!, done));
    }
}
