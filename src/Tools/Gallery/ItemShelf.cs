/*
 * Fills item panels that stand together in developers' dialogs with things from the signed-in
 * player's inventory. The player therefore has to own a matching weapon, technique and alloy, as
 * the lookups do not handle a missing one.
 */
using OVMod.Data;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of the item screens.</summary>
public sealed class ItemShelf : IGalleryShelf
{
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("item-work-panels", GalleryPlace.Lobby, _ => OpenWorkPanels()),
        new("item-compare", GalleryPlace.Lobby, _ => OpenComparison()),
        new("item-count", GalleryPlace.Lobby, _ => DialogManager.Open<ItemCountDialog>("DEV_ITEM_COUNT_DIALOG")?.SetItem(Player.Inventory.FindWithRef("ALLOY_1")!)),
        new("item-lists", GalleryPlace.Lobby, _ => OpenLists()),
    ];

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    /// <summary>
    /// Searches the inventory anew on each use and throws if the list is empty. OpenWorkPanels
    /// keeps the result in a variable, so both panels work on the same weapon.
    /// </summary>
    private static Instance.Item SpareWeapon => Player.Inventory.GetList(true, item => item.IsWeapon)[0];

    private static void OpenWorkPanels()
    {
        var dialog = DialogManager.Open("DEV_ITEM_WORK_DIALOG")!.Node;
        var weapon = SpareWeapon;
        dialog.GetBelow<ItemUpgradePanel>()!.SetSource(weapon);
        dialog.GetBelow<ItemPromotePanel>()!.SetSource(weapon);
    }

    private static void OpenComparison()
    {
        // Looks for a team member who can use the spare weapon, so that the comparison with the
        // equipped one makes sense.
        var unit = Player.ActiveTeam!.GetList().Find(member => member.IsEquipable(SpareWeapon))!;
        CharacterInfoDialog.Show(unit, Player);
        DialogManager.Open<ItemCompareDialog>("DEV_ITEM_COMPARE_DIALOG")?.SetInstance(SpareWeapon, unit.GetEquippedItem("WEAPON"));
    }

    /// <summary>
    /// A copy of a weapon with a technique, because no weapon in the tables has one. The added column comes first, and the
    /// first column of a name is the one that is read.
    /// </summary>
    private static Data.Item WithTechnique(string itemId, string techniqueId)
    {
        // The first parameter is selected as a constant column and the second picks the row. Step
        // has to move to that row before Load reads it, and the query is disposed only after that.
        using var query = DBMS.Query("SELECT ?1 AS _TECHNIQUE, * FROM tb_item WHERE _ID = ?2")!.Bind(1, techniqueId).Bind(2, itemId);
        query.Step();
        var row = new Data.Item();
        row.Load(query);
        return row;
    }

    private static void OpenLists()
    {
        var dialog = DialogManager.Open("DEV_ITEM_LISTS_DIALOG")!.Node;
        dialog.GetBelow<ItemListPanel>()!.ListUp();

        var assets = dialog.GetBelow<AssetListPanel>()!;
        // The list takes an item, a unit and money together; UpdateList is called once all three
        // have been added.
        assets.AddAsset(SpareWeapon, Player.ActiveTeam!.GetMember(0)!, new Money(nameof(EPOINT_TYPE.GAME_POINTS), 500));
        assets.UpdateList();

        var card = dialog.Find("Plate/Card")!.Get<ItemInstanceInfo>()!;
        card.SetItem(SpareWeapon);
        card.SetUpgrade(7);
        card.PlayActivateAnimation();

        dialog.Find("Plate/Carrier")!.Get<ItemInfo>()!.SetDBItem(WithTechnique(SpareWeapon.RefId, "TECH_QUAKE"));

        var slot = dialog.Find("Plate/Technique")!.Get<TechniqueSlot>()!;
        slot.ItemInstance = Player.Inventory.GetList(false, item => item.IsTechnique)[0];
        // The technique is found through the item's own table reference, so the slot's item and
        // technique belong together.
        slot.SetTechnique(TechniqueTable.Instance.Find(slot.ItemInstance.Reference!.Technique));
    }
}
