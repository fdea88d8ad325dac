/*
 * Tests finding a way on two levels: NavGrid alone, which is asked for the corners of a path, and
 * agents that walk in a NavArea while Loop.Tick advances the world. Walls are put up before the
 * grid or the area is made, and a later change has to be announced with Refresh. The tests with a
 * single walker try many starts and collect the failures in a list, so that one run names every
 * place where it got stuck.
 */
using OVMod.Engine;
using OVMod.Engine.Navigation;
using static OVMod.Tests.Support.ShootingRange;

namespace OVMod.Tests.Game.Battle.Field;

public class NavigationTests
{
    public NavigationTests()
    {
        Open();
        AddWall(new(0, -0.5f, 0), new(20, 1, 20), "Terrain");
    }

    private static NavAgent AddAgent(Vector3 place)
    {
        var agent = new NavAgent();
        new Node("Agent") { Position = place }.Add(agent);
        return agent;
    }

    [Fact]
    public void The_way_leads_round_a_wall_and_through_its_gate_once_that_opens()
    {
        // A wall across the floor, with a narrow gap at the far right and a gate in the middle.
        AddWall(new(-6.2f, 1, 0), new(10, 2, 0.4f));
        AddWall(new(4, 1, 0), new(8, 2, 0.4f));
        // The walls end at X -1.2 and begin again at 0. The gate covers -1.3 to 0.1 and so
        // overlaps both, which leaves only the gap between 8 and the edge of the floor at 10.
        var gate = AddWall(new(-0.6f, 1, 0), new(1.4f, 2, 0.4f));
        var grid = new NavGrid(new(-10, -1, -10), new(10, 4, 10));
        var corners = new List<Vector3>();

        Assert.True(grid.FindPath(new(-3, 0, -4), new(-3, 0, 4), corners));
        Assert.Equal(new Vector3(-3, 0, 4), corners[^1]);
        Assert.Contains(corners, corner => corner.X > 8);
        // Few corners mean that the path is drawn straight and does not follow the grid from cell
        // to cell.
        Assert.InRange(corners.Count, 2, 5);
        var from = new Vector3(-3, 0, -4);
        // Each leg must be free in a straight line, the first one from the start itself.
        foreach (var corner in corners)
        {
            Assert.True(grid.IsClear(from, corner));
            from = corner;
        }

        gate.Node.DestroyNow();
        // The grid is told which region to look at again, here X -4 to 2 and Z -1 to 1, which
        // encloses the gate. The same list is passed once more and must hold only the new path, as
        // the old corner beyond 8 would fail the check below.
        grid.Refresh(new(-4, -1, -1), new(2, 4, 1));
        Assert.True(grid.FindPath(new(-3, 0, -4), new(-3, 0, 4), corners));
        Assert.All(corners, corner => Assert.True(corner.X < 2));
    }

    [Fact]
    public void A_goal_out_of_reach_is_approached()
    {
        // Four walls form a closed box around (5, 0, 5), with sides 3 m from its middle.
        foreach (var (place, size) in new (Vector3, Vector3)[] { (new(5, 1, 2), new(6, 2, 0.5f)), (new(5, 1, 8), new(6, 2, 0.5f)), (new(2, 1, 5), new(0.5f, 2, 6)), (new(8, 1, 5), new(0.5f, 2, 6)) })
            AddWall(place, size);
        var grid = new NavGrid(new(-10, -1, -10), new(10, 4, 10));
        var corners = new List<Vector3>();

        Assert.True(grid.FindPath(new(-5, 0, -5), new(5, 0, 5), corners));
        // A path is found all the same, but it ends outside, as near to the box as the walker can
        // get.
        Assert.InRange(Vector3.Distance(corners[^1], new(5, 0, 5)), 2, 5);
    }

    [Fact]
    public void A_crowd_passes_through_itself_without_garbage()
    {
        new Node("Area").Add(new NavArea { Size = new(20, 4, 20) });
        var agents = new List<(NavAgent Agent, Vector3 Goal)>();
        for (var i = 0; i < 12; i++)
        {
            var place = new Vector3(MathF.Sin(i * MathF.Tau / 12), 0, MathF.Cos(i * MathF.Tau / 12)) * 7;
            // The twelve start on a circle of 7 m, each with the opposite point as its goal, so
            // that all ways cross in the middle.
            agents.Add((AddAgent(place), -place));
        }
        var closest = float.MaxValue;
        var before = 0L;
        for (var tick = 0; tick < 300; tick++)
        {
            foreach (var (agent, goal) in agents)
                agent.Destination = goal;
            Loop.Tick(Tick);
            // The first ticks may still allocate while buffers grow, so counting begins at tick
            // 100. The test's own loops are counted as well and must not allocate either.
            if (tick == 100)
                before = GC.GetAllocatedBytesForCurrentThread();
            foreach (var (one, _) in agents)
                foreach (var (two, _) in agents)
                    if (one != two)
                        closest = MathF.Min(closest, Vector3.Distance(one.Node.WorldPosition, two.Node.WorldPosition));
        }

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.InRange(closest, 0.55f, 2); // units with a radius of 0.5 may touch but not overlap
        Assert.All(agents, a => Assert.InRange(Vector3.Distance(a.Agent.Node.WorldPosition, a.Goal), 0, 1.2f));
    }

