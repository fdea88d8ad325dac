/*
 * Checks that the economy of the real content holds together. The first test asks whether each
 * item can be got somewhere, and whether drops suit the unit a player has at that stage. The
 * second spoils the rows in memory and expects EconomyCheck to report each fault, which shows that
 * the check would notice such mistakes in the content.
 */
using OVMod.ContentBuilder.Tables;
using OVMod.Data;

namespace OVMod.Tests.Content.Tables;

public sealed class EconomyTests
{
    /// <summary>
    /// Errors from reading are dropped here, since these tests look only at the rows.
    /// </summary>
    private static List<TableRow> Rows() => TableBuilder.ReadRows(RealTables.Repository, (_, _, _) => { }).Rows;

    [Fact]
    public void Every_item_can_be_had_and_what_drops_can_be_used_at_the_level_of_its_stage()
    {
        RealTables.Load();
        var given = new Economy(RealTables.Repository, Rows()).Given;
        // A weapon that only one unit can use comes with that unit.
        given.UnionWith(CharacterTable.GetList().Select(unit => unit.WeaponRef));
        Assert.Equal([], ItemTable.Instance.GetList().Select(item => item.Id).Where(id => !given.Contains(id)));

        var dropped = new HashSet<string>();
        foreach (var stage in StageTable.Instance.GetStageList("PVE"))
        {
            // Whole-number division turns a level into a grade: levels 1 to 10 give G1, 11 gives
            // G2 and 20 still G2.
            var unit = CharacterTable.Instance.Find($"unit-shrikeG{(stage.NpcLevel + 9) / 10}")!;
            var drops = stage.Reward.SelectMany(id => StageRewardTable.Instance.FindGroup(id)!.GetList()).Select(reward => ItemTable.Instance.Find(reward.RewardType)!).ToList();
            Assert.DoesNotContain(drops, item => (item.Category == "GEAR" && !unit.HasGear) || (item.Parts == "ULTIMATE" && !unit.HasUltimateTech));
            // The set grows from stage to stage. When the stage's level equals the unit's highest,
            // each part of the next promotion must have dropped there or earlier in the list.
            dropped.UnionWith(drops.Select(item => item.Id));
            if (stage.NpcLevel == unit.MaxLevel && PromotionTable.Instance.Find(unit.PromotionRef) is { } promotion)
                Assert.All(promotion.MaterialList, part => Assert.Contains(part.id, dropped));
        }
    }

    [Fact]
    public void The_content_check_finds_a_wheel_and_wars_that_pay_back_a_useless_currency_and_a_unit_out_of_reach()
    {
        var rows = Rows();
        // Each change causes one of the errors expected below. The wheel's last prize becomes up
        // to 200 CASH_POINTS for a turn that takes 15, and the teleport price falls to 4.
        rows.Last(row => row.Table == "tb_roulette_event_reward").Cells["ARTICLE"] = "CASH_POINTS";
        rows.Last(row => row.Table == "tb_roulette_event_reward").Cells["MAX"] = 200.0;
        rows.Single(row => Economy.Text(row, "_ID") == "SEG_TELEPORT_PRICE").Cells["_VALUE"] = 4.0;
        rows.First(row => row.Table == "tb_rvr_battle_reward").Cells["_article"] = "CASH_POINTS";
        // Without research nothing costs TECH_POINTS, and without its part among the rewards
        // unit-hollowchoir cannot be had.
        rows.RemoveAll(row => row.Table == "tb_research" || (row.Table == "tb_pve_reward" && Economy.Text(row, "_article") == "PART_unit-hollowchoir"));
        var errors = new List<string>();
        new EconomyCheck(new Economy(RealTables.Repository, rows), (_, _, message) => errors.Add(message)).Check();

        Assert.Contains(errors, error => error.StartsWith("The wheel of kind 4 takes 15 CASH_POINTS", StringComparison.Ordinal));
        Assert.Contains(errors, error => error.StartsWith("RVR_WARRANT takes 25 CASH_POINTS", StringComparison.Ordinal));
        Assert.Contains(errors, error => error.StartsWith("A teleport to planet 5 takes 4 CASH_POINTS", StringComparison.Ordinal));
        Assert.Contains("Nothing costs TECH_POINTS", errors);
        Assert.Contains(errors, error => error.Contains("unit-hollowchoirG1", StringComparison.Ordinal));
    }
}
