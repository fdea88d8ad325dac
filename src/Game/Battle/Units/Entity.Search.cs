namespace OVMod.Entity;

// Searches for units nearby, and geometry.
public abstract partial class Entity
{
    private const float FacingAngle = 50;

    // One list for all: queries run on one thread and never inside each other.
    private static readonly List<Collider> s_found = [];

    public float CalculateDistanceToTarget(Entity target) =>
        Math.Max(0, Vector3.Distance(Node.WorldPosition, target.Node.WorldPosition) - target.m_collisionSize);

    /// <summary>Finds the colliders that touch a sphere. The next search reuses the list.</summary>
    protected internal static List<Collider> Overlap(Vector3 center, float radius, int layerMask)
    {
        s_found.Clear();
        Physics.OverlapSphere(center, radius, layerMask, s_found);
        return s_found;
    }

    /// <summary>True when an object of that name is within the distance.</summary>
    public bool IsFoundTargetWithTag(string tag, float distance)
    {
        foreach (var collider in Overlap(Node.WorldPosition, distance, Layers.All))
            if (collider.Node.Name == tag && Vector3.Distance(collider.Node.WorldPosition, Node.WorldPosition) <= distance)
                return true;
        return false;
    }

    public Node? FindNearestTargetWithLayerMask(int layerMask, float maxDistance = 0) => FindNearest<Actor>(layerMask, maxDistance);

    public Entity? FindNearestEntityWithLayerMask(int layerMask, float maxDistance = 0) =>
        FindNearest<Entity>(layerMask, maxDistance)?.Get<Entity>();

    /// <summary>The nearest object. Units of the given type count only if they can be attacked.</summary>
    private Node? FindNearest<T>(int layerMask, float maxDistance) where T : Entity
    {
        Node? best = null;
        var nearest = Utils.FloatMaxValue;
        foreach (var collider in Overlap(Node.WorldPosition, maxDistance <= 0 ? Utils.FloatMaxValue : maxDistance, layerMask))
        {
            if (!collider.Node.Alive() || collider.Get<T>() is { } unit && !unit.IsAttackable())
                continue;
            var distance = Vector3.Distance(collider.Node.WorldPosition, Node.WorldPosition);
            if (distance < nearest)
                (best, nearest) = (collider.Node, distance);
        }
        return best;
    }

    public bool IsFacingTarget(Node target, float aof)
    {
        var way = (target.WorldPosition - Node.WorldPosition) with { Y = 0 };
        return way.LengthSquared() > 0 && AngleBetween(Node.Forward, way) <= aof;
    }

    /// <summary>The nearest attackable unit in front, within half the given distance.</summary>
    public Node? FindNearestFacingTargetWithLayerMask(int layerMask, float maxDistance)
    {
        if (maxDistance <= 0)
            maxDistance = Utils.FloatMaxValue;
        Node? best = null;
        var nearest = Utils.FloatMaxValue;
        foreach (var collider in Overlap(Node.WorldPosition, maxDistance / 2, layerMask))
        {
            if (collider.Get<Actor>() is not { } unit || !unit.IsAttackable() || !IsFacingTarget(unit.Node, FacingAngle))
                continue;
            var distance = Vector3.Distance(unit.Node.WorldPosition, Node.WorldPosition);
            if (distance < nearest)
                (best, nearest) = (unit.Node, distance);
        }
        return best;
    }

    /// <summary>The angle from a to b in degrees, seen along the axis.</summary>
    public static float AngleAroundAxis(Vector3 a, Vector3 b, Vector3 axis)
    {
        axis = Vector3.Normalize(axis);
        a -= axis * Vector3.Dot(a, axis);
        b -= axis * Vector3.Dot(b, axis);
        var angle = AngleBetween(a, b);
        return Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -angle : angle;
    }

    public static Vector3 CalculateCenter(Entity[] entities)
    {
        Vector3 low = new(Utils.FloatMaxValue), high = new(Utils.FloatMinValue);
        foreach (var entity in entities)
        {
            low = Vector3.Min(low, entity.Node.WorldPosition);
            high = Vector3.Max(high, entity.Node.WorldPosition);
        }
        return (low + high) / 2;
    }

    private static float AngleBetween(Vector3 a, Vector3 b)
    {
        var length = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return length < 1e-12f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / length, -1, 1)) * Angles.ToDegrees;
    }
}