    /// <summary>The radii of a hauler and a mech. From some starts, a corner of the path is where the hauler stands.</summary>
    [Theory]
    [InlineData(-4, 0.8f)] // at the entrance of the bridge
    [InlineData(0, 0)] // with no room on either side
    public void A_walker_gets_past_one_who_stands_on_a_bridge(float x, float z)
    {
        // The blocks leave a passage 4.1 m wide, from X -3.5 to 5.5. A hauler with a radius of 1.2
        // in its middle leaves 0.85 m on either side, while the walker is 1.46 m wide.
        foreach (var side in new[] { -1, 1 })
            AddWall(new(1, 1, side * 7.05f), new(9, 2, 10));
        new Node("Area").Add(new NavArea { Size = new(20, 4, 20) });
        Vector3 post = new(x, 0, z), goal = new(4.5f, 0, 0);
        var (hauler, walker) = (AddAgent(post), AddAgent(default));
        (hauler.Radius, hauler.IsFixed, walker.Radius, walker.Speed) = (1.2f, true, 0.73f, 4);
        var stalls = new List<string>();
        for (var startX = -9f; startX <= -6; startX++)
            for (var startZ = -6f; startZ <= 6; startZ += 0.25f)
            {
                walker.Node.WorldPosition = new(startX, 0, startZ);
                // The walker was set down somewhere else, so the path from its last place no
                // longer fits.
                walker.ResetPath();
                walker.Destination = goal;
                // Beyond X 3.6 the walker counts as past the hauler; it gets 12 seconds for that.
                for (var tick = 0; tick < 12 / Tick && walker.Node.WorldPosition.X < goal.X - 0.9f; tick++)
                    Loop.Tick(Tick);
                if (walker.Node.WorldPosition.X < goal.X - 0.9f)
                    stalls.Add($"from {startX}, {startZ} at {walker.Node.WorldPosition:0.0}");
            }
        Assert.Empty(stalls);
    }

    /// <summary>Tilted crates leave narrow gaps and enclosed corners between them.</summary>
    [Fact]
    public void A_walker_that_was_pushed_about_among_crates_finds_its_way_again()
    {
        // The fixed seed gives the same crates and pushes in each run, so that a failure can be
        // repeated.
        var random = new Random(7);
        for (var i = 0; i < 80; i++)
            AddWall(Place() + Vector3.UnitY, new(1.2f, 2, 1.2f)).Node.Rotation = Quaternion.CreateFromYawPitchRoll(random.NextSingle() * 3, 0, 0);
        new Node("Area").Add(new NavArea { Size = new(20, 4, 20) });
        var walker = AddAgent(default);
        walker.Speed = 4;
        var stalls = new List<string>();
        for (var walk = 0; walk < 300; walk++)
        {
            // A random place may lie inside a crate, so the walk starts at a walkable point near
            // it.
            NavArea.Current!.Sample(Place(), 5, out var start);
            walker.Node.WorldPosition = start;
            for (var push = 0; push < 8; push++)
            {
                // The length of a step for 6 m per second. Each of the eight pushes lasts 15 ticks
                // in one direction.
                var way = Vector3.Normalize(Place()) * (6 * Tick);
                for (var tick = 0; tick < 15; tick++)
                    walker.Move(way);
            }
            var pushed = walker.Node.WorldPosition;
            walker.ResetPath();
            // The walker was pushed here from its start, so a way back should exist. If it loses
            // its path early, the loop ends and the distance below tells whether it had arrived.
            walker.Destination = start;
            for (var tick = 0; tick < 20 / Tick && walker.HasPath; tick++)
                Loop.Tick(Tick);
            if (Vector3.Distance(walker.Node.WorldPosition, start) > 0.5f)
                stalls.Add($"pushed to {pushed:0.00}, stands at {walker.Node.WorldPosition:0.00} instead of {start:0.00}");
        }
        Assert.Empty(stalls);

        Vector3 Place() => new(random.NextSingle() * 18 - 9, 0, random.NextSingle() * 18 - 9);
    }

    /// <summary>It chases somebody on the other side: in each tick it is sent there again. A fast one takes more than half a cell at a step.</summary>
    [Fact]
    public void A_fast_walker_comes_round_a_crate_from_every_place_beside_it()
    {
        AddWall(new(0.1f, 0.55f, 0.4f), new(2, 1.1f, 1)).Node.Rotation = Quaternion.CreateFromYawPitchRoll(25 * Angles.ToRadians, 0, 0);
        new Node("Area").Add(new NavArea { Size = new(20, 6, 20), Radius = 0.4f });
        var walker = AddAgent(default);
        walker.Speed = 5;
        var (goal, stalls) = (new Vector3(1.4f, 0, 4.9f), new List<string>());
        for (var x = -2f; x <= 2; x += 0.1f)
            for (var z = -1.5f; z <= 1; z += 0.1f)
            {
                // Starts inside the crate or too close to it are left out.
                if (!NavArea.Current!.IsWalkable(new(x, 0, z)))
                    continue;
                walker.Node.WorldPosition = new(x, 0, z);
                walker.ResetPath();
                for (var tick = 0; tick < 5 / Tick && Vector3.Distance(walker.Node.WorldPosition, goal) > 0.5f; tick++)
                {
                    // Set at each tick, as in a chase. A walker that chose the other side of the
                    // crate with each new order would never get round it. The farthest start is
                    // some 7.3 m from the goal, about 1.5 seconds at this speed, so 5 seconds
                    // leave ample time for the detour.
                    walker.Destination = goal;
                    Loop.Tick(Tick);
                }
                if (Vector3.Distance(walker.Node.WorldPosition, goal) > 0.5f)
                    stalls.Add($"from {x:0.0}, {z:0.0} at {walker.Node.WorldPosition:0.00}");
            }
        Assert.Empty(stalls);
    }
}
