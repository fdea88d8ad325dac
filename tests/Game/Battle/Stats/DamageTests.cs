/*
 * Checks damage, dodging and wear of a Controller against exact numbers. The constructor loads a
 * small configuration, Unit builds a controller from a string of stats, and GameRandom gets a
 * script of draws. A test seeds and scripts first, then calculates, then compares the number of
 * draws, so that an added or dropped draw shows up as well. GameRandom is static, so what one test
 * leaves there can reach the next.
 */
using OVMod.Engine;
using OVMod.Stats;

namespace OVMod.Tests.Game.Battle.Stats;

/// <summary>Tests the damage model with results that were calculated by hand.</summary>
public class DamageTests
{
    /// <summary>
    /// Armour leaves factor / (factor + armour) of a hit: 25 against 100 leaves 0.8. The three
    /// DECREASE values are the share that wear takes away: 0.25 leaves 750 of 1000 life.
    /// </summary>
    public DamageTests() => SmallDatabase.Load("""
        tb_configure: _ID _VALUE
        STATS_ARMOR_FACTOR "100"
        STATS_DAMAGE_MIN_FACTOR "0.9"
        STATS_DAMAGE_MAX_FACTOR "1.1"
        CRITICAL_DAMAGE_FACTOR "1.5"
        DURABILITY_DECREASE_ATTACK_FACTOR "0.3"
        DURABILITY_DECREASE_ATTACK_VALUE "0.5"
        DURABILITY_DECREASE_ARMOR_FACTOR "0.3"
        DURABILITY_DECREASE_ARMOR_VALUE "0.5"
        DURABILITY_DECREASE_LIFE_FACTOR "0.3"
        DURABILITY_DECREASE_LIFE_VALUE "0.25"
        """);

