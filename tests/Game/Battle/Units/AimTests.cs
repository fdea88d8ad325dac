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
    [InlineData(Swordsman, 1.5f, 1.2f, false)]
    [InlineData(Marksman, 13, 9, true)]
    [InlineData(Marksman, 9, 2, false)]
    [InlineData(Marksman, 9, 2, true, true)]
    public void A_target_that_cannot_be_struck_makes_room_for_the_nearest_who_can(string machine, float targetAt, float otherAt, bool makesRoom, bool isCovered = false)
    {
        var (unit, target, other) = Meet(machine, targetAt, otherAt);
        if (isCovered)
            ShootingRange.AddWall(new Vector3(0, 1, targetAt / 2), new Vector3(3, 2, 1));
        Hold(unit, 0.1f);

        Assert.Same(makesRoom ? other : target, unit.Target);
    }

    [Fact]
    public void A_picked_target_stays_for_some_seconds_wherever_it_is()
    {
        var (unit, near, far) = Meet(Marksman, 2, 10.5f);
        unit.Aim.PickNext();
        Assert.Same(far, unit.Target);
        far.SetPosition(new Vector3(14, 0, 0));

        Assert.False(Hold(unit, 2, until: () => unit.Target != far));
        Assert.True(Hold(unit, 2, until: () => unit.Target == near));
    }

    [Fact]
    public void Who_steers_walks_until_his_target_is_within_reach_and_who_stands_strikes_at_once()
    {
        var (unit, target, _) = Meet(Marksman, 15, -19);
        Assert.True(Hold(unit, 3, Vector3.UnitZ, () => unit.ActionTable!.IsProgress));
        Assert.InRange(unit.CalculateDistanceToTarget(target), unit.ActionTable!.MaxRange - 0.5f, unit.ActionTable.MaxRange);

        unit.SetPosition(new Vector3(0, 0, -5));
        Assert.True(Hold(unit, 3, until: () => !unit.ActionTable.IsProgress));
        Assert.True(Hold(unit, 3, until: () => unit.ActionTable.IsProgress));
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

    /// <summary>Nothing tells the player how far the shots of a pistol fly, and a sniper hits him from there.</summary>
    [Theory]
    [InlineData(Swordsman)]
    [InlineData(Marksman)]
    [InlineData(Gunman)]
    public void Who_stands_and_holds_the_key_hurts_a_lonely_enemy_from_as_far_as_a_sniper_shoots(string machine)
    {
        var (unit, target, _) = Meet(machine, 12.5f, -19);
        var hits = 0;
        target.AddHitCallback((_, _) => hits++);

        Assert.True(Hold(unit, 8, until: () => hits > 2));
    }
}
