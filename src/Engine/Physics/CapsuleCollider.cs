namespace OVMod.Engine;

/// <summary>A standing capsule: a cylinder with round ends along the object's y axis.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set { field = value; Changed(); } } = 0.5f;
    public float Height { get; set { field = value; Changed(); } } = 2;
    private Vector3 _low, _high;
    private float _radius;

    protected override void Place(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        _radius = Radius * MathF.Max(scale.X, scale.Z);
        float half = MathF.Max(0, Height * scale.Y / 2 - _radius);
        Vector3 up = Node.Up * half;
        (_low, _high) = (Middle - up, Middle + up);
        Around = half + _radius;
    }

    internal Vector3 Low => _low;
    internal Vector3 High => _high;
    internal float WorldRadius => _radius;

    public override Vector3 Nearest(Vector3 point) => Shapes.NearestInBall(Shapes.NearestOnLine(_low, _high, point), _radius, point);

    internal override bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal) =>
        Shapes.StrikeCapsule(_low, _high, _radius, from, way, length, out distance, out normal);
}
