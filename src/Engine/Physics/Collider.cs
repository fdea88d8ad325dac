namespace OVMod.Engine;

/// <summary>Hears when something enters, stays in or leaves a trigger: on the trigger's object and on the visitor's.</summary>
public interface ITriggerListener
{
    void TriggerEntered(Collider own, Collider other);
    void TriggerStays(Collider own, Collider other) { }
    void TriggerLeft(Collider own, Collider other) { }
}

/// <summary>A shape that queries find. One per object is usual; its layer is the object's.</summary>
public abstract class Collider : Component
{
    private int _known = -1;

    /// <summary>Lets things through and tells of them.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>Middle of the shape in the object's own space.</summary>
    public Vector3 Center { get; set { field = value; _known = -1; } }

    /// <summary>Middle in the world.</summary>
    public Vector3 WorldCenter { get { Refresh(); return Middle; } }

    /// <summary>Radius of a ball that holds the whole shape.</summary>
    public float Reach { get { Refresh(); return Around; } }

    protected Vector3 Middle;
    protected float Around;
    internal int Number;

    protected override void OnEnable() => Physics.Add(this);
    protected override void OnDisable() => Physics.Remove(this);

    /// <summary>Works out the world shape again; call after a change of size.</summary>
    protected void Changed() => _known = -1;

    internal void Refresh()
    {
        if (_known == Node.PoseVersion) return;
        Middle = Node.ToWorld(Center);
        Place(Node.WorldScale);
        _known = Node.PoseVersion;
    }

    protected abstract void Place(Vector3 scale);

    /// <summary>The point of the shape nearest to a place; the place itself when inside.</summary>
    public abstract Vector3 Nearest(Vector3 point);

    /// <summary>Distance along the ray, when it strikes within the length.</summary>
    internal abstract bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal);
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set { field = value; Changed(); } } = 0.5f;
    private float _radius;

    protected override void Place(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        Around = _radius = Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
    }

    public override Vector3 Nearest(Vector3 point) => Shapes.NearestInBall(Middle, _radius, point);

    internal override bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal) =>
        Shapes.StrikeBall(Middle, _radius, from, way, length, out distance, out normal);
}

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

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set { field = value; Changed(); } } = Vector3.One;
    internal Vector3 Half, X, Y, Z;

    protected override void Place(Vector3 scale)
    {
        Half = Vector3.Abs(Size * scale) / 2;
        Quaternion turn = Node.WorldRotation;
        X = Vector3.Transform(Vector3.UnitX, turn);
        Y = Vector3.Transform(Vector3.UnitY, turn);
        Z = Vector3.Transform(Vector3.UnitZ, turn);
        Around = Half.Length();
    }

    private Vector3 In(Vector3 way) => new(Vector3.Dot(way, X), Vector3.Dot(way, Y), Vector3.Dot(way, Z));

    public override Vector3 Nearest(Vector3 point)
    {
        Vector3 own = Vector3.Clamp(In(point - Middle), -Half, Half);
        return Middle + X * own.X + Y * own.Y + Z * own.Z;
    }

    internal override bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal)
    {
        if (!Shapes.StrikeBox(Half, In(from - Middle), In(way), length, out distance, out Vector3 own))
        {
            normal = default;
            return false;
        }
        normal = X * own.X + Y * own.Y + Z * own.Z;
        return true;
    }
}
