namespace OVMod.Engine.Rendering;

/// <summary>Draws a ribbon of light along the object's recent path.</summary>
public sealed class TrailView : ColouredView
{
    private const int Most = 64;

    private readonly (Vector3 Place, double Time)[] m_points = new (Vector3, double)[Most];
    private int m_first, m_count;

    /// <summary>Seconds until a part of the ribbon has faded; at 0 or below nothing is shown.</summary>
    public float Time { get; set; } = .4f;
    public float Width { get; set; } = .08f;
    public override Color Colour { get; set; } = new(.25f, 1f, 1.6f);
    public float LeastStep { get; set; } = .03f;

    public void Clear() => m_count = 0;

    protected override void OnEnable()
    {
        base.OnEnable();
        Clear();
    }

    private ref (Vector3 Place, double Time) Point(int i) => ref m_points[(m_first + i) % Most];

    protected internal override void Draw(RenderList list)
    {
        var here = Place.Translation;
        var now = list.Time;
        while (m_count > 0 && now - Point(0).Time > Time)
        {
            m_first = (m_first + 1) % Most;
            m_count--;
        }
        if (Time <= 0)
            return;
        // The newest point moves with the object until it is far enough from the one before.
        if (m_count < 2 || Vector3.DistanceSquared(Point(m_count - 2).Place, here) > LeastStep * LeastStep)
        {
            if (m_count == Most)
            {
                m_first = (m_first + 1) % Most;
                m_count--;
            }
            m_count++;
        }
        Point(m_count - 1) = (here, now);
        for (var i = 0; i + 1 < m_count; i++)
        {
            ref var sprite = ref list.Sprites.Add();
            sprite = Sprite.Line(SpriteKind.Ribbon, Point(i).Place, Point(i + 1).Place, Width, Colour.ToVector());
            sprite.Shape = SpriteShape.Ribbon;
            sprite.Before = Point(Math.Max(0, i - 1)).Place;
            sprite.After = Point(Math.Min(m_count - 1, i + 2)).Place;
            sprite.Detail = 1 - (float)(now - Point(i).Time) / Time;
            sprite.FarDetail = 1 - (float)(now - Point(i + 1).Time) / Time;
            sprite.Layer = Node.Layer;
        }
    }
}
