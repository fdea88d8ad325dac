/*
 * Checks how the player's holdings react to server answers, to progress through the stages and to
 * the clock. Each test starts from the player that SamplePlayer.SignIn sets up, and expected
 * values are differences from that state. Times come from SamplePlayer.Ago, where a negative
 * number of seconds lies in the future. Bus and PlayRecordManager are static, so the tests that
 * use them clear them again.
 */
using Common;
using OVMod.Engine;
using OVMod.Instance;
using PacketDataDef;

namespace OVMod.Tests.Game.Player;

public class LocalPlayerTests
{
    private readonly LocalPlayer m_player = SamplePlayer.SignIn();

    [Fact]
    public void A_unit_that_the_tables_do_not_know_is_left_out_and_a_freed_place_goes_to_the_next_unit()
    {
        // Unit 2 is skipped, which leaves 1, 3, 4. Removing 3 frees the middle place, 6 takes it,
        // and 7 finds no gap and goes to the end.
        m_player.PrepareCharInven([Unit("1", "FIGHTER"), Unit("2", "GONE"), Unit("3", "SHOOTER"), Unit("4", "SHOOTER")]);
        m_player.CharacterInventory.Remove("3");
        m_player.UpdateCharacters([Unit("5", "GONE"), Unit("6", "FIGHTER"), Unit("7", "FIGHTER")], null);
        Assert.Equal(["1", "6", "4", "7"], m_player.CharacterInventory.GetList().Select(unit => unit.Id));

        static SUnitInfo Unit(string id, string kind) => SamplePlayer.Unit(id, kind, 1, 0);
    }

    [Fact]
    public void Answers_carry_new_amounts_and_tell_each_change_once()
    {
        var told = new List<string>();
        Bus.Clear();
        foreach (var key in (string[])[Message.UPDATE_ASSETS, Message.UPDATE_ITEM_LIST, Message.UPDATE_CHARACTER_LIST])
            Bus.Listen(key, () => told.Add(key));

        // Amounts in an answer are new totals, not additions, while the Add lists hold the gains
        // over what the player had. ORE at 9 is a gain of 3 over 6, game points at 500 a gain of
        // 200 over 300, and the two new CORE1 items are counted together.
        var reward = SAsset.Create(6, 10,
            [new TICKET_INFO { Type = (uint)ETICKET_TYPE.ENERGY_TICKET, Point = 8, UpdateTime = SamplePlayer.Ago(0) }],
            [SamplePlayer.Point(EPOINT_TYPE.GAME_POINTS, 500), SamplePlayer.Point(EPOINT_TYPE.CASH_POINTS, 90), SamplePlayer.Point(EPOINT_TYPE.TECH_POINTS, 5)],
            [SamplePlayer.Item("5", "ORE", 9), SamplePlayer.Item("6", "CORE1"), SamplePlayer.Item("7", "CORE1"), SamplePlayer.Item("8", "PACK1", 0)],
            [],
            [SamplePlayer.Unit("14", "SHOOTER", 1, 0), SamplePlayer.Unit("12", "SHOOTER", 0, 0), SamplePlayer.Unit("11", "FIGHTER", 5, 0)]);
        Assert.Equal([(6u, 3)], reward.AddTicketInfo!.Select(each => (each.Key, each.Value)));
        Assert.Equal([(0u, 200)], reward.AddPointInfo!.Select(each => (each.Key, each.Value)));
        Assert.Equal([("ORE", 3), ("CORE1", 2)], reward.AddItemInfo!.Select(each => (each.Key, each.Value)));

        // An open group holds back the notices of UpdateAssets until EndMessageGroup, so that
        // listeners see the finished state and not one half updated.
        var group = m_player.BeginMessageGroup();
        m_player.UpdateAssets(reward, group);
        // the inventory itself announces the removed unit
        Assert.Equal([Message.UPDATE_CHARACTER_LIST], told);
        m_player.EndMessageGroup(group);
        // The early notice about the units and three more that the group releases.
        Assert.Equal(4, told.Count);

        // CashPoints is a sum: the answer sets 90, and 20 that it does not mention are still
        // counted.
        Assert.Equal((6u, 5u, 500u, 110u, 5u), (m_player.Level, m_player.BefLevel, m_player.GamePoints, m_player.CashPoints, m_player.TechPoints));
        Assert.Equal((9u, true), (m_player.Inventory.Find("5")!.Count, m_player.Inventory.Find("6")!.IsNew));
        Assert.Null(m_player.Inventory.Find("8"));
        Assert.True(m_player.HasNewItemInstance("CORE", null, null));
        m_player.ClearNewItemFlag("CORE", null, null);
        Assert.False(m_player.HasNewItemInstance("CORE", null, null));
        // Unit 12 came with 0 and is gone, and 14 is new.
        Assert.Equal(["11", "13", "14"], m_player.CharacterInventory.GetList().Select(unit => unit.Id));
        // The 5 in the answer does not touch the level of a unit that the player already has.
        Assert.Equal(3u, m_player.CharacterInventory.Find("11")!.Level);
        Bus.Clear();
    }

