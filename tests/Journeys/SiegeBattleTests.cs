/*
 * Starts an upgrade of a ship, loads a unit and sends the ship out while the refit is still
 * running, then attacks after it has ended. The crew must enter the battle with the strength of
 * the finished upgrade.
 */
using OVMod.Engine;
using OVMod.Scene;

namespace OVMod.Tests.Journeys;

public sealed class SiegeBattleTests
{
    [Fact]
    public void An_upgrade_that_ends_while_the_ship_is_under_way_strengthens_its_crew()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Row/Siege", "click Details/Fleet/ShipInfo00", "click ELEMENT_01/Card", "click Refit/Upgrade", "run 1", "click Plate/Execute", "run 1",
            "key Enter", "wait Refitting", "run 4", "key Escape", "gone BATTLESHIP_SHOW_DIALOG", "play ways/siege-join.txt", "run 1", "click ShipInfo00/Card/Deploy", "run 1", "click Unit0",
            "run 1", "click Units/Done", "gone SIEGEWAR_UNIT_LOAD_DIALOG", "click Voyage/Here", "gone SIEGEWAR_STATION_DIALOG", "run 2");
        var crew = PlayerManager.LocalPlayer!.CharacterInventory.GetShipUnitList("SHIP_KITTIWAKE");
        // Read before the clock moves on by 650 seconds, so this is still the life without the
        // upgrade.
        var life = crew[0].StatController.MaxLife;

        game.Play("click Plates/Point3", "wait Ways/Sail", "run 1.5", "key Enter", "wait CONSUME_MESSAGE_BOX", "run 0.5", "key Enter", "gone SIEGEWAR_POINT_DIALOG", "later 650",
            "expect Fleet/ShipInfo00 \"Over\"", "click Plates/Point3", "run 1.5", "click Details/Attack", "wait SIEGEWAR_MATCH_INFO_DIALOG 40");

        var unit = Play.Instance!.Participant!.GetActivatedCharacterEntity()!;
        // Current life is compared as well as its maximum: the unit must start full and not lack
        // the 50 it has gained.
        Assert.Equal((life + 50, life + 50), (unit.MaxLife, unit.Life));
    }
}
