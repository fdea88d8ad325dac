/*
 * Gives a ship five prepared modules, shows them on a RandomModulePanel and replays a string of
 * clicks, in which a number selects that card and "lock" closes the choice. The reserved list must
 * then name three modules: the chosen ones in their order, then unchosen cards from the left.
 */
using OVMod.Data;
using OVMod.UI.Ship;

namespace OVMod.Tests.Game.Battle.Ships;

public sealed class ModulePickerTests
{
    /// <summary>
    /// With "3 4 1 3 0" the choice grows to SIGNALS TENDER PLATING, the second 3 takes SIGNALS out,
    /// and 0 adds LANCE at the end.
    /// </summary>
    [Theory]
    [InlineData("", "LANCE PLATING LANCE")]
    [InlineData("4 1", "TENDER PLATING LANCE")]
    [InlineData("2 0 3 4", "LANCE LANCE SIGNALS")] // a module that is offered twice can be chosen twice, and a fourth choice is refused
    [InlineData("3 4 1 3 0", "TENDER PLATING LANCE")] // when a module is returned, those behind it move up
    [InlineData("4 lock 3 4", "TENDER LANCE PLATING")]
    public void The_round_is_what_was_marked_in_its_order_filled_up_from_the_left(string clicks, string round)
    {
        using var field = new Battlefield();
        var ship = Instance.Ship.Create(ShipTable.Instance.Find("SHIP_HERON")!);
        ship.PreparedModuleList.AddRange("LANCE PLATING LANCE SIGNALS TENDER".Split(' ').Select(id => ship.GetModule(ShipModuleTable.Instance.Find(id)!)!));
        var picker = ShootingRange.Parse("""
            <Picker is="RandomModulePanel" moduleSlotArray="#Card0,#Card1,#Card2,#Card3,#Card4">
              <Repeat times="5"><Card name="Card{i}" is="ModuleInfo ModuleSelector"/></Repeat>
            </Picker>
            """).Instantiate().Get<RandomModulePanel>()!;
        picker.SetShip(ship);

        // After "lock" the clicks on 3 and 4 change nothing, so TENDER stays first and cards 0 and
        // 1 fill the round.
        foreach (var click in clicks.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (click == "lock")
                picker.LockControl(true, 1);
            else
                picker.OnSelected(picker.Node.Find("Card" + click)!);

        Assert.Equal(round, string.Join(' ', picker.GetReservedList().Select(module => module.Reference.Id)));
    }
}
