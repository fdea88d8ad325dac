/*
 * Stages small scenes between a player's unit and foes from the tables, and measures who is
 * struck, where they stand and how long it takes. Each scene has its own Battlefield, filled
 * through AddPlayer or field.Add and Battlefield.AddNpc. The condition given to Battlefield.Run is
 * evaluated as the game advances, so many tests also use it to steer a unit or to add up a
 * measurement, some with a limit that is not meant to be reached. After a wall is added, NavArea
 * has to be refreshed around it, or paths would not take it into account.
 */
using OVMod.Engine;
using OVMod.Engine.Navigation;
using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Entity.Ani;

namespace OVMod.Tests.Game.Battle.Units;

/// <summary>Tests how the enemies of the stages behave, and that every weapon can hit them.</summary>
public class FoeTests
{
    private static float Apart(Actor one, Actor two) => Vector3.Distance(one.Node.WorldPosition, two.Node.WorldPosition);

    /// <summary>
    /// The unit is simulating: blows reach it and its listeners, but it loses no life and so
    /// outlasts long scenes. With the default MANUAL control the test itself moves it and fires its
    /// weapon.
    /// </summary>
    private static Entity.Character AddPlayer(Battlefield field, Vector3 place, string row = "unit-shrikeG1", ControlType control = ControlType.MANUAL)
    {
        var unit = field.Add(row, place, control: control);
        unit.IsSimulating = true;
        return unit;
    }

    [Theory]
    [InlineData("npc-brute", "FOE_SLAM")]
    [InlineData("npc-shieldman", "FOE_SHOVE")]
    [InlineData("npc-rogue", "FOE_HOOK")]
    [InlineData("npc-sniper", "FOE_FROST")]
    [InlineData("boss-doorkeeper", "FOE_BOSS_SHOVE")]
    [InlineData("boss-gatekeeper", "FOE_BOSS_SLAM")]
    [InlineData("boss-lowtide", "FOE_BOSS_FROST")]
    [InlineData("boss-pet", "FOE_BOSS_HOOK")]
    [InlineData("boss-redforeman", "FOE_BOSS_HOOK")]
    [InlineData("boss-tidemother", "FOE_BOSS_NET")]
    [InlineData("boss-organist", "FOE_BOSS_CHORD")]
    [InlineData("boss-gauss", "FOE_UNMAKE")]
    public void A_foes_technique_strikes_who_stays_and_misses_who_heeds_the_warning(string id, string technique)
    {
        // Plays the same scene twice, first standing still and then stepping aside, so a technique
        // fails both if it misses a still target and if it cannot be avoided.
        foreach (var dodges in new[] { false, true })
        {
            using var field = new Battlefield();
            var unit = AddPlayer(field, Vector3.Zero);
            var foe = Battlefield.AddNpc(id, new(0, 0, id == "boss-organist" ? 4 : 8));
            Battlefield.Run(0.1f);
            // This buff is part of the measurement: a technique counts as a strike if it brings an
            // abnormal state or takes the buff away. Without it the buff count would be 0 from the
            // start and look like a strike.
            unit.AddBuff(Data.BuffTable.Instance.Find("BULWARK")!);
            Assert.True(Battlefield.Run(20, () => foe.ActionTable!.CurAction?.m_name == technique), "not used");
            var isStruck = false;
            var toFoe = Vector3.Normalize(foe.Node.WorldPosition - unit.Node.WorldPosition);
            // The last five letters choose the way out. "FOE_SLAM" ends in "_SLAM", so the unit
            // backs away from the foe; "FOE_HOOK" matches none, so it steps sideways, for a foe
            // towards +Z along +X.
            var way = technique[^5..] is "_SLAM" or "SHOVE" or "CHORD" ? -toFoe : new Vector3(toFoe.Z, 0, -toFoe.X);
            var start = GameTime.Now;
            Battlefield.Run(2.6f, () =>
            {
                if (dodges && GameTime.Now - start > 0.4) // the time that a player needs to react
                    unit.Move(way);
                // Assigns and returns in one go: the run stops at the first strike, and isStruck
                // keeps the last value for the check below.
                return isStruck = unit.AbnormalType != Data.Buff.Abnormal.NONE || unit.StatController!.Buffs.Count == 0;
            });
            Assert.True(isStruck != dodges, dodges ? "cannot be dodged" : "misses who stands still");
            Assert.Empty(field.Errors);
        }
    }

