namespace OVMod.Engine.Motion;

/// <summary>For shows: makes a mech walk from point to point and play one of its moves at each.</summary>
public sealed class Parade : Component
{
    /// <summary>The points to walk to, relative to the parent.</summary>
    public Vector3[] Way { get; set; } = [];
    public float Speed { get; set; } = 1.2f;

    /// <summary>Clips of its weapon, such as "attack_1", played in turn.</summary>
    public string[] Moves { get; set; } = [];

    private int m_point, m_move;

    protected override void OnStart() => Run(Go());

    private IEnumerator<Wait> Go()
    {
        var mech = Node.GetOrAdd<MechAnimation>();
        while (Way.Length > 0)
        {
            var goal = Way[m_point++ % Way.Length];
            while (Vector3.DistanceSquared(Node.Position, goal) > 1e-4f)
            {
                var way = goal - Node.Position;
                var length = way.Length();
                var off = Angles.Difference(Node.Euler.Y, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees);
                Node.Euler = new Vector3(0, Node.Euler.Y + Math.Clamp(off, -120 * GameTime.Delta, 120 * GameTime.Delta), 0);
                if (MathF.Abs(off) < 30)
                    Node.Position += way * Math.Min(1, Speed * GameTime.Delta / length);
                yield return Wait.Frame;
            }
            yield return Wait.Seconds(0.4f);
            if (Moves.Length == 0)
                continue;
            var clip = $"{mech.Weapon.ToLowerInvariant()}.{Moves[m_move++ % Moves.Length]}";
            if (mech.CrossFade(clip))
                yield return Wait.Seconds((mech[clip]?.Length ?? 0) + 0.5f);
        }
    }
}
