/*
 * Plays the tutorial lessons through scripts of text commands (click, wait, key, run, restart) in
 * a headless game, then checks which chapters count as completed and what state is left behind.
 * Tests with the same opening spread a shared command array or the first lines of a journey file
 * into a Play call, so array order is play order. Every test starts its own HeadlessGame and
 * disposes it at the end. Between scripts the tests read static state such as TutorialManager,
 * DialogManager and Play.Stage, which belongs to whatever has been played up to that moment.
 */
using OVMod.Ach;
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Participant;
using OVMod.SubSystem;
using OVMod.UI;
using StageTable = OVMod.Data.StageTable;

namespace OVMod.Tests.Game.Core;

public sealed class LessonTests
{
    /// <summary>
    /// Leaves the game in the middle of a chapter, with an indicator on screen, so whatever follows
    /// acts on an unfinished lesson. Skipping from here completes TGUIDE03, as the second test
    /// shows.
    /// </summary>
    private static readonly string[] s_intoTheDrill =
    [
        "play ways/sign-in.txt", "wait PLAYER_NAME_DIALOG", "click Name", "type Okoro", "click Submit", "click HAND_TYPE_SELECT_DIALOG/Plate/Done",
        "wait EXPLAIN_DIALOG/Next 60", "key Enter", "wait COMMON_GUIDE_DIALOG/Plate/Next 30", "key Enter", "wait TUTORIAL_GUIDE_INDICATOR/Word 60",
    ];

    /// <summary>
    /// Has to follow a skipped drill, because the reward list opens then and covers what comes next
    /// until Ok is clicked.
    /// </summary>
    private static readonly string[] s_pastTheGift = ["wait ROOKIE_CHECK_IN_REWARD_LIST_DIALOG 60", "run 2.5", "click ROOKIE_CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok"];

