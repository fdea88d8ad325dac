namespace OVMod.Engine.Navigation;

/// <summary>Keeps agents from running into each other and from standing inside one another.</summary>
internal static class NavCrowd
{
    private const float LookAhead = 1.1f, Aimed = .25f;

    /// <summary>The share of two agents' radii at which their bodies really touch.</summary>
    private const float Touch = .8f;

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
            var cost = MathF.Abs(option.Turn) * .55f + (option.Turn * side < 0 ? .35f : 0);
            if (cost >= best)
                continue;
            foreach (var other in s_near)
                if (Meeting(other.Way, way - other.Velocity, other.Reach) is var time && time < horizon)
                    cost += (1 - time / LookAhead) * 1.6f * other.Weight;
            if (cost >= best)
                continue;
            (best, chosen, turn) = (cost, way, option.Turn);
        }
        side = turn == 0 ? side * .9f : MathF.Sign(turn);
        if (MathF.Abs(side) < .2f)
            side = 0;
        return best > 1.8f ? chosen * .55f : speed > 0 ? chosen : default;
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
            // An agent of higher priority pays little heed to moving ones, since they make way.
            s_near.Add((place - here, other.Velocity, reach, agent.Priority < other.Priority && other.Velocity != Vector3.Zero ? .3f : 1));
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
            if (MathF.Abs(off.Y) < 1.5f)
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
            if (MathF.Abs(way.Y) > 1.5f)
                continue;
            way.Y = 0;
            float reach = agent.Radius + other.Radius, apart = way.LengthSquared();
            if (apart >= reach * reach)
                continue;
            apart = MathF.Sqrt(apart);
            var share = agent.Priority == other.Priority ? .5f : agent.Priority > other.Priority ? .85f : .15f;
            var out_ = apart > 1e-3f ? way / apart : agent.Node.Id > other.Node.Id ? Vector3.UnitX : -Vector3.UnitX;
            push += out_ * ((reach - apart) * share);
        }
        float length = push.Length(), most = 2.5f * seconds; // at most 2.5 metres per second, so that nobody is thrown aside
        return length > most ? push * (most / length) : push;
    }
}
