/*
 * Stages short fights in a headless battlefield and checks the effect of a technique, a state or a
 * team bonus by measuring life, hits, speed and distance. Most tests begin with Meet, which places
 * both sides and lets time run until the foe is near enough, then activate something and read the
 * result from m_unit and m_foe. These two fields are shared by all helpers, so Apart and FoesWay
 * work only after both have been set. Battlefield.Run advances the fight until its condition holds
 * or the seconds are over, and its result tells which of the two happened.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Entity;
using Status = OVMod.Stats.Technique.Status;

namespace OVMod.Tests.Game.Battle.Units;

/// <summary>Checks that techniques and team bonuses do what their texts say, some seconds into a fight against an active enemy.</summary>
public sealed class PromiseTests : IDisposable
{
    private readonly Battlefield m_field = new();
    /// <summary>
    /// Both actors stay null until a test places them. xUnit creates a new instance for each test
    /// case, so nothing carries over from one row of data to the next.
    /// </summary>
    private Entity.Character m_unit = null!;
    private Actor m_foe = null!;

    public void Dispose() => m_field.Dispose();

    private float Apart => Vector3.Distance(m_unit.Node.WorldPosition, m_foe.Node.WorldPosition);

    /// <summary>Places the unit at the origin and the enemy at the given distance.</summary>
    private void Meet(string? technique, float distance, string foe = "npc-scrapper")
    {
        // The item carried is named with TQ_, while the technique it brings is looked up with
        // TECH_, so callers pass the bare name and each place adds its own prefix.
        m_unit = m_field.Add("unit-thunderboxG2", Vector3.Zero, control: ControlType.MANUAL, technique: technique is null ? null : "TQ_" + technique);
        m_foe = Battlefield.AddNpc(foe, new(0, 0, 11));
        m_foe.IsSimulating = true;
        // The foe starts 11 away and has to come closer by itself. With 2.4 the fight begins after
        // its approach; with 12 the condition holds from the start, as 11 <= 12.
        Assert.True(Battlefield.Run(10, () => Apart <= distance));
    }

    /// <summary>How far the enemy moves while the unit runs away from it.</summary>
    private float FoesWay(float seconds)
    {
        // The way is the straight line from start to end, not the path walked. The callback
        // returns false so that the run lasts all the seconds, and it moves the unit each time so
        // that a free foe has a reason to follow instead of standing still within reach.
        var start = m_foe.Node.WorldPosition;
        Battlefield.Run(seconds, () =>
        {
            m_unit.Move(-Vector3.UnitZ);
            return false;
        });
        return Vector3.Distance(start, m_foe.Node.WorldPosition);
    }

    /// <summary>
    /// Each row gives the technique, the distance at which it is activated and the promise that
    /// selects the check in the switch. The last promise, "is not hurt", is handled by the default
    /// branch.
    /// </summary>
    [Theory]
    [InlineData("WHIRL", 2.2f, "hurts")]
    [InlineData("SPARKS", 9, "hurts")]
    [InlineData("MERIDIAN", 8, "hurts")]
    [InlineData("QUAKE", 2.4f, "stands still")]
    [InlineData("COMET", 2.2f, "stands still")]
    [InlineData("FROST", 9, "is slower")]
    [InlineData("SCATTER", 4, "is further away")]
    [InlineData("SCATTER", 2.5f, "is further away")] // struck just before its own lunge
    [InlineData("HOOK", 8.6f, "is pulled and held")]
    [InlineData("GONG", 2.4f, "does not strike")]
    [InlineData("FRENZY", 9, "hits harder")]
    [InlineData("BULWARK", 9, "has more armour")]
    [InlineData("MEND", 9, "heals")]
    [InlineData("PURGE", 9, "is cured")]
    [InlineData("AEGIS", 2.4f, "is not hurt")]
    public void A_technique_keeps_its_promise_and_is_ready_again(string id, float distance, string promise)
    {
        Meet(id, distance, id == "HOOK" ? "npc-gunner" : "npc-scrapper");
        var (technique, stats) = (m_unit.GetTechnique("TECH_" + id)!, m_unit.StatController!);
        // Armour is read before the activation, as the later check compares against it; hits are
        // counted from here on by the callback.
        var (hits, armour) = (0, stats.PhyscalArmor);
        m_foe.AddHitCallback((_, _) => hits++);
        // At half life there is room for healing to show, and a later gain or loss can be measured
        // against a known value.
        var life = m_unit.Life = m_unit.MaxLife / 2;
        // Without a state to remove, the check for PURGE would pass even if the technique did
        // nothing.
        if (promise == "is cured")
            m_unit.AddBuff(BuffTable.Instance.Find("SLOWED")!);

        Assert.True(m_unit.ActivateTechnique(technique, true));
        // For techniques aimed at the enemy, the times in the switch count from the moment the
        // state arrives, not from the activation, so the flight or wind-up of the attack does not
        // shift them.
        if (technique.BuffTarget == Buff.Target.ENEMY)
            Assert.True(Battlefield.Run(4, () => m_foe.AbnormalType != Buff.Abnormal.NONE), "the foe was not struck");
        var apart = Apart;
        switch (promise)
        {
            case "hurts":
                Battlefield.Run(3);
                // A quarter of the hits may miss, but more than the row promises is a fault too.
                // With a HitCount of 10, integer division gives 30 / 4 = 7, so 7 to 10 pass.
                Assert.InRange(hits, technique.Reference.HitCount * 3 / 4, technique.Reference.HitCount);
                break;
            case "stands still":
                Battlefield.Run(1.3f); // until the push of the hits is over
                m_foe.OnHit(m_unit, 1, default, default, null); // the next hit does not end the stun
                // The foe must hardly move up to 2.4 s after the strike, and must then cover at
                // least 2 in the next 3 s. The second check proves that the stun ends and that the
                // first did not pass because the foe had no wish to move.
                Assert.InRange(FoesWay(1.1f), 0, 0.05f);
                Assert.InRange(FoesWay(3), 2, 20);
                break;
            case "is slower":
                Battlefield.Run(1);
                // Way divided by time and by normal speed gives the share of speed that is left.
                // At a normal speed of 4, a way of 3 in 1.5 s is 2 / 4 = 0.5. The lower limit
                // rules out a foe that merely stands.
                Assert.InRange(FoesWay(1.5f) / 1.5f / m_foe.PureMovementSpeed, 0.1f, 0.52f);
                Assert.Equal(0.5f, m_foe.ActionSpeed);
                // The next hit has to come between two actions of the foe, so the test waits for
                // the current one to end.
                Assert.True(Battlefield.Run(2, () => !m_foe.ActionTable!.IsProgress));
                m_foe.OnHit(m_unit, 1, default, default, null); // the next hit ends the slow
                Assert.Equal((Buff.Abnormal.NONE, 1), (m_foe.AbnormalType, m_foe.ActionSpeed));
                break;
            case "is further away":
                Battlefield.Run(0.5f);
                // The distance taken just after the strike is the base, so only the push itself
                // counts and not the approach before it.
                Assert.InRange(Apart - apart, 5, 6.5f);
                break;
            case "is pulled and held":
                Battlefield.Run(1.4f);
                Assert.True(Apart < 2.5f && m_foe.ActionSpeed == 0, $"from {apart} to {Apart}");
                break;
            case "does not strike":
                // False means that the time ran out, so the foe began no action in all 3.8 s.
                Assert.False(Battlefield.Run(3.8f, () => m_foe.ActionTable!.IsProgress));
                break;
            case "hits harder":
                Battlefield.Run(5);
                Assert.InRange(stats.GetStatValue(OVMod.Stats.Type.PHY_DIC, OVMod.Stats.ClampType.RAWFLOAT), 0.35f, 1);
                break;
            case "has more armour":
                Battlefield.Run(5);
                Assert.True(stats.PhyscalArmor > armour * 1.4f);
                break;
            case "heals":
                Battlefield.Run(5);
                // The rate is a share of the maximum life per second. Five seconds have passed but
                // only three seconds' worth is demanded: with 1000 life and a rate of 0.05, more
                // than 150 must have been gained.
                var perSecond = BuffTable.Instance.Find("MENDED")!.StatList.GetValue(OVMod.Stats.Type.LPS);
                Assert.True(perSecond > 0 && m_unit.Life > life + m_unit.MaxLife * perSecond * 3); // the foe takes some of it
                break;
            case "is cured":
                Battlefield.Run(1);
                Assert.Equal((Buff.Abnormal.NONE, 1), (m_unit.AbnormalType, m_unit.ActionSpeed));
                break;
            default:
                Battlefield.Run(5.5f);
                // Life must be exactly unchanged while the shield lasts. The loss within the next
                // 8 s proves that the foe was attacking and that the protection ends.
                Assert.Equal(life, m_unit.Life);
                Assert.True(Battlefield.Run(8, () => m_unit.Life < life));
                break;
        }
        m_unit.IsSimulating = true;
        // Three seconds are added because the cool time need not have begun at the activation.
        Assert.True(Battlefield.Run(technique.CoolTime + 3, () => technique.IsAvailable));
        // By now each state put on the foe must have worn off, whichever branch ran.
        Assert.Equal((Buff.Abnormal.NONE, 1), (m_foe.AbnormalType, m_foe.ActionSpeed));
        Assert.Empty(m_field.Errors);
    }

    [Theory]
    [InlineData("npc-scrapper")]
    [InlineData("npc-wasp")]
    [InlineData("npc-brute")]
    [InlineData("npc-turret")]
    [InlineData("npc-nest")]
    [InlineData("boss-gauss")]
    public void A_state_is_shown_exactly_on_units_that_suffer_it(string foe)
    {
        // The unit stands about 21 away from the origin, where the foes appear.
        m_unit = m_field.Add("unit-thunderboxG2", new(15, 0, -15), control: ControlType.MANUAL);
        foreach (var id in new[] { "STUNNED", "SLOWED", "DAZED", "PUSHED", "PUSHED_STUN", "PUSHED_SLOW", "PUSHED_CHAOS", "HOOKED", "DRAGGED", "DRAGGED_SLOW" })
        {
            var row = BuffTable.Instance.Find(id)!;
            m_foe = Battlefield.AddNpc(foe, Vector3.Zero);
            Battlefield.Run(3);
            var parts = m_foe.Node.Children.Count;
            m_foe.AddBuff(row);
            // Children are counted right before and right after AddBuff, with no frame between, so
            // an additional one can only come from the state. Equality also accepts a foe that
            // neither shows nor feels it.
            var isShown = m_foe.Node.Children.Count > parts;
            Battlefield.Run(row.Duration * 0.5f);
            // Halfway through its duration a state that took hold must still be active.
            var isFelt = m_foe.AbnormalType == row.AbnormalType;
            Assert.True(isShown == isFelt, $"{id}: shown {isShown}, felt {isFelt}");
            // Each state gets a fresh foe, so no earlier state or effect can influence the next
            // count.
            m_foe.Node.DestroyNow();
        }
    }

    [Theory]
    [InlineData("TEAM_G1_3")]
    [InlineData("TEAM_INVADER_2")]
    [InlineData("CREW_DAWN")]
    public void A_team_bonus_lasts_through_a_long_battle(string id)
    {
        Meet(null, 12);
        m_unit.IsSimulating = true;
        var plain = m_unit.MaxLife;
        m_unit.RefCharacter!.AddBuff(BuffTable.Instance.Find(id), true);
        Battlefield.Run(5);
        // An hour passes for the stats in a single step, which would end a bonus that has a
        // limited duration. Life above the former maximum shows that the bonus is still counted
        // and has filled the unit up.
        m_unit.StatController!.Update(3600);
        Assert.True(m_unit.Life > plain);
    }

    [Fact]
    public void A_technique_that_loses_its_last_target_before_it_starts_stays_ready()
    {
        m_unit = m_field.Add("unit-piledriverG2", Vector3.Zero, technique: "TQ_MEND");
        m_foe = Battlefield.AddNpc("npc-nest", new(0, 0, 2));
        Assert.True(Battlefield.Run(3, () => m_unit.ActionTable!.IsProgress));
        m_unit.Life /= 2; // now healing is useful
        // Wounding the unit and killing its only foe happen without a frame between them, so
        // healing becomes useful just as the target disappears.
        m_foe.OnDeath();
        Battlefield.Run(4);
        Assert.Equal(Status.READY, m_unit.GetTechnique("TECH_MEND")!.CurStatus);
    }

    [Fact]
    public void Tagging_out_during_a_technique_starts_its_cool_time()
    {
        Meet("MEND", 12);
        var technique = m_unit.GetTechnique("TECH_MEND")!;
        m_unit.ActivateTechnique(technique, true);
        Battlefield.Run(0.4f);
        m_unit.TagOut(false);
        Assert.Equal(Status.COOLING, technique.CurStatus);
    }

    [Fact]
    public void Bombs_without_a_target_come_down_ahead_of_the_unit()
    {
        m_unit = m_field.Add("unit-piledriverG2", new(9, 0, 4), control: ControlType.MANUAL, technique: "TQ_COMET");
        Battlefield.Run(0.2f);
        m_unit.ActivateTechnique(m_unit.GetTechnique("TECH_COMET"), true);
        Battlefield.Run(1.6f);
        var bomb = Loop.FindFirst<OVPrecisionBombingProjectile>()!.Node.WorldPosition;
        // The unit stands at x 9, z 4, so the expected point lies 5 ahead of it along z. Height is
        // left out because the bomb may still be falling.
        Assert.InRange(Vector2.Distance(new(bomb.X, bomb.Z), new(9, 9)), 0, 0.5f);
    }

    [Fact]
    public void The_tick_rate_does_not_change_the_fire_rate()
    {
        m_unit = m_field.Add("unit-fletcherG1", Vector3.Zero, control: ControlType.MANUAL);
        Battlefield.Run(3);
        var gun = (ActionRange)m_unit.Weapon!.ActionArray[0];
        (gun.m_magazine, gun.m_frequency) = (60, 3);
        foreach (var tick in new[] { 1 / 20f, 1 / 25f, 1 / 30f })
        {
            // The previous round ends with an empty magazine, and this pause lets it fill again.
            Battlefield.Run(3);
            var start = GameTime.Now;
            m_unit.ActiveWeapon(true);
            Loop.RunUntil(() => !gun.HasRemainedBullet, 30, tick);
            m_unit.ActiveWeapon(false);
            // Sixty shots have 59 gaps, at 3 per second about 19.67 s. If each gap were rounded up
            // to whole ticks, 1 / 25 would make it 9 ticks or 0.36 s, and the magazine would last
            // 21.24 s.
            Assert.InRange(GameTime.Now - start, 59 / 3.0, 59 / 3.0 + 0.12);
        }
    }

    [Theory]
    [InlineData("TECH_WHIRL", 0u, "220%")]
    [InlineData("TECH_QUAKE", 10u, "210%")]
    [InlineData("TECH_HOOK", 10u, "105%")]
    [InlineData("TECH_COMET", 10u, "990%")]
    public void A_description_shows_the_damage_that_its_row_means(string id, uint step, string damage) =>
        Assert.Equal(damage, TechniqueTable.Instance.Find(id, step)!.GetFromTech(Technique.TechValueType.SKILL_DMG));
}
