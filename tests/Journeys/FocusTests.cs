/*
 * Takes the window focus away with Loop.TellFocus and checks that the battle pauses and the
 * tutorial goes on after Resume. This is done twice: as the battle is about to begin, and with the
 * tutorial's indicator on screen.
 */
using OVMod.Engine;

namespace OVMod.Tests.Journeys;

public sealed class FocusTests
{
    [Fact]
    public void A_battle_that_begins_behind_another_window_waits_and_its_lesson_goes_on_afterwards()
    {
        using var game = new HeadlessGame("new");
        game.Start();
        game.Play(
            "play ways/sign-in.txt", "wait PLAYER_NAME_DIALOG", "run 1", "type Okoro", "click Submit", "click HAND_TYPE_SELECT_DIALOG/Plate/Done",
            "wait EXPLAIN_DIALOG/Next 60", "key Enter", "wait COMMON_GUIDE_DIALOG/Plate/Next 30", "run 1", "key Enter");

        Loop.TellFocus(false);
        game.Play("wait PLAY_PAUSE_DIALOG 60", "run 5");
        // Waiting for the dialog is not enough: after a further run the clock must still stand.
        Assert.Equal(0, GameTime.Scale);
        Loop.TellFocus(true);
        game.Play("click Resume", "gone PLAY_PAUSE_DIALOG", "wait TUTORIAL_GUIDE_INDICATOR/Word 60", "run 1");

        // The same while the tutorial's pointer is visible.
        Loop.TellFocus(false);
        game.Play("wait PLAY_PAUSE_DIALOG", "run 1");
        Loop.TellFocus(true);
        game.Play("click Resume", "gone PLAY_PAUSE_DIALOG", "key W 0.6", "expect TUTORIAL_GUIDE_INDICATOR \"Space\"");
        Assert.Empty(game.Errors);
    }
}
