/*
 * Paints a unit in the hangar of a headless game and then looks for its new colour on the cards of
 * the hangar and of a campaign deck.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Journeys;

public sealed class PaintTests
{
    [Fact]
    public void A_painted_unit_has_its_new_colour_on_the_cards_of_each_page()
    {
        using var game = new HeadlessGame("middle");
        var eyes = new DriveScript(new InputDriver(), static () => { }, TextWriter.Null);
        game.Start();
        game.Play("play ways/veteran.txt", "click Hangar", "click Team/Open", "click Tabs/PAINT", "click \"Skin 04\"", "click Coats/Paint", "click Yes", "wait \"Skin 04/InUse\"", "key Escape", "gone CHARACTER_INFO_DIALOG");
        // Read from the unit itself after the painting, so both pages are compared with what it
        // really wears and not with a fixed colour.
        var coat = PlayerManager.LocalPlayer!.ActiveTeam!.GetMember(0)!.Skin!.Color;

        AssertPainted("HANGAR_DIALOG/Team/Place1");
        game.Play("key Escape", "gone HANGAR_DIALOG", "click Campaign", "wait Marks/Mark", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1");
        AssertPainted("DECK_PVE_ADVENTURE_DIALOG");

        void AssertPainted(string place) =>
            Assert.Contains(eyes.Seen(place)!.GetAllBelow<Sprite>(), sprite => sprite.Color == coat && sprite.Has(sprite.Name));
    }
}
