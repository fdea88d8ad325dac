/*
 * Checks how a unit under a player's control chooses, keeps and changes its target. Meet puts it
 * at the origin with one foe ahead and one aside and makes the one ahead its target; Hold then
 * presses the attack key step by step, standing or walking. The tests compare the target, the
 * running action or the hits with what the distance and the kind of weapon allow. Many distances
 * are chosen to lie just inside or outside a weapon's reach, so they depend on the data of the
 * machines.
 */
using OVMod.Engine;
using OVMod.Entity;
using OVMod.Tests.Game.Battle.Field;

namespace OVMod.Tests.Game.Battle.Units;

/// <summary>Whom a unit attacks while its player holds the attack key.</summary>
public sealed class AimTests : IDisposable
{
    private const string Swordsman = "unit-shrikeG1", Marksman = "unit-mistralG1", Gunman = "unit-fletcherG1";

    private readonly Battlefield m_field = new();

    public void Dispose() => m_field.Dispose();

    /// <summary>
    /// The foe ahead stands on the Z axis, the other on the X axis; a negative aside puts that one
    /// on the opposite side. Distances are measured from the origin, between the centres.
    /// </summary>
    private (Entity.Character Unit, Actor Ahead, Actor Aside) Meet(string machine, float ahead, float aside)
    {
        var unit = m_field.Add(machine, Vector3.Zero, control: ControlType.MANUAL);
        var foes = new[] { new Vector3(0, 0, ahead), new Vector3(aside, 0, 0) }
            .Select(place => m_field.Add("unit-terrapinG1", place, isEnemy: true, control: ControlType.NONE)).ToArray();
        Battlefield.Run(3); // until the weapon is ready, and a rush
        // The foes are simulated only after the waiting time. The target is set last, so it
        // replaces whatever the unit may have chosen by itself.
        foreach (var foe in foes)
            foe.IsSimulating = true;
        unit.Target = foes[0];
        return (unit, foes[0], foes[1]);
    }

    /// <summary>Holds the attack key, and walks into a direction.</summary>
    private static bool Hold(Entity.Character unit, float seconds, Vector3 way = default, Func<bool>? until = null) => Battlefield.Run(seconds, () =>
    {
        // Key and direction are given anew at every step. A zero direction means standing. Without
        // a condition the run lasts its full time and the result is false.
        unit.Aim.Attack(true, way != Vector3.Zero);
        unit.Move(way);
        return until?.Invoke() == true;
    });

    /// <summary>
    /// A gun leaves a target that it cannot hit for the nearest that it can. So does a blade that walks; one that stands keeps its
    /// target. A rush reaches everybody who is not behind a wall.
    /// </summary>
    [Theory]
    [InlineData(Swordsman, 7, 1.5f, false, false)]
    [InlineData(Swordsman, 7, 1.5f, false, true, true)]
    [InlineData(Marksman, 17, 9, true, true)]
    [InlineData(Marksman, 17, 19, false, false)]
    [InlineData(Marksman, 9, 2, false, false)]
    [InlineData(Marksman, 9, 2, true, true, true)]
    public void Who_does_not_reach_his_target_strikes_another(string machine, float targetAt, float otherAt, bool leavesStanding, bool leavesWalking, bool isCovered = false)
    {
        // Runs each case twice, first standing, then walking. The step of 0.01 counts as walking
        // but hardly changes the distances.
        foreach (var (way, leaves) in new[] { (default, leavesStanding), (new Vector3(0, 0, 0.01f), leavesWalking) })
        {
            var (unit, target, other) = Meet(machine, targetAt, otherAt);
            var hits = 0;
            other.AddHitCallback((_, _) => hits++);
            if (isCovered)
                ShootingRange.AddWall(new Vector3(0, 1, targetAt / 2), new Vector3(3, 2, 1));
            // The change of target must come at once; a hit on the other foe has 2 seconds.
            Hold(unit, 0.1f, way);

            Assert.Same(leaves ? other : target, unit.Target);
            Assert.Equal(leaves, Hold(unit, 2, way, () => hits > 0));
            // The next round meets new foes on the same field, so these have to be gone by then.
            foreach (var one in (Actor[])[unit, target, other])
                one.Node.DestroyNow();
        }
    }

