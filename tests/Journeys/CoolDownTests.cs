/*
 * Checks that a unit's page shows a technique's wait as shortened by the backpack it wears, and
 * the plain wait from the reference once that backpack is taken off.
 */
using OVMod.UI;

namespace OVMod.Tests.Journeys;

public sealed class CoolDownTests
{
    [Fact]
    public void A_units_page_names_the_wait_that_its_techniques_have_in_battle()
    {
        using var game = new HeadlessGame("rich");
        game.Start();
        game.Play("play ways/veteran.txt", "click Hangar", "run 1");
        var unit = PlayerManager.LocalPlayer!.CharacterInventory.GetList().Find(unit => unit.GetEquippedItem("BACKPACK")?.RefId.Contains("CHOIR", StringComparison.OrdinalIgnoreCase) == true && unit.GetActiveTechList().Count > 0)!;
        HangarDialog.Instance!.OnSelectedCharacter(unit);
        var technique = unit.GetActiveTechList()[^1];
        var before = technique.CoolTime;
        // The backpack must really shorten the wait, or both expectations below would look for the
        // same text and prove nothing.
        Assert.True(before < technique.Reference.CoolTime);
        game.Play("wait CHARACTER_INFO_DIALOG", "run 1", $"expect Carries \"after {before:0.#} s\"",
            "click Carries/Backpack", "click Unequip", "gone COMMON_ITEM_INFO_DIALOG", $"expect Carries \"after {technique.Reference.CoolTime:0.#} s\"");
    }
}