    /// <summary>
    /// Takes NAME:VALUE pairs separated by spaces. Numbers are parsed without regard to the
    /// machine's culture. The buff and technique tests build their units here too.
    /// </summary>
    public static Controller Unit(string stats, uint level = 1)
    {
        var list = new Collection();
        foreach (var stat in stats.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            list.Add(new OVMod.Stats.Stats(stat.Split(':')[0], float.Parse(stat.Split(':')[1], System.Globalization.CultureInfo.InvariantCulture)));
        var unit = new Controller(list) { Level = level };
        unit.Reset();
        return unit;
    }

    // The random numbers in order: hit chance (if there is one), eight elements, critical hit.
    [Theory]
    // 100 at the middle of the spread
    [InlineData("DMB:100", "MLI:1", 1f, new[] { 0.5f, 0, 0, 0, 0, 0, 0, 0, 1 }, 100, false, 9)]
    // armour equal to the factor halves: 110 / 2; level 5 adds 4 x 10 to 100, then 10 %: 154 x 0.9 = 138.6 / 2
    [InlineData("DMB:100", "AM:100", 1f, new[] { 1f, 0, 0, 0, 0, 0, 0, 0, 1 }, 55, false, 9)]
    [InlineData("@5 DMB:100 RODMB:10 PHY_DIC:0.1", "AM:100", 1f, new[] { 0f, 0, 0, 0, 0, 0, 0, 0, 1 }, 69, false, 9)]
    // each element has its own draw, armour and increase: 100 + 50 x 1.1 x 100 / 125 + 40 x 0.9 = 180, x 1.5
    [InlineData("DMB:100 HEAT_DMB:25 HEAT_DIC:1 MIS_DMB:40 DIC:0.5", "HEAT_AM:25", 1f, new[] { 0.5f, 1, 0, 0, 0, 0, 0, 0, 1 }, 270, false, 9)]
    // critical: 100 x (1.5 + 0.25) = 175, then half power
    [InlineData("DMB:100 CRC:0.5 CDI:0.25", "MLI:1", 0.5f, new[] { 0.5f, 0, 0, 0, 0, 0, 0, 0, 0.49f }, 87, true, 9)]
    // the hit chance comes first; after a miss no other number is drawn
    [InlineData("DMB:100 HIT_CHANCE:0.5", "MLI:1", 1f, new[] { 0.5f, 0.5f, 0, 0, 0, 0, 0, 0, 0, 1 }, 100, false, 10)]
    [InlineData("DMB:100 HIT_CHANCE:0.5 CRC:1", "MLI:1", 1f, new[] { 0.51f }, 0, false, 1)]
    // a hit without power
    [InlineData("DMB:100", "MLI:1", 0f, new[] { 0.5f, 0, 0, 0, 0, 0, 0, 0, 1 }, 0, false, 9)]
    public void A_hit(string assailant, string victim, float power, float[] draws, int damage, bool critical, int count)
    {
        var level = assailant[0] == '@' ? uint.Parse(assailant[1..2]) : 1;
        var first = Unit(assailant[0] == '@' ? assailant[2..] : assailant, level);
        GameRandom.Seed(1);
        GameRandom.Script(draws);

        // Fractions are cut off, not rounded: 87.5 becomes 87.
        Assert.Equal(damage, Controller.CalculateDamage(first, Unit(victim), power, out var isCritical));
        Assert.Equal(critical, isCritical);
        Assert.Equal(count, GameRandom.Draws);
    }

    [Fact]
    public void A_technique_takes_five_elements_and_five_draws()
    {
        // KIN_DMB is not among the five elements, so its 1000 must not appear in the result. CRC
        // and HIT_CHANCE must cost no draw.
        var unit = Unit("DMB:100 ACID_DMB:10 KIN_DMB:1000 DIC:0.5 TECH_DIC:1 CRC:1 HIT_CHANCE:0.1");
        GameRandom.Seed(1);
        // The first draw belongs to DMB and the fifth to ACID_DMB. Both are 0.5, the middle of the
        // spread.
        GameRandom.Script(0.5f, 0, 0, 0, 0.5f);

        // (100 + 10) x 1.5 x 2 x 0.5
        Assert.Equal(165, Controller.CalculateTechniqueDamage(unit, Unit("MLI:1"), 0.5f));
        Assert.Equal(5, GameRandom.Draws);
    }

    /// <summary>
    /// Accuracy is subtracted from the dodge chance. A draw equal to the chance still dodges; with
    /// no chance left, nothing is drawn.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 0f, 0.3f, true, 1)]
    [InlineData(0.3f, 0f, 0.31f, false, 1)]
    [InlineData(0.3f, 0.3f, 0f, false, 0)]
    public void Dodging(float dodge, float accuracy, float draw, bool dodged, int count)
    {
        GameRandom.Seed(1);
        GameRandom.Script(draw);
        var victim = Unit(FormattableString.Invariant($"DOC:{dodge}"));
        Assert.Equal(dodged, victim.IsDodge(Unit(FormattableString.Invariant($"ACCURACY:{accuracy}"))));
        Assert.Equal(count, GameRandom.Draws);
        // The case without a chance leaves its number undrawn, so the script is emptied for later
        // tests.
        GameRandom.Script();
    }

    [Fact]
    public void A_worn_unit_is_weaker()
    {
        // At exactly 0.3 the unit is still at full strength; wear starts below that. Attack is 101
        // + 50 = 151, and half of it is cut to 75.
        var unit = Unit("MLI:1000 DMB:101 HEAT_DMB:50 AM:41");
        unit.SetDurability(0.3f);
        Assert.Equal((1000u, 151, 41), (unit.MaxLife, unit.TotalAttack, unit.PhyscalArmor));
        unit.SetDurability(0.29f);
        Assert.Equal((750u, 75, 20), (unit.MaxLife, unit.TotalAttack, unit.PhyscalArmor));
        Assert.Equal("[FF0000]750[FFFFFF]", unit.MaxLifeString);
    }
}
