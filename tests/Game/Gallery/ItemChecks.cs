/*
 * Checks the pieces that upgrade, promote, compare, count and list items. The checks work on the
 * local player's own inventory and coins, so a step that needs special values sets them on the
 * live objects, and the coins and the upgrade level changed for a filter are set back afterwards.
 * The order of the steps matters: an item is upgraded to its limit before it is promoted, and the
 * list filters are added one upon another.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class ItemChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["item-work-panels"] = (game, _) =>
        {
            // The instance is kept because the dialog is closed later on, and the new one has to
            // get the same item.
            var item = Loop.FindFirst<ItemUpgradePanel>()!.Node.Parent!.Find("Item")!.Get<ItemInstanceInfo>()!.Instance!;
            // Noted before any work, since the last step compares the promoted item with it.
            var grade = item.Reference!.Grade;
            var changes = Loop.FindFirst<ComparedStatList>()!;
            Assert.True(ShowsRise());
            changes.ClearOtherStatList();
            Assert.False(ShowsRise());

            // A rise is known by the colour tag at the start of a label's text. Without other
            // stats to compare with, no label may have it.
            bool ShowsRise() => changes.Node.GetAllBelow<Label>().Any(static label => label.Text.StartsWith("[00FFFF]", StringComparison.Ordinal));

            // The covers show which work is open. At first Promoting is covered, and once the item
            // is at its highest upgrade the cover lies over Upgrading instead.
            game.Play("wait Promoting/Cover", "click Upgrading/Functions/Execute", "click Confirm", "expect Upgrading/Then \"+2\"");
            game.Play("click Upgrading/Max", "click MAX_UPGRADE_ITEM_DIALOG/Plate/Yes", "click Confirm", "wait Upgrading/Cover");

            // Without enough coins the panel offers the way to the store, which takes the dialog's place.
            var (captain, panel) = (PlayerManager.LocalPlayer!, Loop.FindFirst<ItemPromotePanel>()!);
            var coins = captain.GamePoints;
            // The coins are taken away before the source is set again, so the panel gets its item
            // with an empty purse.
            captain.GamePoints = 0;
            panel.SetSource(item);
            game.Play("run 1", "click Promoting/Functions/Execute", "click Yes", "wait STORE_DIALOG", "run 1", "key Escape", "gone STORE_DIALOG");
            Assert.False(DialogManager.IsOpen("DEV_ITEM_WORK_DIALOG"));
            // The store took the dialog's place, so the coins are given back and a new dialog gets
            // the same item for the promotion that succeeds.
            captain.GamePoints = coins;
            DialogManager.Open("DEV_ITEM_WORK_DIALOG")!.Node.GetBelow<ItemPromotePanel>()!.SetSource(item);
            game.Play("run 1", "click Promoting/Functions/Execute");
            Assert.True(HeadlessGame.Until(() => item.Reference.Grade == grade + 1));
        },
        ["item-compare"] = (game, _) =>
        {
            game.Play("expect Worn/Status \"Worn by\"", "run 1", "click Spare/Foot/Equip", "gone DEV_ITEM_COMPARE_DIALOG");
            Assert.Contains("Pocket Thunder", CharacterInfoDialog.Current!.GetEquippedItem("WEAPON")!.Name);
        },
        ["item-count"] = (game, _) =>
        {
            // Two clicks on More must give 2. The start at 0 makes the check fail as well when the
            // callback is never called.
            var chosen = 0u;
            Loop.FindFirst<ItemCountPanel>()!.OnConfirmCallback = (_, count) => chosen = count;
            game.Play("run 1", "click Number/More", "click Number/More", "click DEV_ITEM_COUNT_DIALOG/Plate/Ok", "gone DEV_ITEM_COUNT_DIALOG");
            Assert.Equal(2u, chosen);
        },
        ["item-lists"] = (game, _) =>
        {
            var spare = PlayerManager.LocalPlayer!.Inventory.GetList(true, static item => item.IsWeapon)[0];
            game.Play("run 1", $"expect Asset0 \"{spare.Reference!.Name}\"", "expect Asset1 \"Lynx\"", "expect Plate/Card \"+7\"");
            game.Play($"expect Carrier/Carried \"{Data.TechniqueTable.Instance.Find("TECH_QUAKE")!.Name}\"");
            var list = Loop.FindFirst<ItemListPanel>()!;
            // The tag depends on an item being new, so one promotion material is marked and the
            // list is told to look again.
            PlayerManager.LocalPlayer!.Inventory.GetList(false, static item => item.Reference is { Category: "PROMOTE", Type: "CHARACTER" })[0].IsNew = true;
            list.OnUpdateNotiTags();
            game.Play("wait Items/Blueprints");
            // Taken while nothing is selected or excluded. The filters below are compared with the
            // later parts of this list, in the same order.
            var gear = list.GetNonSelectedList();
            Assert.All(gear, item => Assert.True(item is { IsGear: true, IsEquipped: false }));
            var row = list.Node.GetBelow<ItemInstanceListElement>()!;
            row.UpdateSelection([true, true, true, true, true, true]);
            // The selected items must be as many as the elements of the row, and none after the
            // flags are all false.
            Assert.Equal(row.GetElements!.Count, list.GetSelectedList().Count);
            row.UpdateSelection([false, false, false, false, false, false]);
            Assert.Empty(list.GetSelectedList());
            // The exclusions add up: without gear[0] the list starts at gear[1], and once that one
            // has an upgrade and upgraded items are excluded, it starts at gear[2].
            list.SetExcludeItem(gear[0]);
            Assert.Equal(gear[1..], list.GetNonSelectedList());
            gear[1].Upgrade = 1;
            list.SetExcludeUpgradedItem(true);
            Assert.Equal(gear[2..], list.GetNonSelectedList());
            // Set back before the next filter, which has to leave no rows because none of the
            // items is at its highest upgrade.
            gear[1].Upgrade = 0;
            list.SetFilterMaxUpgrade(true);
            Assert.Equal(0, list.Rows);
            game.Play("click Plate/Technique", "expect COMMON_ITEM_TECH_INFO_DIALOG \"Ready again\"");

            // Only the shooter can use this weapon.
            var hints = CompareEquipItem.Instance!;
            var weapon = new Instance.Item("WP_THUNDER_6", "new");
            hints.CheckHighEquipItemCharacter(weapon);
            Assert.All(Assert.Single(hints.GetHighEquipItemList()).GetCharacters(), unit => Assert.Equal("SHOOTER", unit.Reference!.Vocation));
            hints.ResetHighEquipItemList();
            Assert.Empty(hints.GetHighEquipItemList());

            // Only units with a free slot for it can use an ultimate technique.
            hints.CheckEquipUseUltimate(new Instance.Item("TQ_COMET", "ultimate"));
            // A grade of 3 or more is how the check recognises a unit that has such a slot.
            Assert.All(Assert.Single(hints.GetHighEquipSkillList()).GetCharacters(), unit => Assert.True(unit.Reference!.Grade >= 3));
            hints.ResetHighEquipSkillList();
            Assert.Empty(hints.GetHighEquipSkillList());

            // Adds the pair of item and unit directly, with no comparison before it. A helm has to
            // land in the gear list.
            hints.AddCharacter(new Instance.Item("GR_KRYPT_0_4", "helm"), PlayerManager.LocalPlayer!.CharacterInventory.GetFirstCharacter()!);
            Assert.Single(hints.GetHighEquipGearList());
            hints.ResetHighEquipGearList();
            Assert.Empty(hints.GetHighEquipGearList());
            // The unit is put in by hand so that the reset has something to remove.
            hints.GetPromoteCharacter().Add(Data.CharacterTable.Instance.Find("unit-lynxG1")!);
            hints.ResetPromoteCharacter();
            Assert.Empty(hints.GetPromoteCharacter());
        },
    };
}
