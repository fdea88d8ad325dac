/*
 * Drives a ground motor, and in one test a flying one, and checks where orders, stick input,
 * pushes and routes take it. The constructor runs before each test and lays a floor with a
 * navigation area, puts the unit at Z -3 and starts its motor. After that a test calls Step, which
 * gives the input, updates the motor by hand and advances the world by one frame, in this order,
 * for each tick.
 */
using OVMod.Engine;
using OVMod.Engine.Navigation;
using static OVMod.Tests.Support.ShootingRange;

namespace OVMod.Tests.Game.Battle.Field;

public class MotorTests
{
    private readonly Dummy m_unit;
    private readonly OVGroundMovementMotor m_motor = new();

    public MotorTests()
    {
        Open();
        // The top of the floor is at height 0, and it reaches from -10 to 10 along X and Z.
        AddWall(new(0, -0.5f, 0), new(20, 1, 20), "Terrain");
        new Node("Area").Add(new NavArea { Size = new(20, 4, 20) });
        m_unit = AddTarget(new(0, 0, -3), "Player");
        m_unit.Node.Add(m_motor);
        m_motor.Initialize();
        m_motor.Enabled = true;
        Loop.Frame(Tick);
    }

    private void Step(float seconds, Vector3 input = default)
    {
        // Without rounding, a quotient such as 25.0001 would give 26 steps instead of 25.
        for (var i = MathF.Round(seconds / Tick); i > 0; i--)
        {
            // No input means no call at all, so that a standing order is not disturbed by a zero
            // move.
            if (input != default)
                m_motor.Move(input);
            m_motor.ManualUpdate();
            Loop.Frame(Tick);
        }
    }

    [Fact]
    public void Orders_end_once_also_at_the_middle_of_the_world()
    {
        var told = new List<string>();
        Assert.True(m_motor.MoveToPosition(new(5, 0, 5), () => told.Add("dropped")));
        // The new order replaces the first, whose callback must never run. The goal is the zero
        // vector on purpose: it is a real place and must not pass for "no goal".
        Assert.True(m_motor.MoveToPosition(Vector3.Zero, () =>
        {
            told.Add("there");
            // Stopping and giving a new order from within the callback must neither repeat "there"
            // nor lose "next".
            m_motor.Stop();
            m_motor.MoveToPosition(new(0, 0, 3), () => told.Add("next"));
        }));
        Step(3);

        Assert.Equal(["there", "next"], told);
        Assert.InRange(Vector3.Distance(m_unit.Node.WorldPosition, new(0, 0, 3)), 0, 0.6f);
    }

    [Fact]
    public void The_stick_comes_first()
    {
        m_motor.Move(Vector3.UnitX);
        Assert.False(m_motor.MoveToPosition(new(0, 0, 5), null));
        Step(1, Vector3.UnitX);
        Assert.Equal(4, m_unit.Node.WorldPosition.X, 1);
        Assert.Equal(-3, m_unit.Node.WorldPosition.Z, 3);
    }

    [Fact]
    public void A_push_goes_as_far_as_it_says_but_not_into_others()
    {
        // A negative distance goes against the direction: from -3 to -6.
        m_motor.RelativeMove(Vector3.UnitZ, -3, 15);
        Step(1);
        Assert.Equal(-6, m_unit.Node.WorldPosition.Z, 3);

        var other = AddTarget(new(0, 0, -3));
        other.Node.Add(new NavAgent());
        // From -6, a push of 6 would end at 0, beyond the other one at -3. It has to stop at least
        // 0.5 short of him.
        m_motor.RelativeMove(Vector3.UnitZ, 6, 15);
        Step(0.5f);
        Assert.InRange(m_unit.Node.WorldPosition.Z, -6, other.Node.WorldPosition.Z - 0.5f);
    }

    [Fact]
    public void Places_around_begin_behind_and_stay_on_the_ground()
    {
        // Only 2 m are left behind the unit here, so places 4 m behind would lie off the floor, at
        // -12.
        m_unit.Node.Position = new(0, 0, -8);
        var places = m_motor.GetValidSurroundPosition(4);
        Assert.All(places, place => Assert.InRange(place.Z, -10, 10));
        Assert.All(places, place => Assert.True(Vector3.Distance(place, m_unit.Node.WorldPosition) >= 2));

        m_unit.Node.Position = Vector3.Zero;
        places = m_motor.GetValidSurroundPosition(4);
        Assert.Equal(8, places.Count);
        Assert.Equal(-4, places[0].Z, 1);
    }

    [Fact]
    public void Flyers_stay_in_their_box_and_hover_where_they_are()
    {
        new Node("Air") { Position = new(0, 3, 0) }.Add(new OVAirMovementArena { m_range = new(10, 2, 10) });
        var flyer = AddTarget(new(0, 3, 0), "Player");
        flyer.Get<SphereCollider>()!.IsTrigger = true;
        var motor = new OVAirMovementMotor();
        flyer.Node.Add(motor);
        motor.Initialize();
        motor.Enabled = true;
        void Fly(float seconds, Vector3 input = default)
        {
            for (var i = MathF.Round(seconds / Tick); i > 0; i--)
            {
                if (input != default)
                    motor.Move(input);
                motor.ManualUpdate();
                Loop.Frame(Tick);
            }
        }

        var arrived = 0;
        // The box reaches from -5 to 5 along X and from 2 to 4 in height, so this goal is cut to
        // (5, 4, 2). Arriving there still counts, and only once.
        motor.MoveToPosition(new(20, 30, 2), () => arrived++);
        Fly(3);
        Assert.Equal(1, arrived);
        Assert.InRange(Vector3.Distance(flyer.Node.WorldPosition, new(5, 4, 2)), 0, 0.6f);

        var place = flyer.Node.WorldPosition;
        Fly(1);
        Assert.Equal(place, flyer.Node.WorldPosition);
        Fly(1, -Vector3.UnitX);
        Assert.Equal(place.X - 4, flyer.Node.WorldPosition.X, 1);
    }

    [Fact]
    public void A_route_is_walked_to_its_end()
    {
        var route = new Node("Route", null) { Position = new(0, 0, -3) }.Add<OVMod.AI.Route>();
        foreach (var place in new Vector3[] { new(0, 0, -3), new(4, 0, 0), new(-4, 0, 2) })
            route.InsertSpawnPointAt(route.m_points.Count).Node.WorldPosition = place;
        Assert.True(m_motor.SetRouter(route));
        // The route that is already being followed is refused.
        Assert.False(m_motor.SetRouter(route));
        // The way is about 5 m to the second point and 8.2 m to the third. At the 4 m per second
        // seen in The_stick_comes_first, that takes some 3.3 seconds.
        Step(6);

        Assert.Equal("03 POINT", route.CurPoint!.Name);
        Assert.InRange(Vector3.Distance(m_unit.Node.WorldPosition, new(-4, 0, 2)), 0, 0.6f);
    }
}
