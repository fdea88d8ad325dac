/*
 * Takes a unit of no team into the skill preview, where its armour rises, and checks that it comes
 * out unchanged. One case exchanges it for another unit on the way.
 */
using OVMod.Engine;
using OVMod.Participant;

namespace OVMod.Tests.Journeys;

public sealed class ProvingGroundTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_unit_that_is_in_no_team_leaves_as_it_came(bool isExchanged)
    {
        using var game = new HeadlessGame("visitor");
        game.Start();
        game.Play("play ways/veteran.txt");
        var units = PlayerManager.LocalPlayer!.CharacterInventory.GetList();
        var unit = units.First(static unit => unit.RefId == "unit-mammothG2");
        Assert.Null(unit.Team);
        var armour = unit.StatController.TotalArmor;
        SingleParticipant.SetCharacter(unit.Id);
        Bus.Send(Message.PREVIEW_SKIL);
        game.Play("wait SKILL_PREVIEW_HUD_DIALOG/Controls/Attack 60", "run 3", "key Q", "run 1");
        // Proves that the preview did change the unit; without this, equal armour at the end would
        // mean nothing.
        Assert.True(unit.StatController.TotalArmor > armour);

        if (isExchanged)
        {
            // The first unit is then no longer the one in use when the preview is left, yet it
            // must be restored too.
            Loop.FindFirst<SingleParticipant>()!.ChangeCharacter(units.First(other => other != unit).Id);
            game.Play("run 3");
        }
        game.Play("click Leave", "wait LOBBY_DIALOG 60", "run 1");

        Assert.Equal(armour, unit.StatController.TotalArmor);
        Assert.All(unit.GetActiveTechList(), static technique => Assert.Equal(0, technique.ActivatedTime));
        Assert.Empty(game.Errors);
    }
}
