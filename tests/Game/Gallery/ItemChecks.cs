using OVMod.Engine;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class ItemChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["item-work-panels"] = (game, _) =>
        {
            var item = Loop.FindFirst<ItemUpgradePanel>()!.Node.Parent!.Find("Item")!.Get<ItemInstanceInfo>()!.Item!;
            var grade = item.Reference!.Grade;
            game.Play("wait Promoting/Cover", "click Upgrading/Functions/Execute", "click Confirm", "expect Upgrading/Then \"+2\"");
            game.Play("click Upgrading/Max", "click MAX_UPGRADE_ITEM_DIALOG/Plate/Yes", "click Confirm", "wait Upgrading/Cover");
            Loop.FindFirst<ItemPromotePanel>()!.SetSource(item);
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
            var chosen = 0u;
            Loop.FindFirst<ItemCountPanel>()!.OnConfirmCallback = (_, count) => chosen = count;
            game.Play("run 1", "click Number/More", "click Number/More", "click DEV_ITEM_COUNT_DIALOG/Plate/Ok", "gone DEV_ITEM_COUNT_DIALOG");
            Assert.Equal(2u, chosen);
        },
        ["item-lists"] = (game, _) =>
        {
            game.Play("run 1", "expect Asset0 \"Pocket Thunder\"", "expect Asset1 \"Lynx\"", "expect Plate/Card \"+7\"");
            game.Play($"expect Carrier/Carried \"{Data.TechniqueTable.Instance.Find("TECH_QUAKE")!.Name}\"");
            var list = Loop.FindFirst<ItemListPanel>()!;
            var gear = list.GetNonSelectedList();
            Assert.All(gear, item => Assert.True(item is { IsGear: true, IsEquipped: false }));
            list.SetExcludeItem(gear[0]);
            Assert.Equal(gear[1..], list.GetNonSelectedList());
            list.SetFilterMaxUpgrade(true);
            Assert.Equal(0, list.Rows);
            game.Play("click Plate/Technique", "expect COMMON_ITEM_TECH_INFO_DIALOG \"Ready again\"");

            // A weapon of the top grade would serve the shooter, and nobody else.
            var hints = CompareEquipItem.Instance!;
            var weapon = new Instance.Item("WP_THUNDER_6", "new");
            hints.CheckHighEquipItemCharacter(weapon);
            Assert.All(Assert.Single(hints.GetHighEquipItemList()).GetCharacters(), unit => Assert.Equal("SHOOTER", unit.Reference!.Vocation));
            hints.ResetHighEquipItemList();
            Assert.Empty(hints.GetHighEquipItemList());
        },
    };
}
