namespace OVMod.Engine;

/// <summary>Is told when a collider enters, stays in or leaves a trigger. Components of both objects are told.</summary>
public interface ITriggerListener
{
    void TriggerEntered(Collider own, Collider other);
    void TriggerStays(Collider own, Collider other) { }
    void TriggerLeft(Collider own, Collider other) { }
}

/// <summary>A shape that queries find. One per object is usual; its layer is the object's.</summary>
public abstract class Collider : Component
{
    private int m_known = -1;

    /// <summary>Blocks nothing, but reports what is inside it to every <see cref="ITriggerListener"/>.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>Middle of the shape in the object's own space.</summary>
    public Vector3 Center { get; set { field = value; m_known = -1; } }

    /// <summary>Middle in the world.</summary>
    public Vector3 WorldCenter { get { Refresh(); return Middle; } }

    /// <summary>Radius of a ball that holds the whole shape.</summary>
    public float Reach { get { Refresh(); return Around; } }

    protected Vector3 Middle;
    protected float Around;
    internal int Number;

    protected override void OnEnable() => Physics.Add(this);
    protected override void OnDisable() => Physics.Remove(this);

    /// <summary>Call after a change of size: the shape in the world is then computed anew.</summary>
    protected void Changed() => m_known = -1;

    internal void Refresh()
    {
        if (m_known == Node.PoseVersion)
            return;
        Middle = Node.ToWorld(Center);
        Place(Node.WorldScale);
        m_known = Node.PoseVersion;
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
    private float m_radius;

    protected override void Place(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        Around = m_radius = Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
    }

    public override Vector3 Nearest(Vector3 point) => Shapes.NearestInBall(Middle, m_radius, point);

    internal override bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal) =>
        Shapes.StrikeBall(Middle, m_radius, from, way, length, out distance, out normal);
}
