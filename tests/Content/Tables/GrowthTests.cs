/*
 * Walks every chain of upgrades and promotions and compares each step with the one before, so that
 * no growth makes a unit or item worse. Piece and Record make the data a server would send, Build
 * puts it into a Player as the game does, and Values reads the resulting stats. NoLess compares
 * two such readings and hands back the newer one for the next step. Further tests cover promotion
 * without a new set, techniques and the bonus of a crew.
 */
using Common;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Stats;
using PacketDataDef;
using Unit = OVMod.Instance.Character;

namespace OVMod.Tests.Content.Tables;

/// <summary>Tests every upgrade and promotion of the real tables, on units as the game builds them.</summary>
public sealed class GrowthTests
{
    private static readonly string[] s_setSlots = ["WEAPON", "CORE", "BACKPACK"];

    public GrowthTests() => RealTables.Load();

    [Fact]
    public void No_upgrade_or_promotion_of_a_unit_lowers_a_value()
    {
        // Each chain is entered at its first row, and the loop below reaches the higher grades
        // through NextRank. Rows that are not public are entered at any grade.
        foreach (var first in CharacterTable.GetList().Where(row => row.Grade == 1 || !row.IsPublic))
        {
            for (var variant = 0; variant < 4; variant++)
            {
                // Declared outside the loop over grades, so the first step of a new grade is
                // compared with the last step of the old one.
                Dictionary<string, double>? before = null;
                for (var row = first; row is not null; row = CharacterTable.Instance.NextRank(row))
                {
                    // The pieces are those of this grade's own set at upgrade 10, so a promotion
                    // changes the gear along with the unit. A unit without a set wears nothing.
                    var gear = row.SetInfo is { } set ? s_setSlots.Select(slot => Piece(slot, set.GetElement(slot)!, 10, 0)).ToList() : [];
                    // The first step of a grade is built 10 levels below its top, the others at
                    // the top. With a top level of 30, step 0 has level 20 and steps 1 and up have
                    // level 30. The last step is included.
                    for (var upgrade = 0u; upgrade <= UpgradeTable.Instance.MaxUpgradeStep(row.UpgradeRef); upgrade++)
                    {
                        // A promotion keeps the level.
                        var unit = Build(row, upgrade == 0 ? Math.Max(1, row.MaxLevel - 10) : row.MaxLevel, upgrade, (uint)variant, gear);
                        // A unit with a set must have it recognised as complete; otherwise the
                        // comparison would silently leave out the set's bonus.
                        Assert.Equal(first.SetInfo is not null, unit.IsSetFill);
                        before = NoLess(before, Values(unit.StatController), $"{row.Id} +{upgrade}");
                    }
                }
            }
        }
    }

    [Fact]
    public void A_promoted_unit_is_stronger_even_without_its_new_set()
    {
        foreach (var row in CharacterTable.GetList().Where(row => row.SetInfo is not null))
        {
            if (CharacterTable.Instance.NextRank(row) is not { } next)
                continue;
            // Both units wear the set of the old grade, at the same level. The new one starts
            // without upgrades, so the promotion alone must outweigh the upgrades it resets.
            var gear = s_setSlots.Select(slot => Piece(slot, row.SetInfo!.GetElement(slot)!, 10, 0)).ToList();
            var before = Build(row, row.MaxLevel, UpgradeTable.Instance.MaxUpgradeStep(row.UpgradeRef), 0, gear).StatController;
            var after = Build(next, row.MaxLevel, 0, 0, gear).StatController;
            Assert.True(after.MaxLife >= before.MaxLife && after.TotalAttack >= before.TotalAttack && after.TotalArmor >= before.TotalArmor,
                $"{next.Id}: life {before.MaxLife} to {after.MaxLife}, attack {before.TotalAttack} to {after.TotalAttack}");
        }
    }

    [Fact]
    public void No_upgrade_or_promotion_of_an_item_lowers_a_value()
    {
        var wearers = CharacterTable.GetList("NORMAL", "", 4);
        foreach (var first in ItemTable.Instance.GetList().Where(item => item.Grade == 1 && item.PromotionRef.Length > 0))
        {
            // One wearer serves for the whole chain at a fixed level, so any change in the values
            // comes from the item.
            var wearer = wearers.Find(row => first.IsValidVocation(row.Vocation))!;
            for (var variant = 0u; variant < StatsLookupTable.Instance.Find(first.Id)!.Variation; variant++)
            {
                Dictionary<string, double>? before = null;
                // After the last grade there is no promotion and Find is given null as the id; the
                // loop needs null back to stop.
                for (var row = first; row is not null; row = ItemTable.Instance.Find(PromotionTable.Instance.Find(row.PromotionRef)?.Result))
                {
                    for (var upgrade = 0u; upgrade <= UpgradeTable.Instance.MaxUpgradeStep(row.UpgradeRef); upgrade++)
                    {
                        var unit = Build(wearer, 40, 0, 0, [Piece(row.Parts, row.Id, upgrade, variant)]);
                        before = NoLess(before, Values(unit.StatController), $"{row.Id} +{upgrade}");
                    }
                }
            }
        }
    }