    /// <summary>Foes are sent for the player, or for what he guards. The other one stands nearer.</summary>
    [Theory]
    [InlineData("npc-scrapper", false)]
    [InlineData("npc-gunner", false)]
    [InlineData("npc-brute", true)]
    [InlineData("npc-sniper", true)]
    public void A_foe_goes_first_for_whom_it_is_meant_to(string id, bool isForPlayer)
    {
        using var field = new Battlefield();
        // The one that should be chosen stands 7 m away and the other 4 m, so a foe that simply
        // took the nearest would fail.
        var unit = AddPlayer(field, new(0, 0, isForPlayer ? 7 : 4));
        var ward = Battlefield.AddNpc("npc-ward", new(isForPlayer ? 4 : 7, 0, 0));
        // Both candidates are in place for a second before the foe appears, so its first choice is
        // made between the two.
        Battlefield.Run(1);
        var foe = Battlefield.AddNpc(id, Vector3.Zero);

        Assert.True(Battlefield.Run(3, () => foe.Target is not null));
        Assert.Same(isForPlayer ? unit : ward, foe.Target);
    }

    [Theory]
    [InlineData("npc-scrapper")]
    [InlineData("npc-skitter")]
    public void Legs_step_while_a_foe_walks_and_rest_while_it_is_dragged(string id)
    {
        using var field = new Battlefield();
        AddPlayer(field, new(0, 0, -15));
        var foe = Battlefield.AddNpc(id, new(0, 0, 15));
        var view = foe.Node.GetBelow<ModelView>()!;
        // FindIndex gives -1 for a model without such a joint, and reading the joint in Swing
        // would then throw.
        var leg = Array.FindIndex(view.Model!.Joints, joint => joint.Name.StartsWith("leg", StringComparison.Ordinal) || joint.Name == "hipR");
        // Returns the widest angle in degrees between the leg's first pose and those of the next
        // 0.8 s. The value compared with 0 cannot fall below it, so the whole time is played. Abs
        // is needed because a quaternion and its negative are the same rotation; a greatest
        // difference of 0.015 gives about 20 degrees.
        float Swing()
        {
            var (first, most) = (Quaternion.CreateFromRotationMatrix(view.Joints[leg]), 0f);
            Battlefield.Run(0.8f, () => (most = Math.Max(most, 1 - Math.Abs(Quaternion.Dot(first, Quaternion.CreateFromRotationMatrix(view.Joints[leg]))))) < 0);
            return 2 * MathF.Acos(1 - most) * Angles.ToDegrees;
        }

        Battlefield.Run(2);
        Assert.InRange(Swing(), 20, 180);

        // Without control the foe takes no steps of its own, so what the leg does now comes from
        // being dragged.
        foe.SetControlType(ControlType.NONE);
        Battlefield.Run(1);
        var start = foe.Node.WorldPosition;
        foe.RelativeMove(Vector3.UnitX, 4, 4);
        var swing = Swing();
        Assert.True(Vector3.Distance(start, foe.Node.WorldPosition) > 3);
        Assert.False(foe.Node.GetBelow<MachineBody>() is { Stride: > 0 });
        Assert.InRange(swing, 0, 30);
    }

    [Fact]
    public void A_mender_that_is_hurt_mends_its_side()
    {
        using var field = new Battlefield();
        AddPlayer(field, Vector3.Zero);
        Actor mender = Battlefield.AddNpc("npc-mender", new(0, 0, 3)), nest = Battlefield.AddNpc("npc-nest", new(5, 0, 5));
        Battlefield.Run(0.2f);
        mender.Life /= 2;
        // Keeps the life after halving, so a rise above it means that the nest was mended and not
        // just the mender itself.
        var life = nest.Life /= 2;
        Assert.True(Battlefield.Run(8, () => nest.Life > life));
    }

    [Theory]
    [InlineData("npc-gunner", true)]
    [InlineData("npc-shieldman", false)]
    public void A_guard_keeps_to_its_post_until_somebody_comes_near(string id, bool patrols)
    {
        using var field = new Battlefield();
        var unit = AddPlayer(field, new(-16, 0, -16));
        var guard = Battlefield.AddNpc(id, new(5, 0, 5));
        var (farthest, isStruck) = (0f, false);
        unit.AddHitCallback((_, _) => isStruck = true);
        // Records the greatest distance from the post and stops early beyond 10 m. The player is
        // nearly 30 m away during this time.
        Battlefield.Run(30, () => (farthest = Math.Max(farthest, Vector3.Distance(guard.Node.WorldPosition, new(5, 0, 5)))) > 10);
        // A patrolling guard must go at least 1 m but not beyond 10 m; the other may shift by 0.2
        // m at most.
        Assert.InRange(farthest, patrols ? 1 : 0, patrols ? 10 : 0.2f);
        unit.SetPosition(guard.Node.WorldPosition - new Vector3(0, 0, 9));
        Assert.True(Battlefield.Run(10, () => isStruck));
    }

