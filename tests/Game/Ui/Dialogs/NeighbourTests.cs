/*
 * Opens the unit list of a neighbour with 500 made-up units and works it with the pointer. One
 * test follows a click on a card into the unit's own dialog and back; the other turns the wheel
 * over places outside the list. Both take a row from the character table, so the content must be
 * built and its tables loaded first.
 */
using Common;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.UI;
using PacketDataDef;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class NeighbourTests : DialogTest
{
    /// <summary>
    /// Runs before each test, because xUnit creates a new instance for each. Without a content
    /// folder it fails here with a clear message instead of later on an empty table.
    /// </summary>
    public NeighbourTests() => TableManager.LoadAll(ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first"));

    [Fact]
    public void A_unit_clicked_in_the_neighbours_hangar_opens_with_its_values()
    {
        var row = CharacterTable.GetList()[0].Id;
        var units = Enumerable.Range(1, 500).Select(id => new SUnitInfo { UnitInfo = Unit(id, row) }).ToList();
        var player = new SpecifiedPlayer();
        player.Initialize(new SPlayerInfo { PlayerId = "7", Name = "Neighbour", Icon = "", UnitInfo = units });

        DialogManager.Open<OVHQCharacterListDialog>("HQ_CHARACTER_LIST_DIALOG")!.SetPlayer(player);
        Frames(30);
        var card = Loop.Find("Row")!.Find("Unit3")!;
        // Taken before the click, so that the dialog's title and level are compared with the unit
        // behind this very card.
        var unit = card.Get<CharInstanceInfo>()!.Instance!;
        Click(card);
        Frames(30);

        var shown = Loop.FindFirst<OVUIOtherCharacterInfoDialog>()!.Node;
        Assert.Equal((unit.Name, $"{unit.Level}"), (shown.Find("Title")!.Get<Label>()!.Text, shown.Find("Level")!.Get<Label>()!.Text));
        // Unit gives its units no items, so no item place may look filled.
        Assert.All(shown.GetAllBelow<ItemInstanceInfo>(true), place => Assert.False(place.Node.Find("Full")!.IsActive));
        // The list may be hidden or gone altogether: a null result counts as not active.
        Assert.False(Loop.FindFirst<OVHQCharacterListDialog>()?.Node.IsActive ?? false);

        Manager.BackKeyProcessing();
        Frames(30);
        // The same node is clicked again, so the list must come back with its card still working.
        Click(card);
        Frames(30);
        Assert.NotNull(Loop.FindFirst<OVUIOtherCharacterInfoDialog>());
    }

    [Fact]
    public void The_wheel_moves_a_dialogs_list_from_its_margin_and_its_head()
    {
        var row = CharacterTable.GetList()[0].Id;
        var player = new SpecifiedPlayer();
        player.Initialize(new SPlayerInfo { PlayerId = "7", Name = "Neighbour", Icon = "", UnitInfo = [.. Enumerable.Range(1, 500).Select(id => new SUnitInfo { UnitInfo = Unit(id, row) })] });
        var dialog = DialogManager.Open<OVHQCharacterListDialog>("HQ_CHARACTER_LIST_DIALOG")!;
        dialog.SetPlayer(player);
        Frames(30);
        var list = dialog.Node.GetAllBelow<ScrollView>()[0];
        // Both places lie outside the list itself: one at the left edge of the screen, one in the
        // head of the dialog.
        foreach (var place in (Vector2[])[new(8, 300), new(640, 700)])
        {
            var before = list.Panel.ClipOffset.Y;
            Pointer.Move(place);
            Pointer.Scroll(new Vector2(0, -3));
            Frames(60);
            // Compared with the offset before this turn, because the second place starts where the
            // first one left the list. Three notches down lower the offset by three wheel steps.
            Assert.Equal(before - (3 * list.WheelStep), list.Panel.ClipOffset.Y, 0.5f);
        }
    }

    /// <summary>
    /// Levels run from 1 to 10 with the id: 3 gives level 4, 9 gives 10, and 10 starts again at 1.
    /// </summary>
    private static UNIT_INFO Unit(int id, string row) => new()
    {
        Idx = $"{id}", UnitRefId = row, Lev = (uint)(id % 10 + 1), UpgradeRefId = "", DurUpdatedTime = "", ExploreCompletionTime = "",
        DecalRefId = "", SkinRef = "", ShipRef = "",
    };
}
