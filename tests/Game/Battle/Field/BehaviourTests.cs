/*
 * Puts one or two units on a small Battlefield, runs frames until a condition holds or the time is
 * up, and judges by positions, controller states and hits what the units did without orders. Each
 * test creates its own Battlefield and disposes it at the end.
 */
using OVMod.Engine;
using OVMod.Engine.Navigation;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Tests what units do by themselves, with the game's own mechs.</summary>
public class BehaviourTests
{
    private static Entity.Character AddTarget(Battlefield field, Vector3 place)
    {
        var target = field.Add("unit-terrapinG1", place, isEnemy: true, ControlType.NONE);
        target.IsSimulating = true;
        return target;
    }

    private static float Apart(Actor one, Actor two) => Vector3.Distance(one.Node.WorldPosition, two.Node.WorldPosition);

    [Fact]
    public void A_shooter_steps_back_from_who_stands_too_close()
    {
        using var field = new Battlefield();
        var shooter = field.Add("unit-mistralG1", Vector3.Zero);
        var target = AddTarget(field, new(0, 0, 1.6f));
        Assert.True(Battlefield.Run(12, () => Apart(shooter, target) > 3), $"{Apart(shooter, target)} from its target, {shooter.Controller!.CurState}");
    }

    [Fact]
    public void It_walks_round_a_wall_until_it_can_shoot()
    {
        using var field = new Battlefield();
        ShootingRange.AddWall(new(0, 1, 3), new(6, 2, 0.4f));
        // The refreshed box reaches from z 2 to 4 and so encloses the wall at z 3. Without this
        // the paths would not know of the wall.
        NavArea.Current!.Refresh(new(-4, 0, 2), new(4, 2, 4));
        var shooter = field.Add("unit-thunderboxG1", Vector3.Zero);
        shooter.Controller!.m_obstacleLayer = Layers.Mask("Static");
        var target = AddTarget(field, new(0, 0, 6));
        var hits = 0;
        target.AddHitCallback((_, _) => hits++);

        // The first volley may hit the wall. After that the unit must change its state only once.
        Assert.True(Battlefield.Run(6, () => shooter.Controller.CurState is OVAIStateChase));
        var changes = 0;
        var last = shooter.Controller.CurState;
        Assert.True(Battlefield.Run(15, () =>
        {
            // Compares with the state of the frame before, so each switch counts once; a unit that
            // wavers between two states soon exceeds the three allowed below.
            changes += last != shooter.Controller.CurState ? 1 : 0;
            last = shooter.Controller.CurState;
            return hits > 0;
        }));
        Assert.InRange(changes, 1, 3);
        // Both units start at x 0 with the wall between them, so a hit counts only if the shooter
        // went aside for it.
        Assert.True(MathF.Abs(shooter.Node.WorldPosition.X) > 1);
    }

    [Fact]
    public void Without_enemies_it_follows_a_friend_that_nobody_leads()
    {
        using var field = new Battlefield();
        Entity.Character leader = field.Add("unit-shrikeG1", Vector3.Zero, control: ControlType.MANUAL), follower = field.Add("unit-lynxG1", new(6, 0, 0));
        // The leader walks away from the follower, from x 0 to beyond -8, while the follower
        // starts at x 6 and must catch up.
        for (var i = 0; i < 75; i++)
        {
            leader.Move(-Vector3.UnitX);
            Loop.Frame(Battlefield.Tick);
        }
        Assert.Same(leader, follower.Commander);
        Assert.True(leader.Node.WorldPosition.X < -8);
        Assert.True(Battlefield.Run(5, () => Apart(leader, follower) < 3.1f), $"{Apart(leader, follower)} behind");
    }
}
