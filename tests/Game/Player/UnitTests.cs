/*
 * Checks one unit closely: the values it derives from level, upgrade and equipment, its
 * experience, its rest after a battle, its promotion and the slots open to it. Most tests use unit
 * 11 of the sample player, a fighter at level 3 with a sword, a core and a technique. Expected
 * numbers are worked out by hand from the sample tables, so a change there moves them.
 */
using OVMod.Instance;
using Type = OVMod.Stats.Type;

namespace OVMod.Tests.Game.Player;

public class UnitTests
{
    private readonly LocalPlayer m_player = SamplePlayer.SignIn();

    private Character Fighter => m_player.CharacterInventory.Find("11")!;

    [Fact]
    public void A_fully_equipped_unit()
    {
        // The numbers below hold only while everything is equipped, so the core is taken off last.
        var unit = Fighter;
        // key 7 of 3 variants: variant 1
        Assert.Equal(1u, unit.StatsRefId);
        // (1000 + core 300) + 2 levels x 100
        Assert.Equal(1500u, unit.StatController.MaxLife);
        // 100 + sword 200 x (1 + 3 x 0.1) + upgrade 30 + 2 levels x 10
        Assert.Equal(410, unit.StatController.PhyscalAttack);
        // 50 + set 25
        Assert.Equal(75, unit.StatController.PhyscalArmor);
        // 50 a minute ago, 0.5 x 1.2 a second
        Assert.Equal(86, unit.DurabilityCharger.Current, 0.9);
        Assert.Equal(120u, unit.MaxDurability);
        Assert.Equal((22.5f, 10f), (unit.MaintenanceTime, unit.RecoveryTime));
        // 10 s less 10 % of the unit and 10 % of the core
        Assert.Equal(8, unit.GetActiveTechList().Single().CoolTime, 4);

        // the fighter comes first, so the item counts as the fighter's
        Assert.Same(unit, m_player.Inventory.Find("1")!.Wearer);
        unit.UnequipItem("CORE", m_player.Inventory.Find("2")!);
        // Without the core its 300 life, the set's 25 armor and its 10 % off the cooldown are
        // gone, which leaves 1500 - 300, 75 - 25 and 10 s less the unit's own 10 %.
        Assert.Equal((1200u, 50, 9f), (unit.StatController.MaxLife, unit.StatController.PhyscalArmor, unit.GetEquippedTech(0)!.CoolTime));
    }

    [Fact]
    public void Experience_up_to_the_grades_end()
    {
        var unit = Fighter;
        Assert.Equal(0, unit.GetExpRate() - 1);
        unit.StoreDurability(5, SamplePlayer.Ago(0));
        // 450 points and 101 more make 551, which reaches level 4. The rise also fills durability
        // to the new maximum of 130 and drops the stored time, so the 5 stored above no longer
        // counts.
        Assert.True(unit.AddExp(101, true));
        Assert.Equal((551u, 4u, 3u), (unit.Exp, unit.Level, unit.BeforeLevel));
        Assert.Equal((130u, null), (unit.Durability, unit.StoredDurUpdatedTime));
        Assert.True(unit.AddExp(5000));
        // the limit of the unit's grade: one point more than the last level but one needs
        Assert.Equal((801u, 5u), (unit.Exp, unit.Level));
        // At the limit nothing can be added, and the return value says so.
        Assert.False(unit.AddExp(1));

        var loner = m_player.CharacterInventory.Find("13")!;
        // A refused call changes neither level nor experience.
        Assert.False(loner.SetLevelInfo(4, 100));
        Assert.Equal((1u, 0u, "PrivateWeapon"), (loner.Level, loner.Exp, loner.GetEquippedItem("WEAPON")!.Id));
    }

    [Fact]
    public void Resting_after_a_tag_battle()
    {
        var unit = Fighter;
        unit.StatController.Life = 100;
        unit.Inactive(100);
        // The rest starts at 100 and lasts 22.5 seconds. At 111.25 half of it is over, at 111.5
        // there are 11 seconds left, and at 123 it has ended, which gives -1 instead of a
        // remainder.
        Assert.Equal((0.5f, 11, -1), (unit.CalcMaintenanceProgress(111.25f), unit.CalcMaintenanceSeconds(111.5f), unit.CalcMaintenanceSeconds(123)));
        unit.Update(1);
        // One second of rest gives back 75 life; once the unit is active, Update leaves life
        // alone.
        Assert.Equal(175u, unit.StatController.Life);
        unit.Active();
        unit.Update(1);
        Assert.Equal(175u, unit.StatController.Life);
    }

    [Fact]
    public void A_promotion_starts_anew()
    {
        // The preview has to be built before Promote, while the unit still has its old reference;
        // it must then match what the promotion really gives.
        var preview = Fighter.BuildStatsWithOtherReference(Data.CharacterTable.Instance.Find("KNIGHT")!);
        Fighter.Promote("KNIGHT");
        Assert.Equal((0u, 2300u), (Fighter.Upgrade, Fighter.StatController.MaxLife));
        Assert.Equal(preview.MaxLife, Fighter.StatController.MaxLife);
        Assert.Equal(0, Fighter.StatController.GetStatValue(Type.AM, OVMod.Stats.ClampType.RAWFLOAT));
    }

    [Fact]
    public void Where_an_item_may_go()
    {
        var unit = Fighter;
        var technique = new Item("BLAST", "x");
        // An empty name means that the unit has no slot for the item; isEmpty is then false as
        // well and says nothing about a slot.
        Assert.Equal("", unit.GetAvailableItemSlot(technique, out var isEmpty));
        Assert.False(isEmpty);
        var shooter = m_player.CharacterInventory.Find("12")!;
        Assert.Equal("SKILL0", shooter.GetAvailableItemSlot(technique, out isEmpty));
        Assert.True(isEmpty);
        Assert.True(unit.IsEquipableGear(new Item("HELM", "y")));
        Assert.False(shooter.IsEquipable(new Item("SWORD", "z")));
        Assert.Equal((2u, false), (unit.MaxUpgradeStep, unit.IsPromotable));
    }

    [Fact]
    public void Inventories_keep_the_order_of_coming()
    {
        var inventory = m_player.Inventory;
        inventory.Remove("2");
        Assert.True(inventory.Add(new Item("ORE", "10")));
        Assert.True(inventory.Add(new Item("ORE", "11")));
        // The id alone decides: 11 is taken, so even an item of another kind is refused.
        Assert.False(inventory.Add(new Item("CORE1", "11")));
        // Item 10 moves into the place that 2 has left, while 11 finds no gap and goes to the end.
        Assert.Equal(["1", "10", "3", "4", "5", "11"], inventory.GetList().Select(item => item.Id));
        // Adds up the amounts in the items, not the entries, of which there are three.
        Assert.Equal(6u, inventory.CountWithRef("ORE"));
    }
}
