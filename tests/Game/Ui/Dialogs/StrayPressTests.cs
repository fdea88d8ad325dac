/*
 * Checks that a second press at the place of a button that has just been replaced does not buy
 * anything. The test notes where "Begin" is and presses that pixel three times, whatever button
 * lies there, comparing the crystals after the later presses.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class StrayPressTests
{
    /// <summary>"Begin" gives way to "Finish now" at the same place, which costs crystals.</summary>
    [Fact]
    public void A_press_that_was_meant_for_the_button_before_spends_no_crystals()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Places/Research", "run 1", "click Card1", "run 1");
        var place = PlaceOf("Begin");
        var before = PlayerManager.LocalPlayer!.CashPoints;

        Press(place);
        game.Play("wait Running/Finish", "run 0.5");
        // Half a second after the new button appears, a press is still ignored. The next one comes
        // over a second later and has to count, or the button would be dead.
        Press(place);
        game.Play("run 1.5");
        Assert.Equal(before, PlayerManager.LocalPlayer.CashPoints);

        Press(place);
        game.Play("run 1.5");
        Assert.True(PlayerManager.LocalPlayer.CashPoints < before);
    }

    private static Vector2 PlaceOf(string name) =>
        Pointer.PixelOf(Loop.FindAll<Button>().Find(button => button.Node.Name == name && button.Node.IsActive)!.Node);

    private static void Press(Vector2 place)
    {
        Pointer.Down(place);
        Pointer.Up(place);
        // Runs one frame after press and release, so that each press is handled before the next
        // step.
        DriveScript.HeadlessFrame(0.04f);
    }
}
