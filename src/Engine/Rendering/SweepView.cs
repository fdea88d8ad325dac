namespace OVMod.Engine.Rendering;

/// <summary>
/// Draws the glow of a swinging blade: a ribbon along the path of its outer part. It appears only when the blade swings round
/// the hand, not when it merely moves along with the mech.
/// </summary>
public sealed class SweepView : ColouredView
{
    private const int Most = 24;

    private readonly (Vector3 Place, double Time, float Light)[] m_points = new (Vector3, double, float)[Most];
    private int m_first, m_count;
    private Vector3 m_lastOff;

    /// <summary>Seconds until a part of the ribbon has faded.</summary>
    public float Time { get; set; } = .16f;
    /// <summary>The share of the blade, from its tip, that glows.</summary>
    public float Share { get; set; } = .5f;
    /// <summary>Speed of the tip relative to the hand, in metres per second, at which the glow begins (Slow) and is full (Fast).</summary>
    public float Slow { get; set; } = 6;
    public float Fast { get; set; } = 16;
    public override Color Colour { get; set; } = new(.35f, 1.2f, 1.9f);

    protected override void OnEnable()
    {
        base.OnEnable();
        m_count = 0;
    }

    private ref (Vector3 Place, double Time, float Light) Point(int i) => ref m_points[(m_first + i) % Most];

    protected internal override void Draw(RenderList list)
    {
        Vector3 tip = Place.Translation, hand = Node.Parent?.Drawn.Translation ?? tip, off = tip - hand;
        var now = list.Time;
        while (m_count > 0 && now - Point(0).Time > Time)
        {
            m_first = (m_first + 1) % Most;
            m_count--;
        }
        var before = m_count > 0 ? Point(m_count - 1).Time : now;
        if (now > before || m_count == 0)
        {
            var seconds = MathF.Max((float)(now - before), .001f);
            var light = m_count == 0 ? 0 : Math.Clamp((Vector3.Distance(off, m_lastOff) / seconds - Slow) / (Fast - Slow), 0, 1);
            if (m_count == Most)
            {
                m_first = (m_first + 1) % Most;
                m_count--;
            }
            m_count++;
            Point(m_count - 1) = (hand + off * (1 - Share / 2), now, light);
            m_lastOff = off;
        }
        var width = off.Length() * Share / 2;
        for (var i = 0; i + 1 < m_count; i++)
        {
            ref var from = ref Point(i);
            ref var to = ref Point(i + 1);
            if (to.Light <= 0)
                continue;
            ref var sprite = ref list.Sprites.Add();
            sprite = Sprite.Line(SpriteKind.Ribbon, from.Place, to.Place, width, new(Colour.R * to.Light, Colour.G * to.Light, Colour.B * to.Light, 0));
            sprite.Shape = SpriteShape.Ribbon;
            sprite.Before = Point(Math.Max(0, i - 1)).Place;
            sprite.After = Point(Math.Min(m_count - 1, i + 2)).Place;
            sprite.Detail = 1 - (float)(now - from.Time) / Time;
            sprite.FarDetail = 1 - (float)(now - to.Time) / Time;
            sprite.Layer = Node.Layer;
        }
    }
}