    [Fact]
    public void A_wasp_flies_round_a_wall_and_stays_within_reach_of_blades()
    {
        using var field = new Battlefield();
        // The wall stands halfway between the two, 7 m wide and 3 m high, so the straight way is
        // closed.
        ShootingRange.AddWall(new(0, 1.5f, 6), new(7, 3, 0.4f));
        NavArea.Current!.Refresh(new(-5, 0, 5), new(5, 3, 7));
        var unit = AddPlayer(field, Vector3.Zero);
        var wasp = Battlefield.AddNpc("npc-wasp", new(0, 0, 12));
        var isStruck = false;
        unit.AddHitCallback((_, _) => isStruck = true);
        Assert.True(Battlefield.Run(12, () => isStruck), $"at {wasp.Node.WorldPosition}");
        // Measured at the moment of the first blow, or shortly after it: the wasp must have come
        // down to about half a metre.
        Assert.InRange(wasp.Node.WorldPosition.Y, 0.4f, 0.6f);
        unit.SetControlType(ControlType.AI);
        Assert.True(Battlefield.Run(20, () => !wasp.IsLive()));
    }

    [Fact]
    public void A_shooter_and_a_flyer_on_one_spot_beside_a_wall_fight()
    {
        using var field = new Battlefield();
        ShootingRange.AddWall(new(1.58f, 1, 0), new(2, 2, 6));
        NavArea.Current!.Refresh(new(-1, 0, -4), new(4, 2, 4));
        // The wall's near face is at X 0.58, a third of a metre from the spot that both units
        // share.
        var place = new Vector3(0.249f, 0, 0);
        AddPlayer(field, place, "unit-mistralG1", ControlType.AI);
        var wasp = Battlefield.AddNpc("npc-wasp", place);
        wasp.Node.WorldRotation = Quaternion.Identity;
        Assert.True(Battlefield.Run(20, () => wasp.Life < wasp.MaxLife), $"at {wasp.Node.WorldPosition}");
    }

    [Fact]
    public void A_sniper_keeps_its_distance_from_a_target_that_it_cannot_hurt()
    {
        using var field = new Battlefield();
        var unit = AddPlayer(field, Vector3.Zero);
        var sniper = Battlefield.AddNpc("npc-sniper", new(0, 0, 13));
        var hits = 0;
        unit.AddHitCallback((_, _) => hits++);
        Battlefield.Run(20);
        // It starts 13 m away, so it may give up less than a metre in 20 s, and it must have kept
        // shooting meanwhile.
        Assert.True(Apart(unit, sniper) > 12 && hits >= 4, $"{Apart(unit, sniper)} away after {hits} hits");
    }