    /// <summary>Between two rushes, and with a combo that it has begun before, it must not strike the air.</summary>
    [Theory]
    [InlineData(Swordsman, false)]
    [InlineData(Swordsman, true)]
    [InlineData("unit-terrapinG1", false)]
    [InlineData("unit-terrapinG1", true)]
    public void A_blade_with_the_attack_key_held_gets_to_its_target_as_fast_as_without(string machine, bool isInCombo)
    {
        var (unit, target, _) = Meet(machine, 4, -19);
        var rush = unit.ActionTable!.ActionList.OfType<ActionDash>().Single();
        // The way with the key held is measured first, then the one without it, which may be at
        // most 0.1 seconds faster.
        Assert.InRange(SecondsOfTheWay(true), 0, SecondsOfTheWay(false) + 0.1f);

        double SecondsOfTheWay(bool isHeld)
        {
            // Both measurements start from the same moment: either in a combo that would go on
            // while the rush is ready, or in the middle of a rush.
            Assert.True(Hold(unit, 9, until: () => isInCombo
                ? unit.ActionTable.CurAction is { HasNextAction: true } && rush.IsAvailable()
                : unit.ActionTable.CurAction == rush && rush.IsExecuteSequence));
            // Starts 8 before the target, so that there is a way to go. The time ends when the
            // target is within the weapon's range.
            unit.SetPosition(target.GetPosition() - new Vector3(0, 0, 8));
            var start = GameTime.Now;
            Assert.True(Battlefield.Run(20, () =>
            {
                unit.Aim.Attack(isHeld, true);
                unit.Move(Vector3.UnitZ);
                return unit.CalculateDistanceToTarget(target) <= unit.ActionTable.MaxRange;
            }));
            return GameTime.Now - start;
        }
    }

