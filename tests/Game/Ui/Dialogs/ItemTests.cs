/*
 * Tests choosing, counting, wearing and upgrading items on a local player whose inventory is
 * filled by Own. The constructor loads the content tables before it creates the player, and the
 * items made later refer to both. Some tests work through the dialogs and their panels, others
 * call the rules behind them directly, such as KitDialog.Cut and UpgradePlan. The latter read the
 * player's gold and stock, so a test sets these before it asks.
 */
using Common;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class ItemTests : DialogTest
{
    private readonly LocalPlayer m_player;

    public ItemTests()
    {
        TableManager.LoadAll(ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first"));
        PlayerManager.Initialize(new SPlayerInfo { PlayerId = "1", Name = "Okoro", Icon = "" });
        m_player = PlayerManager.LocalPlayer!;
    }

    [Fact]
    public void A_choice_by_grade_spares_upgraded_and_worn_items_and_ends_with_the_mode()
    {
        Own("WP_SICKLES_1", "plain");
        Own("WP_SICKLES_1", "raised").Upgrade = 2;
        Own("WP_SICKLES_2", "better");
        Own("WP_SICKLES_1", "worn").Wearer = new Instance.Character();
        var page = DialogManager.Open<InventoryDialog>("INVENTORY_DIALOG")!;
        Frames(20);
        var list = page.Node.GetBelow<ItemListPanel>()!;

        list.ToggleMode = true;
        // The first flag stands for the grade of the three WP_SICKLES_1 items. Of these just
        // "plain" is taken, because "raised" has an upgrade and "worn" has a wearer.
        list.SetGradeSelection([true, false, false, false, false, false]);
        Assert.Equal(["plain"], list.GetSelectedCountList().Select(pack => pack.id));
        // Choosing by hand refuses the worn item as well, but accepts one of another grade.
        list.SelectItem(m_player.Inventory.Find("worn")!, true);
        list.SelectItem(m_player.Inventory.Find("better")!, true);
        Assert.Equal(["plain", "better"], list.GetSelectedCountList().Select(pack => pack.id));

        page.OnCancelSelectionMode();
        Assert.Empty(list.GetSelectedList());
    }

    [Fact]
    public void The_picker_stays_within_what_there_is()
    {
        var stack = Own("ALLOY_1", "stack");
        stack.Count = 3;
        uint? answer = null;
        var dialog = DialogManager.Open<StackableSell>("COMMON_STACKABLE_DIALOG")!;
        dialog.SetItem(stack, null, 2);
        dialog.OnSaleCountCallback = (_, count) => answer = count;
        Frames(20);
        var picker = dialog.Node.GetBelow<ItemCountPanel>()!;
        // Three steps up from the earlier choice of 2 would give 5, but the stack holds 3, so the
        // picker stops there and its button for more goes off.
        for (var i = 0; i < 3; i++)
            picker.OnPlus();
        Assert.Equal(3u, picker.GetCurrentValue());
        Assert.False(dialog.Node.Find("Plate/Amount/More")!.Get<Button>()!.Enabled);
        picker.OnCancel();
        // Another minus after the cancel must leave 0. The count is unsigned and would otherwise
        // wrap to 4,294,967,295.
        picker.OnMinus();
        dialog.OnSaleCountConfirm();
        Assert.Equal(0u, answer);

        // Without an earlier choice, there must be a count first.
        dialog = DialogManager.Open<StackableSell>("COMMON_STACKABLE_DIALOG")!;
        dialog.SetItem(stack, null, 0);
        var ok = dialog.Node.Find("Plate/Ok")!.Get<Button>()!;
        Assert.False(ok.Enabled);
        dialog.Node.GetBelow<ItemCountPanel>()!.OnPlus();
        Assert.True(ok.Enabled);
    }

    [Fact]
    public void A_touch_on_what_a_unit_carries_shows_it()
    {
        var item = Own("WP_SICKLES_3", "blade");
        Write("carried", """<Page left="0" right="0" top="0" bottom="0"><C type="UiPanel"/><C type="Dialog"/><Use file="kit/worn" name="Worn"/></Page>""");
        var card = DialogManager.Open("CARRIED")!.Node.GetBelow<ItemInstanceInfo>()!;
        card.SetItem(item);
        Frames(20);
        Click(card.Node);
        Frames(20);
        Assert.Equal(item.Name, Loop.FindFirst<ItemInfoDialog>()!.Node.Find("Card/Title")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// The last value is the place that the spare item may fill, or null for none. The same spare
    /// can differ between kinds of one unit: TQ_COMET fits nothing on unit-shrikeG2 but the
    /// ULTIMATE of unit-shrikeG3.
    /// </summary>
    [Theory]
    [InlineData("unit-shrikeG1", "BP_SWALLOW_1", "BACKPACK")]
    [InlineData("unit-shrikeG1", "WP_PLUMBLINE_1", null)] // a shooter's weapon
    [InlineData("unit-shrikeG1", "TQ_WHIRL", "SKILL0")]
    [InlineData("unit-shrikeG2", "TQ_COMET", null)]
    [InlineData("unit-shrikeG3", "TQ_COMET", "ULTIMATE")]
    [InlineData("unit-shrikeG3", "GR_KRYPT_0_1", null)]
    [InlineData("unit-shrikeG4", "GR_KRYPT_0_1", "GEAR_0")]
    [InlineData("unit-shrikeG4", "GR_PRODIA_0_1", null)] // of another make
    [InlineData("unit-hollowchoirG6", "BP_SWALLOW_1", null)]
    [InlineData("unit-hollowchoirG6", "TQ_MEND", null)]
    public void An_empty_place_is_to_be_filled_only_with_what_the_unit_can_wear(string kind, string spare, string? place)
    {
        var unit = Instance.Character.Create(new() { UnitInfo = new() { Idx = "unit", UnitRefId = kind, Lev = 1, GearBody = (uint)GearType.Krypt } });
        Own(spare, "spare");
        string[] places = ["WEAPON", "BACKPACK", "CORE", "SKILL0", "SKILL1", "ULTIMATE", "GEAR_0", "GEAR_1"];
        // SingleOrDefault gives null when no place fits and throws when two do, so the spare must
        // open exactly one place.
        Assert.Equal(place, places.SingleOrDefault(unit.IsPlaceToFill));
        Assert.Equal(place is not null, unit.HasPlaceToFill);
    }

    [Theory]
    [InlineData(100000, 2, 5)] // all fit below the limit
    [InlineData(5200, 2, 2)] // the last small one exceeds the limit
    [InlineData(5000, 2, 1)]
    [InlineData(2000, 1, 0)] // a single large one is more than enough
    public void Kits_count_from_the_strongest_until_the_room_is_passed(double room, uint large, uint small)
    {
        Own("EXP_SMALL", "300");
        Own("EXP_MEDIUM", "2500");
        // Cut changes this list in place and also reorders it: the small kits go in first, the
        // large ones come out first. The kit that passes the room stays in and the rest is
        // dropped, so a room of 2000 leaves one large kit of two and no small one.
        List<CPack> chosen = [new("300", 5), new("2500", 2)];
        KitDialog.Cut(chosen, room);
        Assert.Equal([("2500", large), ("300", small)], chosen.Select(pack => (pack.id, pack.count)));
    }

    [Fact]
    public void An_upgrade_goes_as_far_as_the_scarcer_of_gold_and_materials()
    {
        var weapon = Own("WP_SICKLES_1", "weapon");
        // RowOf returns null from the highest step on, so a plan up to 99 ends at MaxUpgradeStep.
        var (three, all) = (UpgradePlan.Between(0, 3, RowOf), UpgradePlan.Between(0, 99, RowOf));
        var stock = Own(Assert.Single(three.Materials).m_reference.Id, "stock");
        Assert.Equal(weapon.MaxUpgradeStep, all.Step);
        // Row n holds the price of going from step n to n + 1, so three steps cost rows 0, 1 and
        // 2.
        Assert.Equal(RowOf(0)!.Cost + RowOf(1)!.Cost + RowOf(2)!.Cost, three.Cost);

        Assert.Equal(all.Step, Reach(all.Cost, 9999));
        Assert.Equal(3u, Reach(three.Cost, 9999));
        // One piece of gold short of three steps still pays for two. In the next line gold is
        // plentiful and the materials for three steps set the limit.
        Assert.Equal(2u, Reach(three.Cost - 1, 9999));
        Assert.Equal(3u, Reach(all.Cost, three.Materials[0].count));
        Assert.Equal(0u, Reach(0, 9999));

        Upgrade? RowOf(uint step) => step < weapon.MaxUpgradeStep ? UpgradeTable.Instance.Find(weapon, step) : null;

        // Affordable takes no amounts: it finds them in the player and the inventory, so both are
        // set before the call.
        uint Reach(long gold, uint materials)
        {
            (m_player.GamePoints, stock.Count) = ((uint)gold, materials);
            return UpgradePlan.Affordable(0, weapon.MaxUpgradeStep, RowOf).Step;
        }
    }

    /// <summary>
    /// The item is in the inventory before it is returned. The tests change its upgrade, wearer or
    /// count afterwards, on the same object.
    /// </summary>
    private Instance.Item Own(string kind, string id)
    {
        var item = new Instance.Item(kind, id) { Owner = m_player, Count = 1 };
        m_player.Inventory.Add(item);
        return item;
    }
}
