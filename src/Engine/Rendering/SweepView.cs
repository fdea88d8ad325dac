namespace OVMod.Engine.Rendering;

/// <summary>
/// Draws the glow of a swinging blade: the area that its outer part has just passed over, narrower where it is older. It appears
/// only when the blade swings round the hand, not when it merely moves along with the mech.
/// </summary>
public sealed class SweepView : ColouredView
{
    private const int Most = 24;

    /// <summary>The largest angle, in radians, that one straight piece of the arc stands for, and the most pieces between two pictures.</summary>
    private const float Piece = .11f;
    private const int MostPieces = 16;

    private record struct Pose(Vector3 Hand, Vector3 Blade, double Time, float Light);

    private readonly Pose[] m_poses = new Pose[Most];
    private int m_first, m_count;

    /// <summary>Seconds until a part of the glow has faded.</summary>
    public float Time { get; set; } = .16f;
    /// <summary>The share of the blade, from its tip, that glows.</summary>
    public float Share { get; set; } = .55f;
    /// <summary>Speed of the tip relative to the hand, in metres per second, at which the glow begins (Slow) and is full (Fast).</summary>
    public float Slow { get; set; } = 6;
    public float Fast { get; set; } = 16;
    public override Color Colour { get; set; } = new(.35f, 1.2f, 1.9f);

    protected override void OnEnable()
    {
        base.OnEnable();
        m_count = 0;
    }

    private ref Pose At(int i) => ref m_poses[(m_first + Math.Clamp(i, 0, m_count - 1)) % Most];

    protected internal override void Draw(RenderList list)
    {
        Vector3 tip = Place.Translation, hand = Node.Parent?.Drawn.Translation ?? tip;
        var now = list.Time;
        // The first pose older than the glow stays, because the tail lies between it and the next.
        while (m_count > 1 && now - At(1).Time > Time)
            Forget();
        if (m_count == 0 || now > At(m_count - 1).Time)
            Remember(hand, tip - hand, now);
        for (var i = 0; i + 1 < m_count; i++)
            if (At(i).Light > 0 || At(i + 1).Light > 0)
                DrawBetween(i, list);
    }

    private void Forget()
    {
        m_first = (m_first + 1) % Most;
        m_count--;
    }

    private void Remember(Vector3 hand, Vector3 blade, double now)
    {
        var light = 0f;
        if (m_count > 0)
        {
            var last = At(m_count - 1);
            light = Math.Clamp((Vector3.Distance(blade, last.Blade) / (float)(now - last.Time) - Slow) / (Fast - Slow), 0, 1);
        }
        if (m_count == Most)
            Forget();
        m_count++;
        At(m_count - 1) = new(hand, blade, now, light);
    }

    /// <summary>Draws the way from one picture's pose to the next as the arc that the blade describes.</summary>
    private void DrawBetween(int i, RenderList list)
    {
        ref readonly var from = ref At(i);
        ref readonly var to = ref At(i + 1);
        var turn = MathF.Acos(Math.Clamp(Vector3.Dot(from.Blade, to.Blade) / MathF.Max(from.Blade.Length() * to.Blade.Length(), 1e-6f), -1, 1));
        var pieces = Math.Clamp((int)MathF.Ceiling(turn / Piece), 1, MostPieces);
        var start = Between(i, 0, list.Time);
        for (var piece = 1; piece <= pieces; piece++)
        {
            var end = Between(i, (float)piece / pieces, list.Time);
            if (end.Fresh > 0 && end.Light > 0)
            {
                ref var sprite = ref list.Sprites.Add();
                sprite = Sprite.Line(SpriteKind.Ribbon, start.Middle, end.Middle, end.Across.Length(), new(Colour.R * end.Light, Colour.G * end.Light, Colour.B * end.Light, 0));
                sprite.Shape = SpriteShape.Band;
                (sprite.Before, sprite.After) = (start.Across, end.Across);
                (sprite.Detail, sprite.FarDetail) = (start.Fresh, end.Fresh);
                sprite.Layer = Node.Layer;
            }
            start = end;
        }
    }

    /// <summary>The glowing part of the blade at a share of the way between two poses: its middle, and from there to the tip.</summary>
    private (Vector3 Middle, Vector3 Across, float Fresh, float Light) Between(int i, float share, double now)
    {
        ref readonly var from = ref At(i);
        ref readonly var to = ref At(i + 1);
        var blade = Curve(At(i - 1).Blade, from.Blade, to.Blade, At(i + 2).Blade, share);
        blade *= float.Lerp(from.Blade.Length(), to.Blade.Length(), share) / MathF.Max(blade.Length(), 1e-6f);
        var fresh = Math.Clamp(1 - (float)(now - double.Lerp(from.Time, to.Time, share)) / Time, 0, 1);
        var across = blade * (Share / 2 * MathF.Sqrt(fresh));
        return (Vector3.Lerp(from.Hand, to.Hand, share) + blade - across, across, fresh, float.Lerp(from.Light, to.Light, share));
    }

    /// <summary>A smooth curve from b to c that comes from a and goes on to d.</summary>
    private static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}
