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

    private (Entity.Character Unit, Actor Ahead, Actor Aside) Meet(string machine, float ahead, float aside)
    {
        var unit = m_field.Add(machine, Vector3.Zero, control: ControlType.MANUAL);
        var foes = new[] { new Vector3(0, 0, ahead), new Vector3(aside, 0, 0) }
            .Select(place => m_field.Add("unit-terrapinG1", place, isEnemy: true, control: ControlType.NONE)).ToArray();
        Battlefield.Run(1.5f); // until the weapon is ready
        foreach (var foe in foes)
            foe.IsSimulating = true;
        unit.Target = foes[0];
        return (unit, foes[0], foes[1]);
    }

    /// <summary>Holds the attack key, and walks into a direction.</summary>
    private static bool Hold(Entity.Character unit, float seconds, Vector3 way = default, Func<bool>? until = null) => Battlefield.Run(seconds, () =>
    {
        unit.Aim.Attack(true, false, way != Vector3.Zero);
        unit.Move(way);
        return until?.Invoke() == true;
    });

    [Theory]
    [InlineData(Swordsman, 7, 1.5f, true)]
    [InlineData(Swordsman, 7, 9, false)] // it rushes there
    [InlineData(Swordsman, 7, 9, true, true)]
    [InlineData(Swordsman, 1.5f, 1.2f, false)]
    [InlineData(Marksman, 17, 9, true)]
    [InlineData(Marksman, 9, 2, false)]
    [InlineData(Marksman, 9, 2, true, true)]
    public void A_target_that_cannot_be_struck_makes_room_for_the_nearest_who_can(string machine, float targetAt, float otherAt, bool makesRoom, bool isCovered = false)
    {
        var (unit, target, other) = Meet(machine, targetAt, otherAt);
        Battlefield.Run(3); // until it can rush
        unit.Target = target;
        if (isCovered)
            ShootingRange.AddWall(new Vector3(0, 1, targetAt / 2), new Vector3(3, 2, 1));
        Hold(unit, 0.1f);

        Assert.Same(makesRoom ? other : target, unit.Target);
    }

    [Fact]
    public void A_crate_makes_room_for_an_enemy()
    {
        var (unit, foe, _) = Meet(Marksman, 9, 12);
        unit.Target = Battlefield.AddNpc("item-crate", new Vector3(2, 0, 2));
        Battlefield.Run(0.5f);
        Assert.IsType<Item>(unit.Target);
        Hold(unit, 0.1f);

        Assert.Same(foe, unit.Target);
    }

    /// <summary>From near to far in each layer, crates last, and nobody twice before all had their turn.</summary>
    [Theory]
    [InlineData("near far near far")]
    [InlineData("near middle near far near middle far near", 6)]
    [InlineData("near middle far near", 6, 0, "NPC")]
    [InlineData("near far near crate near far crate near", 0, 2)]
    public void The_player_picks_one_enemy_after_the_other(string order, float middleAt = 0, float crateAt = 0, string layerOfNear = "Enemy")
    {
        var (unit, near, far) = Meet(Marksman, 4, 9);
        (near.Node.Name, far.Node.Name) = ("near", "far");
        near.Node.SetLayer(Layers.Index(layerOfNear));
        unit.m_hostileLayerMask = Layers.Mask("Enemy", layerOfNear);
        if (middleAt > 0)
            m_field.Add("unit-terrapinG1", new Vector3(0, 0, -middleAt), isEnemy: true, control: ControlType.NONE).Node.Name = "middle";
        if (crateAt > 0)
            Battlefield.AddNpc("item-crate", new Vector3(0, 0, -crateAt)).Node.Name = "crate";
        Battlefield.Run(0.5f);
        unit.Target = near;
        List<string> picked = ["near"];
        while (picked.Count < order.Split(' ').Length)
        {
            unit.Aim.PickNext();
            picked.Add(unit.Target!.Node.Name);
        }

        Assert.Equal(order, string.Join(' ', picked));
    }

    [Fact]
    public void A_picked_target_stays_while_the_player_walks_there_and_for_some_seconds_of_blows_in_vain()
    {
        var (unit, near, far) = Meet(Marksman, 2, 10.5f);
        unit.Aim.PickNext();
        Assert.Same(far, unit.Target);
        far.SetPosition(new Vector3(19, 0, 0));

        Battlefield.Run(4, () => { unit.Aim.Attack(false, false, false); return false; }); // he takes his time
        Assert.False(Hold(unit, 2, until: () => unit.Target != far));
        Assert.False(Hold(unit, 4, new Vector3(0, 0, -0.01f), () => unit.Target != far));
        Assert.False(Hold(unit, 2, until: () => unit.Target != far));
        Assert.True(Hold(unit, 2, until: () => unit.Target == near));
    }

    /// <summary>The frame says whether the target can be struck, and the key obeys it. Only who cannot strike walks on.</summary>
    [Theory]
    [InlineData(Swordsman)]
    [InlineData("unit-terrapinG1")]
    [InlineData("unit-piledriverG1")]
    [InlineData(Marksman)]
    [InlineData(Gunman)]
    public void Who_steers_strikes_as_soon_as_he_can_and_walks_until_then(string machine)
    {
        var (unit, target, _) = Meet(machine, 7, -19);
        Battlefield.Run(3); // until it can rush
        Assert.InRange(Walk(7), 0, 1);
        var far = unit.Weapon is { Shoots: true } ? 17 : 7; // a rush has to cool
        Assert.InRange(Walk(far), 1, far - 2);

        float Walk(float distance)
        {
            Assert.True(Battlefield.Run(3, () => { unit.ActiveWeapon(false); return !unit.ActionTable!.IsProgress; }));
            unit.SetPosition(default);
            target.SetPosition(new Vector3(0, 0, distance));
            Assert.True(Hold(unit, 5, Vector3.UnitZ, () => unit.ActionTable!.IsProgress));
            Assert.True(unit.Aim.CanStrike(target));
            return unit.GetPosition().Z;
        }
    }

    [Theory]
    [InlineData(Swordsman)]
    [InlineData(Marksman)]
    public void A_new_press_strikes_wherever_the_target_is(string machine)
    {
        var (unit, _, _) = Meet(machine, 19, -19);
        unit.Aim.Attack(true, true, true);

        Assert.True(unit.ActionTable!.IsProgress);
    }

    [Fact]
    public void A_unit_that_was_dazed_stands_still_when_it_is_itself_again()
    {
        var (unit, _, _) = Meet(Swordsman, 15, -19);
        unit.AddBuff(Data.BuffTable.Instance.Find("DAZED")!);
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
        var size = 5 - unit.CalculateDistanceToTarget(target);
        var hits = 0;
        target.AddHitCallback((_, _) => hits++);
        foreach (var distance in (float[])[1, 2, 2.8f, 5, 8, 9, 9.5f, 12, 15])
        {
            Battlefield.Run(4, () => { unit.ActiveWeapon(false); return false; }); // until the weapon is ready, and a rush
            unit.SetPosition(new Vector3(0, 0, -8));
            target.SetPosition(new Vector3(0, 0, -8 + size + distance));
            unit.Target = target;
            Battlefield.Run(0.1f);
            (hits, var canStrike) = (0, unit.Aim.CanStrike(target));
            Assert.True(Hold(unit, 3, until: () => hits > 0) == canStrike, $"{machine} at {distance} m: {canStrike}, {hits} hits");
        }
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

        Assert.InRange(hits, usual / 3, usual * 2 / 3);
    }
}
