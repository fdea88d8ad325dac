/*
 * Projects world positions through the active camera and checks where they land in the viewport,
 * whose edges are left to the controls. Face begins a fight, chooses the nearest enemy as m_foe
 * and calls Hold, which puts the unit and its enemies back in place at each tick, so that the
 * camera is what moves. Tests then change m_place or the way to the enemy, hold again, and look at
 * the picture or at the longest step the camera took.
 */
using OVMod.Cam;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>What the battle's camera shows of a fight. The player stands in the open and all enemies but one are far away.</summary>
public sealed class FramingTests : StageTest
{
    private Actor m_foe = null!;
    /// <summary>
    /// Hold puts the unit back to m_place at each tick, so a test that moves the unit has to change
    /// m_place, too. m_eye is the camera's place at the last tick and carries over from one Hold to
    /// the next, so a jump between two calls counts in the second. It starts at zero, which makes
    /// the first result meaningless; Face drops it.
    /// </summary>
    private Vector3 m_place, m_eye;

    private static Camera Eye => Controller.Active!.m_camera!;

    private void Face(Vector3 way)
    {
        BeginFight("100101");
        Assert.True(HeadlessGame.Until(() => (m_foe = Unit.FindNearestFoe(100)!) is not null));
        Battle.PhaseController!.EnableNPCAI(false);
        m_foe.IsSimulating = true;
        m_place = Unit.GetPosition() + new Vector3(0, 0, 7);
        Hold(way, 2.5f);
    }

    /// <summary>Keeps the unit and the enemy where they are, and returns the camera's longest way in a tick.</summary>
    private float Hold(Vector3 way, float seconds, bool isMarked = true)
    {
        var longest = 0f;
        HeadlessGame.Until(() =>
        {
            // The first argument is read before the second assigns m_eye, so this is the distance
            // between the last tick's place and the present one.
            longest = Math.Max(longest, Vector3.Distance(m_eye, m_eye = Eye.Node.WorldPosition));
            Unit.SetPosition(m_place);
            foreach (var foe in Unit.FindNearestEnemyList(100) ?? [])
                foe.SetPosition(m_place + (foe == m_foe ? way : new Vector3(0, 0, 45)));
            Unit.Target = isMarked ? m_foe : null;
            // Never true, so that Until runs for the full time.
            return false;
        }, seconds);
        return longest;
    }

    [Fact]
    public void Unit_and_target_stand_between_the_controls_and_do_not_hide_each_other()
    {
        Face(Vector3.UnitZ * 3);
        Assert.InRange(Eye.ToViewport(Unit.GetPosition()).Y, 0.27f, 0.5f); // enemies behind the unit are seen, too
        Assert.InRange(Angles.ToEuler(Eye.Node.WorldRotation).X, 30, 36);
        foreach (var distance in (float[])[3, 7, 12.5f])
            for (var angle = 0f; angle < 6; angle += MathF.PI / 4)
            {
                Hold(new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * distance, 1.6f);
                // Viewport coordinates are fractions of the picture. Scaled to 1280 by 720, the
                // two must be more than 80 pixels apart.
                var apart = Eye.ToViewport(Unit.GetPosition()) - Eye.ToViewport(m_foe.GetPosition());
                Assert.True(new Vector2(apart.X * 1280, apart.Y * 720).Length() > 80, $"{distance} m away at {angle}, they are {apart} apart");
                foreach (var actor in (Actor[])[Unit, m_foe])
                    foreach (var height in (float[])[0, 1.7f])
                    {
                        // Both the ground point and one 1.7 m above it must be seen. Z has to be
                        // positive as well, as a point behind the camera can also project into
                        // these bounds.
                        var seen = Eye.ToViewport(actor.GetPosition() + new Vector3(0, height, 0));
                        Assert.True(seen is { X: > 0.183f and < 0.817f, Y: > 0.182f and < 0.868f, Z: > 0 }, $"{distance} m away at {angle}, {actor.Node.Name} is at {seen}");
                    }
            }
    }

    [Fact]
    public void The_nearest_enemy_is_shown_when_nobody_is_marked()
    {
        Face(new Vector3(0, 0, 4));
        Hold(new Vector3(2, 0, -8), 2, isMarked: false);
        var seen = Eye.ToViewport(m_foe.GetPosition());
        Assert.True(Unit.Target is null && seen is { X: > 0.18f and < 0.82f, Y: > 0.18f and < 0.87f, Z: > 0 }, $"it is at {seen}");
    }

