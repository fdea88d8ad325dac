/*
 * Reduces the capsule to a world line from m_low to m_high and a radius round it, all set in
 * Place, so that Shapes can answer both queries from these three values.
 */
namespace OVMod.Engine;

/// <summary>A standing capsule: a cylinder with round ends along the object's y axis.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set { field = value; Changed(); } } = 0.5f;
    public float Height { get; set { field = value; Changed(); } } = 2;
    private Vector3 m_low, m_high;
    private float m_radius;

    protected override void Place(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        m_radius = Radius * MathF.Max(scale.X, scale.Z);
        // Height includes the round ends: height 2 and radius 0.5 at scale 1 leave 0.5 on each
        // side of the middle. When the ends use up the whole height, this is 0 and the shape is a
        // ball.
        var half = MathF.Max(0, Height * scale.Y / 2 - m_radius);
        var up = Node.Up * half;
        (m_low, m_high) = (Middle - up, Middle + up);
        Around = half + m_radius;
    }

    internal Vector3 Low => m_low;
    internal Vector3 High => m_high;
    internal float WorldRadius => m_radius;

    public override Vector3 Nearest(Vector3 point) => Shapes.NearestInBall(Shapes.NearestOnLine(m_low, m_high, point), m_radius, point);

    internal override bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal) =>
        Shapes.StrikeCapsule(m_low, m_high, m_radius, from, way, length, out distance, out normal);
}