    [Fact]
    public void Every_upgrade_of_a_technique_shows_and_a_crew_holds_at_any_grades()
    {
        foreach (var item in ItemTable.Instance.GetItemList("TECHNIQUE", "", 0, ""))
        {
            // Step 0 is the technique without upgrades, so ten upgrades make 11 entries and 10
            // neighbouring pairs.
            var steps = Enumerable.Range(0, 11).Select(step => TechniqueTable.Instance.Find(item.Technique, (uint)step)!).ToList();
            Assert.All(steps.Zip(steps.Skip(1)), pair => Assert.True(pair.Second.DmgIncrease >= pair.First.DmgIncrease && pair.Second.CoolTime < pair.First.CoolTime,
                $"Each upgrade of {item.Id} must shorten its cool time and not lower its damage."));
            // Ten upgrades must show in the description or cut the cool time by at least a
            // quarter, for example from 20 to 15.
            Assert.True(steps[0].MakeDesc(0) != steps[10].MakeDesc(10) || steps[10].CoolTime <= 0.75 * steps[0].CoolTime,
                $"A player cannot tell ten upgrades of {item.Id} from none: let its description name a value that grows.");
        }
        Assert.Contains("210%", TechniqueTable.Instance.Find("TECH_QUAKE", 10)!.MakeDesc(10), StringComparison.Ordinal);

        foreach (var crew in TeamBonusTable.Instance.List().Where(bonus => bonus.CharacterArray[0].Length > 0).DistinctBy(bonus => bonus.BuffId))
        {
            // The last character of the id is the grade and is replaced: the three places get
            // grades 2, 4 and 6. This shows that the bonus does not depend on the grades named in
            // the table. The record ids 1, 2 and 3 are those that the docks below refer to.
            var units = crew.CharacterArray.Where(id => id.Length > 0).Select((id, place) => Record($"{place + 1}", id[..^1] + (2 + (2 * place)), 1, 0, 0, [])).ToList();
            var player = new Player();
            player.PrepareCharInven(units);
            player.PrepareTeams([new TEAM_INFO { szName = "", UnitId_Dock1 = "1", UnitId_Dock2 = "2", UnitId_Dock3 = "3" }]);
            Assert.Equal(crew.BuffId, TeamBonusTable.Instance.Find(player.TeamTable!.Find(0)!)[(int)TeamBonus.Category.CHARACTER]?.BuffId);
        }
    }

    private static Dictionary<string, double> NoLess(Dictionary<string, double>? before, Dictionary<string, double> after, string step)
    {
        // The first step has nothing before it and passes. The small tolerance keeps rounding of
        // floats from counting as a loss.
        foreach (var (name, value) in before ?? [])
            Assert.True(after[name] >= value - 1e-5, $"{step}: {name} falls from {value} to {after[name]}");
        return after;
    }

    private static Dictionary<string, double> Values(Controller stats)
    {
        // Enum.GetValues repeats a value that has two names, and ToDictionary throws on a repeated
        // key, so Distinct is needed. Life, attack and armour are added as totals, since they are
        // what the player sees grow.
        var values = Enum.GetValues<OVMod.Stats.Type>().Where(type => type < OVMod.Stats.Type._MAX).Distinct()
            .ToDictionary(type => type.ToString(), type => (double)stats.GetStatValue(type, ClampType.RAWFLOAT));
        (values["life"], values["attack"], values["armour"]) = (stats.MaxLife, stats.TotalAttack, stats.TotalArmor);
        return values;
    }

    /// <summary>An item whose id is the slot in which it is worn.</summary>
    private static ITEM_INFO Piece(string slot, string id, uint upgrade, uint variant) =>
        new() { Idx = slot, ItemRefId = id, Amount = 1, Upgrade = upgrade, BaseStatKey = variant, UpgradeRefId = "" };

    /// <summary>
    /// The items go in before the unit, whose record holds only their ids. The same list serves for
    /// both, so each item is also worn.
    /// </summary>
    private static Unit Build(OVMod.Data.Character row, uint level, uint upgrade, uint variant, List<ITEM_INFO> gear)
    {
        var owner = new Player();
        owner.PrepareItemInven(gear);
        owner.PrepareCharInven([Record("1", row.Id, level, upgrade, variant, gear)]);
        return owner.CharacterInventory.Find("1")!;
    }

    /// <summary>
    /// UpgradeRefId is the Result of the step that led here: a unit at upgrade 3 takes it from step
    /// 2. At 0 there is no such step, and subtracting 1 from an unsigned 0 would wrap round. Slot
    /// and EquipId are equal because Piece uses the slot as the item's id.
    /// </summary>
    private static SUnitInfo Record(string idx, string id, uint level, uint upgrade, uint variant, List<ITEM_INFO> gear) => new()
    {
        UnitInfo = new UNIT_INFO
        {
            Idx = idx,
            UnitRefId = id,
            Lev = level,
            Upgrade = upgrade,
            UpgradeRefId = upgrade == 0 ? "" : UpgradeTable.Instance.Find(CharacterTable.Instance.Find(id)!.UpgradeRef, upgrade - 1)!.Result,
            BaseStatKey = variant,
            DurValue = 999,
        },
        EquipInfo = gear.ConvertAll(item => new EQUIP_INFO { Slot = item.Idx, EquipId = item.Idx }),
    };
}