    [Fact]
    public void Every_weapon_strikes_from_the_same_spot_from_afar_and_past_the_edge_of_cover()
    {
        var faults = new List<string>();
        foreach (var row in new[] { "unit-shrikeG1", "unit-dockhandG1", "unit-mistralG1", "unit-fletcherG1", "unit-thunderboxG1", "unit-lamplighterG1" })
            foreach (var id in new[] { "npc-turret", "npc-skitter", "npc-wasp", "item-crate" })
                foreach (var (distance, edge) in new (float, float)[] { (0, 0), (1.1f, 0), (7, 0), (7, 0.45f), (7, -0.45f) })
                {
                    using var field = new Battlefield();
                    if (edge != 0)
                    {
                        // The wall is 2 m wide and its centre lies 1 m beyond the edge, so it
                        // begins exactly at the edge: 0.45 gives X 0.45 to 2.45, and -0.45 gives
                        // -2.45 to -0.45. The line between the units at X 0 stays open by 0.45 m.
                        ShootingRange.AddWall(new(edge + MathF.Sign(edge), 1, 3.5f), new(2, 2, 1));
                        NavArea.Current!.Refresh(new(-4, 0, 2), new(4, 2, 5));
                    }
                    var unit = AddPlayer(field, Vector3.Zero, row, ControlType.AI);
                    var foe = Battlefield.AddNpc(id, new(0, 0, distance));
                    // Faults are gathered instead of asserted at once, so one run names all
                    // failing combinations of weapon, foe and place.
                    if (!Battlefield.Run(10, () => foe.Life < foe.MaxLife))
                        faults.Add($"{row} never strikes {id} from {distance} m, cover at {edge}: {Apart(unit, foe):0.0} m apart");
                }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [InlineData("unit-thunderboxG1")]
    [InlineData("unit-fletcherG1")]
    public void A_magazine_fired_on_the_run_finds_its_mark(string row)
    {
        foreach (var way in new[] { Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, -Vector3.UnitZ })
        {
            using var field = new Battlefield();
            var unit = AddPlayer(field, Vector3.Zero, row);
            var foe = Battlefield.AddNpc("npc-turret", new(0, 0, 5));
            // The turret loses no life and so stays a target for the whole magazine.
            foe.IsSimulating = true;
            unit.SetInvincible(true);
            var hits = 0;
            foe.AddHitCallback((_, _) => hits++);
            Battlefield.Run(3);
            var gun = (ActionRange)unit.Weapon!.ActionArray[0];
            unit.ActiveWeapon(true);
            Battlefield.Run(5, () =>
            {
                // Moves only while the foe is within range; otherwise running away along -Z would
                // carry the unit out of reach and the misses would say nothing about its aim.
                if (Apart(unit, foe) < gun.m_maxRange)
                    unit.Move(way);
                return !unit.ActionTable!.IsProgress;
            });
            // A shot leaves from each spawn point, so a magazine of 10 with two points makes 20
            // projectiles, of which 14 must hit.
            Assert.True(hits >= gun.m_magazine * gun.m_projectileSpawnPoints.Length * 0.7f, $"{hits} hits while going {way}");
        }
    }

    [Theory]
    [InlineData("npc-skitter", 5)]
    [InlineData("npc-scrapper", 3)]
    [InlineData("npc-gunner", 3)]
    [InlineData("npc-mender", 3)]
    public void Each_of_a_crowd_strikes_and_together_they_take_the_controls_for_a_quarter_of_the_time_at_most(string id, int count)
    {
        using var field = new Battlefield();
        var unit = AddPlayer(field, Vector3.Zero);
        var strikers = new HashSet<Actor>();
        unit.OnNetSynHit += (_, assailant, _, _, _, _, _) => strikers.Add(assailant);
        for (var i = 0; i < count; i++)
            Battlefield.AddNpc(id, Vector3.Transform(new(0, 0, 5 + i * 0.7f), Angles.FromEuler(0, 360f * i / count, 0)));
        Battlefield.Run(3);
        var lost = 0f;
        // Adds a tick for each one in which the unit cannot be controlled or is stiff. The limit
        // equals the whole running time, so it does not cut the measurement short.
        Battlefield.Run(30, () => (lost += unit is { IsControlable: true, IsStiffen: false } ? 0 : Battlefield.Tick) > 30);
        Assert.Equal(count, strikers.Count);
        // Between 0.3 s and 7.5 s of the 30 s may be lost, so a crowd that never interferes fails
        // as well.
        Assert.InRange(lost / 30, 0.01f, 0.25f);
    }

    [Theory]
    [InlineData("npc-turret")]
    [InlineData("npc-gunner")]
    public void Nobody_is_stopped_by_a_wreck(string id)
    {
        using var field = new Battlefield();
        var unit = AddPlayer(field, new(0, 0, -1.2f), "unit-shrikeG2");
        var foe = Battlefield.AddNpc(id, Vector3.Zero);
        foe.SetControlType(ControlType.NONE);
        Battlefield.Run(0.5f);
        foe.OnDeath();

        // The way from Z -1.2 to 2 leads straight over the place where the foe fell. It has to be
        // covered within a second, which leaves little time for being held up.
        Assert.True(Battlefield.Run(1, () =>
        {
            unit.Move(Vector3.UnitZ);
            return unit.GetPosition().Z > 2;
        }), $"{unit.GetPosition()}");
    }

    [Fact]
    public void Played_by_hand_a_defender_holds_out_much_longer_than_a_gunner()
    {
        static double Last(string row)
        {
            using var field = new Battlefield();
            // Added directly and not through AddPlayer, because this unit must be able to die. The
            // foes are simulating instead, so their number stays the same until then.
            var unit = field.Add(row, Vector3.Zero, control: ControlType.MANUAL);
            foreach (var (id, place) in new (string, Vector3)[] { ("npc-scrapper", new(5, 0, 0)), ("npc-skitter", new(-5, 0, 0)), ("npc-scrapper", new(0, 0, 6)), ("npc-gunner", new(4, 0, -6)), ("npc-gunner", new(-4, 0, -6)) })
                Battlefield.AddNpc(id, place).IsSimulating = true;
            var start = GameTime.Now;
            Assert.True(Battlefield.Run(1000, () =>
            {
                // Shift is held for as long as it works, and Space in between.
                if (unit is { IsUsableCharacteristic: true, IsInvokedCharacteristic: false, ActionTable.IsProgress: false })
                    unit.InvokeCharacteristic(Vector3.Zero);
                if (!unit.IsInvokedCharacteristic)
                    unit.ActiveWeapon(true);
                return !unit.IsLive();
            }));
            return GameTime.Now - start;
        }

        double defender = Last("unit-terrapinG1"), gunner = Last("unit-mistralG1");
        // The factor compares the two times: if the gunner lasts 20 s, the defender must last more
        // than 34 s.
        Assert.True(defender > 1.7 * gunner, $"{defender:0} s and {gunner:0} s");
    }
}
