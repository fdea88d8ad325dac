namespace OVMod.Engine.Navigation;

/// <summary>Keeps agents from running into each other and from standing inside one another.</summary>
internal static class NavCrowd
{
    /// <summary>Seconds ahead for which an agent looks out for others.</summary>
    private const float LookAhead = 1.1f;

    /// <summary>An agent that stands this near to another's goal is what the other is heading for.</summary>
    private const float Aimed = .25f;

    // What speaks against a direction: each 90 degrees of turning, a change of the side on which others are passed, and a
    // collision at once. The direction with the smallest sum is taken.
    private const float TurnCost = .55f, ChangeOfSideCost = .35f, CollisionCost = 1.6f;

    /// <summary>How much a collision with an agent of lower priority counts, which makes way itself.</summary>
    private const float LowerPriorityWeight = .3f;

    /// <summary>If even the best direction costs more than this, the agent goes on at a share of its speed.</summary>
    private const float Crowded = 1.8f, CrowdedSpeed = .55f;

    /// <summary>The side is forgotten bit by bit while the agent walks straight on: the share that is left after each tick, and the least that counts.</summary>
    private const float SideKept = .9f, LeastSide = .2f;

    /// <summary>The share of two agents' radii at which their bodies really touch.</summary>
    private const float Touch = .8f;

    /// <summary>Metres of height between agents on different floors.</summary>
    private const float OtherFloor = 1.5f;

    // The part of the distance between two agents that stand too close which each has to go.
    private const float EqualGivesWay = .5f, LowerGivesWay = .85f, HigherGivesWay = .15f;

    /// <summary>Metres per second. Nobody is thrown aside.</summary>
    private const float FastestPush = 2.5f;

    private static readonly List<NavAgent> s_all = [];

    // The agents that the one being steered could run into.
    private static readonly List<(Vector3 Way, Vector3 Velocity, float Reach, float Weight)> s_near = [];

    /// <summary>The directions that an agent compares, from straight on to sideways.</summary>
    private static readonly (float Sin, float Cos, float Turn)[] s_turns =
        [.. new[] { 0f, 18, -18, 38, -38, 62, -62, 92, -92 }.Select(degrees => (MathF.Sin(degrees * Angles.ToRadians), MathF.Cos(degrees * Angles.ToRadians), degrees / 90))];

    public static void Add(NavAgent agent) => s_all.Add(agent);
    public static void Remove(NavAgent agent) => s_all.Remove(agent);

    /// <summary>
    /// The velocity nearest to the wanted one that runs into nobody soon. <paramref name="side"/> remembers on which side the
    /// agent passes others.
    /// </summary>
    public static Vector3 Avoid(NavAgent agent, Vector3 here, Vector3 wanted, ref float side)
    {
        float speed = wanted.Length(), best = float.MaxValue, turn = 0;
        var chosen = wanted;
        // Agents beyond the goal are not in the way.
        var horizon = MathF.Min(LookAhead, (Vector3.Distance(here, agent.Destination) - agent.Radius) / MathF.Max(speed, 1e-3f));
        CollectNear(agent, here, speed, horizon);
        foreach (var option in s_turns)
        {
            var way = new Vector3(wanted.X * option.Cos + wanted.Z * option.Sin, wanted.Y, wanted.Z * option.Cos - wanted.X * option.Sin);
            // An agent that has begun to pass on one side stays on it; otherwise two agents would keep dodging to the same side.
            var cost = MathF.Abs(option.Turn) * TurnCost + (option.Turn * side < 0 ? ChangeOfSideCost : 0);
            if (cost >= best)
                continue;
            foreach (var other in s_near)
                if (Meeting(other.Way, way - other.Velocity, other.Reach) is var time && time < horizon)
                    cost += (1 - time / LookAhead) * CollisionCost * other.Weight;
            if (cost >= best)
                continue;
            (best, chosen, turn) = (cost, way, option.Turn);
        }
        side = turn == 0 ? side * SideKept : MathF.Sign(turn);
        if (MathF.Abs(side) < LeastSide)
            side = 0;
        return best > Crowded ? chosen * CrowdedSpeed : speed > 0 ? chosen : default;
    }

    private static void CollectNear(NavAgent agent, Vector3 here, float speed, float horizon)
    {
        s_near.Clear();
        foreach (var other in s_all)
        {
            var place = other.Node.WorldPosition;
            float reach = agent.Radius + other.Radius, farthest = reach + (speed + other.Velocity.Length()) * horizon;
            // An agent does not avoid the one it is heading for.
            if (other == agent || Vector3.DistanceSquared(place, here) > farthest * farthest || Vector3.DistanceSquared(place, agent.Destination) < Aimed * Aimed)
                continue;
            s_near.Add((place - here, other.Velocity, reach, agent.Priority < other.Priority && other.Velocity != Vector3.Zero ? LowerPriorityWeight : 1));
        }
    }

    /// <summary>Time until two discs touch, in the unit of speed; float.MaxValue when they never do.</summary>
    private static float Meeting(Vector3 way, Vector3 speed, float reach)
    {
        float x = way.X, z = way.Z, sx = speed.X, sz = speed.Z;
        float c = x * x + z * z - reach * reach, b = x * sx + z * sz;
        if (b <= 0)
            return float.MaxValue;
        if (c <= 0)
            return 0;
        float a = sx * sx + sz * sz, root = b * b - a * c;
        return root < 0 || a < 1e-6f ? float.MaxValue : (b - MathF.Sqrt(root)) / a;
    }

    /// <summary>
    /// Shortens a move so that it ends at the first agent in its way. An agent that already touches another can still move
    /// away from it.
    /// </summary>
    public static Vector3 Stop(NavAgent agent, Vector3 here, Vector3 way)
    {
        float free = 1;
        foreach (var other in s_all)
        {
            if (other == agent)
                continue;
            var off = other.Node.WorldPosition - here;
            if (MathF.Abs(off.Y) < OtherFloor)
                free = MathF.Min(free, Meeting(off, way, (agent.Radius + other.Radius) * Touch));
        }
        return way * free;
    }

    /// <summary>How far agents that stand too close push this one away in this tick.</summary>
    public static Vector3 Push(NavAgent agent, Vector3 here, float seconds)
    {
        var push = Vector3.Zero;
        foreach (var other in s_all)
        {
            if (other == agent)
                continue;
            var way = here - other.Node.WorldPosition;
            if (MathF.Abs(way.Y) > OtherFloor)
                continue;
            way.Y = 0;
            float reach = agent.Radius + other.Radius, apart = way.LengthSquared();
            if (apart >= reach * reach)
                continue;
            apart = MathF.Sqrt(apart);
            var share = agent.Priority == other.Priority ? EqualGivesWay : agent.Priority > other.Priority ? LowerGivesWay : HigherGivesWay;
            var out_ = apart > 1e-3f ? way / apart : agent.Node.Id > other.Node.Id ? Vector3.UnitX : -Vector3.UnitX;
            push += out_ * ((reach - apart) * share);
        }
        float length = push.Length(), most = FastestPush * seconds;
        return length > most ? push * (most / length) : push;
    }
}