    /// <summary>
    /// A price equal to the holdings can be paid, so 120 passes and 121 does not. A price of 0
    /// passes, and FREE passes at any price.
    /// </summary>
    [Theory]
    [InlineData(EPOINT_TYPE.CASH_POINTS, 120, true)]
    [InlineData(EPOINT_TYPE.CASH_POINTS, 121, false)]
    [InlineData(EPOINT_TYPE.GAME_POINTS, 300, true)]
    [InlineData(EPOINT_TYPE.MILEAGE, 0, true)]
    [InlineData(EPOINT_TYPE.EVENT_POINTS, 1, false)]
    [InlineData(EPOINT_TYPE.FREE, 9e9, true)]
    public void Paying(EPOINT_TYPE type, double price, bool can) => Assert.Equal(can, m_player.HaveAsset(type, price));

    [Fact]
    public void Stages_open_what_comes_after_them()
    {
        Assert.False(m_player.IsAvailablePvPTeam);
        Assert.False(m_player.IsUnlockRvRSystem);
        PlayRecordManager.Initialize("", []);
        Assert.True(PlayRecordManager.Update("100103", 60, 2));
        // The stage already has a record with 60 and 2, and 90 with 1 does not replace it.
        Assert.False(PlayRecordManager.Update("100103", 90, 1));
        Assert.True(m_player.IsAvailablePvPTeam);

        var second = Data.StageTable.Instance.Find("100102")!;
        Assert.False(PlayRecordManager.IsPlayable(second));
        PlayRecordManager.Update("100101", 30, 1);
        Assert.True(PlayRecordManager.IsPlayable(second));
        // The arrival record is the furthest stage and the last record the latest one played, so
        // finishing 100101 after 100103 changes only the latter.
        Assert.Equal(("100103", "100101"), (PlayRecordManager.ArrivalRecordId, PlayRecordManager.LastRecordId));
        Assert.Equal(1u, PlayRecordManager.CalculateGradeCount("EP1", 0));
        PlayRecordManager.Reset(); // the stages of other tests have the same ids
    }

    [Fact]
    public void A_ship_finishes_its_upgrades_by_the_clock_and_once()
    {
        var ship = m_player.RvRShip!;
        Assert.Equal(5000u, ship.StatController.MaxLife);
        // The end of the upgrade lies 90 seconds ahead, so it is still running and finishing it at
        // once has a price.
        ship.UpgradeStart(1, SamplePlayer.Ago(-90));
        Assert.Equal(8, ship.CalculateImmediatelyUpgradeCost());
        // This end has already passed, so the upgrade counts as done: the level is 1, the target
        // is back at 0 and life has risen from 5000 to 5500.
        ship.UpgradeStart(1, SamplePlayer.Ago(1));
        Assert.False(ship.IsProgressInUpgrade());
        Assert.Equal((1u, 0u, 5500u), (ship.Upgrade, ship.UpgradeTarget, ship.StatController.MaxLife));

        const ESHIP_MODULE_CATEGORY weapon = ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON;
        ship.StartModuleUpgrade(weapon, 0, 60, SamplePlayer.Ago(-59));
        Assert.Equal((5, false), (ship.CalculateImmModuleUpgradeBuildCost(), ship.IsProgressInModuleUpgrade(weapon, 1)));
        ship.StartModuleUpgrade(weapon, 0, 60, SamplePlayer.Ago(1));
        Assert.False(ship.IsProgressInModuleUpgrade(weapon, 0));
        ship.ModuleUpgrade(weapon, 0);
        // The time has run out and ModuleUpgrade has been called as well, yet the level is 1 and
        // not 2.
        Assert.Equal(1u, ship.GetModuleUpgrade(weapon, 0));
        Assert.Equal(5, ship.RandomModuleList().Count);
    }

    [Fact]
    public void Tickets_refill_by_the_clock()
    {
        var ticket = new Timebase.Charger();
        ticket.Init(new TICKET_INFO { Point = 3, MaxPoint = 5, FillingRate = 600, UpdateTime = SamplePlayer.Ago(300) });
        // Half of the 600 seconds for a point have passed, so 3 has become 3.5, and the 1.5 points
        // up to 5 take 900 seconds. Rounding to tens absorbs the second or so that the test itself
        // may take.
        Assert.Equal((3.5f, 900), (MathF.Round(ticket.Current, 1), (ticket.RemainedSeconds + 5) / 10 * 10));
        ticket.Update(new TICKET_INFO { Point = 7, UpdateTime = "" });
        // 7 is more than the earlier maximum of 5 and is kept whole, with nothing left to wait
        // for.
        Assert.Equal((7f, 0), (ticket.Current, ticket.RemainedSeconds));
        ticket.Sub(10);
        // Taking 10 from 7 stops at 0 instead of going negative.
        Assert.Equal(0, ticket.Current, 2);
        // A charger without any data counts as full.
        Assert.Equal(1, new Timebase.Charger().Percentage);
    }
}