    [Fact]
    public void A_lesson_that_is_cut_off_comes_again_and_a_skipped_one_stays_done()
    {
        using var game = new HeadlessGame("new");
        game.Start();
        // The restart comes before the chapter is finished, so the same guide dialog and indicator
        // have to appear a second time. If a begun chapter were saved as done, these waits would
        // fail.
        game.Play([.. s_intoTheDrill, "restart", "click Go", "wait COMMON_GUIDE_DIALOG/Plate/Next 30", "key Enter", "wait TUTORIAL_GUIDE_INDICATOR/Word 60"]);

        // The first Escape is answered with No and must leave the lesson running, or the second
        // Escape would have nothing to skip. The Yes then ends it, and the gift and the guide of
        // the next chapter follow.
        game.Play(["key Escape", "click No", "run 0.5", "key Escape", "click Yes", .. s_pastTheGift, "wait COMMON_GUIDE_DIALOG/Plate/Next"]);
        Assert.Equal(["unit-shrikeG1", "unit-mistralG1", "unit-terrapinG1"], PlayerManager.LocalPlayer!.ActiveTeam!.GetList().Select(unit => unit.RefId));

        App.Restart(); // as after a lost connection
        game.Play("click Go", "wait COMMON_GUIDE_DIALOG/Plate/Next 60");
        // The chapter after the skipped one is active, so the skip outlived the restart while the
        // unfinished TGUIDE04 came again.
        Assert.Equal("TGUIDE04", TutorialManager.Instance!.ActivatedChapter?.Reference.Id);

        // After a lesson is skipped while it points at something, none of its widgets may stay.
        game.Play("run 1", "key Enter", "wait TUTORIAL_GUIDE_INDICATOR/Word", "key Escape", "click Yes", "gone TUTORIAL_GUIDE_INDICATOR", "gone SkipLesson", "click Inventory", "wait INVENTORY_DIALOG");
        // Both chapters have been skipped by now, so this start must lead to the daily reward list
        // and leave no lesson waiting to begin.
        game.Play("restart", "click Go", "wait CHECK_IN_REWARD_LIST_DIALOG 60");
        Assert.False(TutorialManager.IsReadyStart);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_chapter_that_the_server_refuses_counts_as_done_and_is_saved_later()
    {
        using var game = new HeadlessGame("new");
        game.Start();
        // The refusal is ordered before the skip, so that saving the skipped chapter is what the
        // server turns down.
        game.Play([.. s_intoTheDrill, "server refuse?path=tutorial&code=100&times=2", "click SkipLesson", "click Yes", .. s_pastTheGift]);
        // The chapter counts as completed locally although its save was refused. Otherwise the
        // player would be held in a lesson already left.
        Assert.True(TutorialManager.Instance!.IsCompleted("TGUIDE03"));

        // Reaching the lobby shows that the drill does not start again. The instance is read anew
        // in the next check, after the restart.
        game.Play("restart", "click Go", "wait LOBBY_DIALOG 40");
        Assert.True(TutorialManager.Instance.IsCompleted("TGUIDE03"));
    }

    [Fact]
    public void In_the_drill_nobody_falls_and_what_was_used_too_early_is_soon_ready_again()
    {
        using var game = new HeadlessGame("new");
        game.Start();
        // The short walk and the long Space press each move the lesson on one step, which the
        // expected words confirm. The run of 200 without input then gives the opponents plenty of
        // time to bring a unit down.
        game.Play([.. s_intoTheDrill, "key W 0.6", "expect TUTORIAL_GUIDE_INDICATOR \"Space\"", "key Space 12", "expect TUTORIAL_GUIDE_INDICATOR \"crowd\"", "run 200"]);
        Keyboard.Press(Key.Space); // a technique does not act while its unit flinches, and who strikes does not flinch
        // G is pressed while the lesson still shows its "crowd" step, so the technique is spent
        // before it is asked for. The run of 6 is the time within which it has to be ready again.
        game.Play("run 1", "key G", "run 6");

        // The same unit still being the activated one shows that it did not fall during the long
        // wait.
        Assert.Equal("unit-cometG6", OVMod.Scene.Play.Instance!.Participant!.GetActivatedCharacterEntity()!.RefCharacter!.RefId);
        Assert.All(OVMod.Scene.Play.Instance.Participant.GetActivatedCharacterEntity()!.Techniques, technique => Assert.True(technique.IsAvailable));
        game.Play("expect TUTORIAL_GUIDE_INDICATOR \"crowd\"", "run 2", "key Q", "run 1", "key Q", "run 1", "key Q", "key Space 20", "expect TUTORIAL_GUIDE_INDICATOR \"Shift\"");
    }

    /// <summary>After "Next stage" and a lesson the home button leads home, not to the next deck. What is upgraded after the lesson counts.</summary>
    [Fact]
    public void After_a_lesson_missions_count_at_once_and_home_means_the_lobby()
    {
        using var game = new HeadlessGame("new");
        game.Start();
        // TakeWhile stops before the named line and leaves it out, which is why the next Play
        // begins with that same command. If the line is renamed in the journey file, the whole
        // file is played instead.
        game.Play([.. File.ReadLines(Path.Combine(HeadlessGame.Journeys, "lessons.txt")).TakeWhile(line => line != "gone INVENTORY_DIALOG")]);

        game.Play("gone INVENTORY_DIALOG", "click Inventory", "wait INVENTORY_DIALOG", "run 1", "click Item1", "click Upgrade", "run 1", "click Functions/Execute", "click Confirm", "run 1");
        // One upgrade gives exactly one point, so the mission was counting as soon as the lesson
        // ended, without a restart in between.
        Assert.Equal(1u, AchievementManager.Instance!.GetAchievement("W_UPGRADE")?.Point);

        game.Play("key Escape", "gone UPGRADE_ITEM_DIALOG", "click Owned/Home", "wait LOBBY_DIALOG", "run 4");
        Assert.False(DialogManager.IsOpen("DECK_PVE_ADVENTURE_DIALOG"));
        Assert.Null(OVMod.Scene.Play.Stage);
    }

    /// <summary>Each lesson is learned, or skipped at its first or second step. The stage that was chosen before it is forgotten, and nothing is left that covers the lobby or stops the missions.</summary>
    [Theory]
    [InlineData(99)]
    [InlineData(0)]
    [InlineData(1)]
    public void After_each_lesson_the_lobby_is_free_and_missions_count(int stepsToLearn)
    {
        using var game = new HeadlessGame("untaught");
        game.Start();
        // Plays the journey up to, but not including, its first "restart" line.
        game.Play([.. File.ReadLines(Path.Combine(HeadlessGame.Journeys, "later-lessons.txt")).TakeWhile(static line => line != "restart")]);
        // Each pair names the stage just won and the chapter that this unlocks. For "03" the code
        // looks up stage "100103", makes the stage after it the current one and expects TGUIDE06.
        foreach (var (won, chapter) in ((string, string)[])[("01", "TGUIDE05"), ("03", "TGUIDE06"), ("05", "TGUIDE07"), ("07", "TGUIDE08"), ("10", "TGUIDE09")])
        {
            // The skip button of the previous round must have gone first, or the search for it
            // below could find the old one.
            game.Play("gone SkipLesson");
            // The stage is set before the lobby loads, so that there is a chosen stage for the
            // lesson to forget. The check for null after the loop depends on this.
            OVMod.Scene.Play.Stage = StageTable.Instance.NextStage(StageTable.Instance.Find("1001" + won));
            Bus.Send(Message.SYSTEM_LOAD_SCENE, "Lobby");
            game.Play("reach SkipLesson STORY_DIALOG COMMON_GUIDE_DIALOG/Plate/Function LEVEL_UP_NOTI_DIALOG");
            Assert.True(HeadlessGame.Until(() => TutorialManager.IsProgressing), chapter); // it is saved before it begins
            Assert.Equal(chapter, TutorialManager.Instance!.ActivatedChapter?.Reference.Id);
            // The loop goes on while the realm choice is open, even when the chapter is no longer
            // progressing, because that dialog would still cover the lobby.
            for (var step = 0; TutorialManager.IsProgressing || DialogManager.IsOpen("RVR_CHOOSE_REALM"); step++)
            {
                // A lesson that stops advancing fails here, with its chapter as the message,
                // instead of looping forever. As 99 lies above this limit, that case never skips
                // and learns every lesson to its end.
                Assert.True(step < 40, chapter);
                game.Play("run 2");
                // The skip is tried before any other answer. With stepsToLearn 1, step 0 is
                // answered normally and step 1 sends Escape and Yes. Otherwise an open modal
                // dialog is answered first, and the indicator is clicked only when none of the
                // other dialogs is open.
                if (TutorialManager.IsProgressing && step == stepsToLearn)
                    game.Play("key Escape", "click Yes");
                else if (DialogManager.Instance!.ModalDialog.Alive())
                    game.Play("key Enter");
                else if (DialogManager.IsOpen("RVR_CHOOSE_REALM"))
                    game.Play("click Blue/Front/Join");
                else if (DialogManager.IsOpen("COMMON_GUIDE_DIALOG"))
                    game.Play("wait COMMON_GUIDE_DIALOG/Plate/Next", "key Enter");
                else if (DialogManager.IsOpen("TUTORIAL_GUIDE_INDICATOR"))
                    game.Play("click TUTORIAL_GUIDE_INDICATOR/Frame");
            }
            game.Play("run 4", "maybe MessageBox/Box/Foot/Confirm", "run 1"); // what the last step asks for may be missing
            Assert.Null(OVMod.Scene.Play.Stage);
            Assert.False(DialogManager.IsOpen("DECK_PVE_ADVENTURE_DIALOG"));
            // The flag is read by its member name, so renaming enabledSystem breaks this test at
            // run time and not when it is compiled.
            Assert.Equal(true, Member.Find(typeof(AchievementManager), "enabledSystem")!.Get(AchievementManager.Instance!));
            if (stepsToLearn == 99)
                continue; // a learned lesson ends on the page that it has explained
            // Only the rounds with a skip go home and open the campaign map, which proves that
            // nothing invisible still catches the clicks.
            LobbyNavigationDialog.GoHome();
            game.Play("click LOBBY_DIALOG/Campaign", "wait PVE_MAP_DIALOG");
        }
        if (stepsToLearn == 99)
            game.Play("wait Seats/Seat0/Look"); // whom the last step points at has gone aboard
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void On_the_proving_ground_nobody_falls_and_the_way_leads_home()
    {
        using var game = new HeadlessGame("rich");
        game.Start();
        game.Play("play ways/veteran.txt");
        // The character has to be chosen before the message that opens the preview is sent.
        SingleParticipant.SetCharacter(PlayerManager.LocalPlayer!.ActiveTeam!.GetMember(0)!.Id);
        Bus.Send(Message.PREVIEW_SKIL);
        game.Play("wait SKILL_PREVIEW_HUD_DIALOG/Controls/Attack 60", "run 3", "click FightBack");
        var actors = Loop.FindAll<Actor>();
        var hit = new HashSet<Actor>();
        // Listens on the actors present now, before the first strike. An actor that appears later
        // is neither recorded here nor checked for its life below.
        actors.ForEach(actor => actor.OnHitCallback += struck => hit.Add(struck));

        game.Play("key Space 10", "key Q", "run 3");

        Assert.Contains(hit, actor => actor is NPC);
        Assert.Contains(Loop.FindAll<OVMod.UI.TargetIndicator>(), mark => mark.IsValid);
        Assert.Contains(hit, actor => actor is Character);
        // Since the set holds both an NPC and a Character, full life here means that hits landed
        // and took nothing away, not that nobody was struck.
        Assert.All(actors, actor => Assert.Equal(actor.MaxLife, actor.Life));
        game.Play("click Leave", "wait LOBBY_DIALOG 60");
    }
}
