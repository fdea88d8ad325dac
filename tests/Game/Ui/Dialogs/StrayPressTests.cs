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
        var place = Pointer.PixelOf(Loop.FindAll<Button>().Find(static button => button.Node is { Name: "Begin", IsActive: true })!.Node);
        var before = PlayerManager.LocalPlayer!.CashPoints;

        Press();
        game.Play("wait Running/Finish", "run 0.5");
        Press();
        game.Play("run 1.5");
        Assert.Equal(before, PlayerManager.LocalPlayer.CashPoints);

        Press();
        game.Play("run 1.5");
        Assert.True(PlayerManager.LocalPlayer.CashPoints < before);

        void Press()
        {
            Pointer.Down(place);
            Pointer.Up(place);
            DriveScript.HeadlessFrame(0.04f);
        }
    }
}