    /// <summary>From near to far in each layer, crates among them, and nobody twice before all had their turn.</summary>
    [Theory]
    [InlineData("near far near far")]
    [InlineData("near middle near far near middle far near", 6)]
    [InlineData("near middle far near", 6, 0, "NPC")]
    [InlineData("near crate near far crate near far crate", 0, 2)]
    public void The_player_picks_one_enemy_after_the_other(string order, float middleAt = 0, float crateAt = 0, string layerOfNear = "Enemy")
    {
        var (unit, near, far) = Meet(Marksman, 4, 9);
        (near.Node.Name, far.Node.Name) = ("near", "far");
        // With "NPC", the nearest foe is in another layer and its turn comes after the whole Enemy
        // layer: middle, far, near. The mask must contain both layers, or it could not be picked.
        near.Node.SetLayer(Layers.Index(layerOfNear));
        unit.m_hostileLayerMask = Layers.Mask("Enemy", layerOfNear);
        if (middleAt > 0)
            m_field.Add("unit-terrapinG1", new Vector3(0, 0, -middleAt), isEnemy: true, control: ControlType.NONE).Node.Name = "middle";
        if (crateAt > 0)
            Battlefield.AddNpc("item-crate", new Vector3(0, 0, -crateAt)).Node.Name = "crate";
        Battlefield.Run(0.5f);
        // This first target is set, not picked, so it still has its turn in the first round. With
        // a crate at 2 the picks are crate, near, far, and then the same again.
        unit.Target = near;
        List<string> picked = ["near"];
        while (picked.Count < order.Split(' ').Length)
        {
            unit.Aim.PickNext();
            picked.Add(unit.Target!.Node.Name);
        }

        Assert.Equal(order, string.Join(' ', picked));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-0.01f)] // he is on his way
    public void A_gun_fires_in_vain_at_a_picked_target_for_some_seconds(float way)
    {
        var (unit, near, far) = Meet(Marksman, 2, 10.5f);
        far.SetPosition(new Vector3(19, 0, 0));
        // The far foe now stands at 19, so a visibility of 25 keeps it in sight although the gun
        // does not reach it.
        unit.m_visibility = 25;
        unit.Aim.PickNext();

        Assert.Same(far, unit.Target);
        // The picked target must last for the first 2 seconds and be given up for the near one
        // within the next 2.
        Assert.False(Hold(unit, 2, new Vector3(0, 0, way), () => unit.Target != far));
        Assert.True(Hold(unit, 2, new Vector3(0, 0, way), () => unit.Target == near));
    }

    /// <summary>Blows at nobody would nail a unit to its place.</summary>
    [Theory]
    [InlineData(Swordsman, false)]
    [InlineData("unit-terrapinG1", false)]
    [InlineData("unit-piledriverG1", false)]
    [InlineData(Marksman, true)]
    [InlineData(Gunman, true)]
    public void Who_steers_strikes_too_but_a_blade_needs_a_target_for_that(string machine, bool strikesAtNobody)
    {
        var (unit, target, other) = Meet(machine, 19, -19);
        // Both foes are 19 away, yet having a target is enough for a walking unit to strike.
        Assert.True(Hold(unit, 0.1f, Vector3.UnitZ, () => unit.ActionTable!.IsProgress));
        Assert.Same(target, unit.Target);

        target.Node.DestroyNow();
        other.Node.DestroyNow();
        // The running action has to end first, or it would be taken for a new strike below.
        Assert.True(Battlefield.Run(9, () => { unit.ActiveWeapon(false); return !unit.ActionTable!.IsProgress; }));
        Battlefield.Run(3); // until the weapon is ready
        // Walking without any target, the guns fire and the blades do not. Standing still, as
        // checked next, all of them strike.
        Assert.Equal(strikesAtNobody, Hold(unit, 1, Vector3.UnitZ, () => unit.ActionTable!.IsProgress));
        Assert.True(Hold(unit, 1, until: () => unit.ActionTable!.IsProgress));
    }

    [Fact]
    public void A_unit_that_was_dazed_stands_still_when_it_is_itself_again()
    {
        var (unit, _, _) = Meet(Swordsman, 15, -19);
        unit.AddBuff(Data.BuffTable.Instance.Find("DAZED")!);
        // The unit began at the origin, so another position proves that the daze made it wander.
        // Without that, standing still afterwards would prove nothing.
        Assert.True(Battlefield.Run(9, () => unit.AbnormalType == Data.Buff.Abnormal.NONE) && unit.GetPosition() != Vector3.Zero);
        var place = unit.GetPosition();
        Battlefield.Run(2);

        Assert.InRange(Vector3.Distance(place, unit.GetPosition()), 0, 0.1f);
    }

    [Theory]
    [InlineData(Swordsman)]
    [InlineData(Marksman)]
    [InlineData(Gunman)]
    public void The_frame_tells_from_where_the_held_key_hurts_the_target(string machine)
    {
        var (unit, target, _) = Meet(machine, 5, -19);
        // What the distance calculation takes off between the two centres. It is added again
        // below, so that the listed distances are the ones the unit itself measures.
        var size = 5 - unit.CalculateDistanceToTarget(target);
        var hits = 0;
        target.AddHitCallback((_, _) => hits++);
        foreach (var distance in (float[])[1, 2, 2.8f, 5, 8, 9, 9.5f, 12, 15])
        {
            Battlefield.Run(4, () => { unit.ActiveWeapon(false); return false; }); // until the weapon is ready, and a rush
            unit.SetPosition(new Vector3(0, 0, -8));
            target.SetPosition(new Vector3(0, 0, -8 + size + distance));
            unit.Target = target;
            // Lets the new positions take effect. The hits are counted from zero afterwards, so
            // that a late one from the previous distance does not count.
            Battlefield.Run(0.1f);
            (hits, var canStrike) = (0, unit.Aim.CanStrike(target));
            // CanStrike was asked before the key is held; a hit within 3 seconds must agree with
            // its answer, in both directions.
            Assert.True(Hold(unit, 3, until: () => hits > 0) == canStrike, $"{machine} at {distance} m: {canStrike}, {hits} hits");
        }
    }

    [Theory]
    [InlineData(Swordsman)]
    [InlineData("unit-terrapinG1")]
    [InlineData("unit-piledriverG1")]
    public void The_frame_of_who_is_rushed_at_next_stays_closed_during_a_blow(string machine)
    {
        var (unit, _, aside) = Meet(machine, 1.8f, 7);
        var rush = unit.ActionTable!.ActionList.OfType<ActionDash>().Single();
        // Waits for a moment in which a blow at the near foe is running and the rush is ready
        // again. The foe at 7 can be struck by that rush alone.
        Assert.True(Hold(unit, 9, until: () => unit.ActionTable.CurAction is not (null or ActionDash) && rush.IsAvailable()));

        Assert.True(unit.Aim.CanStrike(aside));
    }

    [Theory]
    [InlineData(Swordsman)]
    [InlineData("unit-terrapinG1")]
    [InlineData("unit-piledriverG1")]
    public void A_slowed_unit_strikes_more_seldom_but_its_blows_land(string machine)
    {
        var (unit, target, _) = Meet(machine, 1.8f, -19);
        var hits = 0;
        target.AddHitCallback((_, _) => hits++);
        Hold(unit, 4);
        (hits, var usual) = (0, hits);
        unit.AddBuff(Data.BuffTable.Instance.Find("SLOWED")!);
        Hold(unit, 4);

        // The upper limit shows that the unit is slower, the lower one that its blows still land.
        // Whole numbers are used: 7 usual hits allow 2 to 4.
        Assert.InRange(hits, usual / 3, usual * 2 / 3);
    }
}