    /// <summary>All enemies are farther away than a fight. The goal is so many metres to the right and ahead of the unit.</summary>
    [Theory]
    [InlineData(9, 0, 16.5f)]
    [InlineData(-30, 5, 16.5f)]
    [InlineData(0, 40, 10)]
    [InlineData(0, -20, 24)]
    public void Between_two_fights_the_way_is_seen_and_the_unit_stays_near_the_middle_and_large_enough(float right, float ahead, float farthest)
    {
        Face(new Vector3(0, 0, 45));
        var (chase, framing) = (Controller.Active!, new Framing());
        // The chase camera is switched off so that it does not overwrite the pose set here. At
        // each tick the camera is first put where the chase camera would have it, and Framing then
        // works from there.
        chase.Enabled = false;
        HeadlessGame.Until(() =>
        {
            (Eye.Node.WorldPosition, Eye.Node.WorldRotation) = (chase.CalcPosition(), Angles.FromEuler(chase.CalcAngle(), 0, 0));
            framing.Apply(Eye, Unit, m_place + new Vector3(right, 0, ahead));
            return false;
        }, 2.5f);

        Assert.InRange(Eye.ToViewport(m_place).X, 0.35f, 0.65f);
        // The goal itself may be too far away to be seen, as with 40 m ahead; what counts is the
        // point 8 m along the way to it.
        Assert.True(Eye.ToViewport(m_place + Vector3.Normalize(new Vector3(right, 0, ahead)) * 8) is { X: > 0.18f and < 0.82f, Y: > 0.18f and < 0.87f, Z: > 0 });
        Assert.InRange(Vector3.Distance(Eye.Node.WorldPosition, m_place), 5, farthest);
        Assert.InRange(Angles.ToEuler(Eye.Node.WorldRotation).X, 10, 26); // it looks far ahead
    }

    [Theory]
    [InlineData("another target")]
    [InlineData("another unit")]
    public void The_camera_glides_to(string goal)
    {
        Face(new Vector3(-9, 0, -3));
        var way = new Vector3(9, 0, -3);
        if (goal == "another unit")
        {
            // The way is measured before m_place shifts, so the unit and the enemy jump together
            // by about 2.2 m and keep their arrangement.
            way = m_foe.GetPosition() - m_place;
            m_place += new Vector3(-2, 0, -1);
            Unit.SetPosition(m_place);
            Battle.ResetCamera();
            Wait(0.04f); // until the next picture
        }
        // In the first 2.5 seconds some step must exceed 0.05, so the camera does move, but none
        // may exceed 0.9, which would be a cut. After that it has to be nearly at rest.
        Assert.InRange(Hold(way, 2.5f), 0.05f, 0.9f);
        Assert.InRange(Hold(way, 0.5f), 0, 0.02f);
    }

    [Fact]
    public void The_camera_does_not_overshoot_when_the_unit_rushes_to_a_target_behind_it()
    {
        Face(new Vector3(0, 0, -7.6f));
        var start = Eye.ToViewport(Unit.GetPosition()).Y;
        Keyboard.Press(Key.Space);
        // Until gives false only when its time runs out, so the unit must stay below this height
        // for the whole 2 seconds. Nothing holds the unit here, and the distance checked next
        // shows that it really rushed: it began 7.6 m away.
        Assert.False(HeadlessGame.Until(() => Eye.ToViewport(Unit.GetPosition()).Y > start + 0.03f, 2));
        Assert.True(Unit.CalculateDistanceToTarget(m_foe) < 3);
    }

    [Fact]
    public void After_a_long_way_the_unit_is_in_the_middle_at_once()
    {
        Face(new Vector3(0, 0, 4));
        m_place += new Vector3(0, 0, 14);
        Unit.SetPosition(m_place);
        Battle.ResetCamera();
        // 0.08 seconds leave no time to glide. After a jump of 14 m the camera has to cut, unlike
        // after the short one in The_camera_glides_to.
        Hold(new Vector3(0, 0, 4), 0.08f);

        Assert.InRange(Eye.ToViewport(Unit.GetPosition()).Y, 0.2f, 0.6f);
    }

    [Theory]
    [InlineData(0, -1)] // towards the camera
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    public void A_unit_that_is_thrown_away_stays_in_the_picture(float x, float z)
    {
        // The enemy stands opposite to the throw, so the unit flies away from it. Hold must not be
        // called after the push, as it would put the unit back.
        Face(new Vector3(-x, 0, -z) * 11);
        Unit.RelativeMove(new Vector3(x, 0, z), 14, 30);

        Assert.False(HeadlessGame.Until(() => Eye.ToViewport(Unit.GetPosition()) is not { X: > 0.05f and < 0.95f, Y: > 0.05f }, 1));
    }
}
