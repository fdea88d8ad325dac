/*
 * Runs buffs, modifiers and regeneration on a bare Controller by passing seconds to Update,
 * without a game loop. Unit connects the controller's callbacks to m_told, which collects starts,
 * ends and life points in the order in which they happen. Told returns that record and empties it,
 * so an assertion covers what happened since the previous call.
 */
using OVMod.Stats;
using Type = OVMod.Stats.Type;

namespace OVMod.Tests.Game.Battle.Stats;

/// <summary>Tests buffs and regeneration over time.</summary>
public class EffectTests
{
    private readonly List<string> m_told = [];

    /// <summary>
    /// TYPE is what RemoveBuffWithType compares. A DURATION of -1.0 has no end: ALWAYS outlasts an
    /// update of 100 seconds.
    /// </summary>
    public EffectTests() => SmallDatabase.Load("""
        tb_buff: ID CATEGORY TYPE DURATION ABNORMAL_TYPE MLI DOC RPS
        TOUGH BUFF LIFE 3.0 NONE 500.0 0.1 -
        STUN DEBUFF STATE 3.0 STUN - - -
        SLOW DEBUFF STATE 2.0 SLOW - - -
        CURE BUFF HEAL 0.0 CURE - - -
        ALWAYS SYSTEM LIFE -1.0 NONE 1.0 - -
        POISON DEBUFF HARM 9.0 NONE - - -5.0
        """);

    private Controller Unit(string stats)
    {
        var unit = DamageTests.Unit(stats);
        unit.SetBuffCallback(buff => m_told.Add("+" + buff.Reference.Id), buff => m_told.Add("-" + buff.Reference.Id));
        unit.SetRegeneratorCallback((_, value) => m_told.Add(value.ToString("0")));
        return unit;
    }

    /// <summary>
    /// With recalculate, current life follows the new maximum: a full unit goes from 1000 to 1500.
    /// Without it, life stays at 1000.
    /// </summary>
    private static void Add(Controller unit, string buff, bool recalculate = false) =>
        unit.AddBuff(Data.BuffTable.Instance.Find(buff), recalculate);

    private string Told()
    {
        var told = string.Join(' ', m_told);
        m_told.Clear();
        return told;
    }

    [Fact]
    public void A_buff_adds_while_it_runs()
    {
        var unit = Unit("MLI:1000");
        Add(unit, "TOUGH");
        // The same buff a second time neither stacks (1500, not 2000) nor reports another start.
        Add(unit, "TOUGH");
        Assert.Equal((1500u, 1000u, 0.1f), (unit.MaxLife, unit.Life, unit.DodgeChance));
        unit.LifeRefill();
        unit.Update(2.9f);
        Assert.Equal("+TOUGH", Told());
        // After 3.1 seconds the buff of 3.0 is over, and life of 1500 is cut back to the maximum
        // of 1000.
        unit.Update(0.2f);
        Assert.Equal((1000u, 1000u, "-TOUGH"), (unit.MaxLife, unit.Life, Told()));

        Add(unit, "TOUGH", true);
        Assert.Equal(1500u, unit.Life);
    }

    [Fact]
    public void A_modifier_changes_a_stat_for_its_time()
    {
        var unit = Unit("MLI:1000");
        unit.AddModifier(new Modifier("share", Type.MLI, Modifier.Operation.PERCENTAGE, 10, 2));
        // A duration of 0 means no end, so these 50 points outlast the share. The 10 % counts from
        // the base without them: 1000 + 100 + 50 = 1150.
        unit.AddModifier(new Modifier("points", Type.MLI, Modifier.Operation.ADDITIVE, 50, 0));
        unit.AddModifier(new Modifier("a kind that it lacks", Type.DOC, Modifier.Operation.ADDITIVE, 0.2f, 2));
        Assert.Equal((1150u, 0.2f), (unit.MaxLife, unit.DodgeChance));
        unit.Update(2.1f);
        Assert.Equal((1050u, 0), (unit.MaxLife, unit.DodgeChance));

        Add(unit, "TOUGH");
        Add(unit, "POISON");
        unit.RemoveBuffWithType("LIFE");
        Assert.Equal("+TOUGH +POISON -TOUGH", Told());
    }

    [Fact]
    public void One_timed_state_at_a_time_shortened_by_resistance()
    {
        // Resistance of 0.25 shortens 3 seconds to 2.25, so the stun still holds at 2.2 and is
        // gone at 2.3.
        var unit = Unit("MLI:10 DEBUFF_REDUCE:0.25");
        Add(unit, "SLOW");
        Add(unit, "STUN");
        Assert.Equal("+SLOW -SLOW +STUN", Told());
        unit.Update(2.2f);
        Assert.Equal("", Told());
        unit.Update(0.1f);
        Assert.Equal("-STUN", Told());

        Add(unit, "STUN");
        Add(unit, "ALWAYS");
        Add(unit, "CURE");
        unit.Update(100);
        Assert.Equal("+STUN +ALWAYS -STUN", Told());
        // Removing everything at once calls no end callback, yet the one point of life from ALWAYS
        // is gone.
        unit.RemoveAllBuffAndDebuff();
        Assert.Equal((10u, ""), (unit.MaxLife, Told()));

        // Resistance above 1 does not prevent the start; the state ends at the next update.
        var immune = Unit("MLI:10 DEBUFF_REDUCE:1.5");
        Add(immune, "STUN");
        immune.Update(0.1f);
        Assert.Equal("+STUN -STUN", Told());
    }

    [Fact]
    public void Life_comes_in_whole_points_once_a_second()
    {
        // The fraction is carried over: 1.5 pays 1, then 1.5 + 0.5 pays 2, then 1.5 pays 1.
        var unit = Unit("MLI:1000 RPS:1.5");
        unit.Life = 500;
        unit.VerifyStatAbility();
        unit.Update(2.5f);
        unit.Update(0);
        unit.Update(0);
        unit.Update(0.5f);
        Assert.Equal("1 2 1", Told());

        var recovering = Unit("MLI:1000");
        recovering.Life = 100;
        // 0.3 of 1000 spread over 3 seconds is 100 a second. Two payments are expected, from 100
        // to 300.
        recovering.AddRegenerator(Type.LPS, 0.3f, 3);
        for (var second = 0; second < 5; second++)
            recovering.Update(1);
        Assert.Equal((300u, "100 100"), (recovering.Life, Told()));

        // A loss of 5 is limited to the 3 points that are left, and the callback gets the limited
        // value.
        var poisoned = Unit("MLI:1000");
        poisoned.Life = 3;
        Add(poisoned, "POISON");
        poisoned.Update(1);
        Assert.Equal((0u, "+POISON -3"), (poisoned.Life, Told()));
    }
}
