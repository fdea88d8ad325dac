/*
 * Finds where a ray first meets a shape, which point of a line or ball is nearest, and whether two
 * colliders overlap. The strike methods expect a unit vector as way, so that their results are
 * distances; a start inside a ball or box gives distance 0 and a normal against the ray. Overlap
 * compares the enclosing balls, then picks a test by shape: separating axes for two boxes,
 * otherwise the distance to the nearest point of the other shape.
 */
namespace OVMod.Engine;

/// <summary>The geometry behind the queries.</summary>
internal static class Shapes
{
    public static Vector3 NearestOnLine(Vector3 a, Vector3 b, Vector3 point)
    {
        var line = b - a;
        var length = line.LengthSquared();
        // The clamped share keeps the result between the ends: a (0, 0, 0), b (0, 4, 0) and point
        // (3, 1, 0) give 4 / 16, so (0, 1, 0). Equal ends would divide by zero, hence a.
        return length < 1e-12f ? a : a + line * Math.Clamp(Vector3.Dot(point - a, line) / length, 0, 1);
    }

    public static Vector3 NearestInBall(Vector3 middle, float radius, Vector3 point)
    {
        var way = point - middle;
        var length = way.Length();
        return length <= radius ? point : middle + way * (radius / length);
    }

    public static bool StrikeBall(Vector3 middle, float radius, Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal)
    {
        var off = from - middle;
        // Terms of t * t + 2 * b * t + c = 0, which holds where the ray meets the surface. A ball
        // of radius 1 whose middle is 5 straight ahead gives b = -5, c = 24, root = 1 and distance
        // 4.
        float b = Vector3.Dot(off, way), c = off.LengthSquared() - radius * radius, root = b * b - c;
        distance = 0;
        normal = -way;
        if (c <= 0)
            return true; // starts inside
        if (b > 0 || root < 0)
            return false;
        distance = -b - MathF.Sqrt(root);
        if (distance > length)
            return false;
        normal = Vector3.Normalize(off + way * distance);
        return true;
    }

    public static bool StrikeCapsule(Vector3 low, Vector3 high, float radius, Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal)
    {
        var struck = StrikeBall(low, radius, from, way, length, out distance, out normal);
        if (StrikeBall(high, radius, from, way, length, out var other, out var otherNormal) && (!struck || other < distance))
            (struck, distance, normal) = (true, other, otherNormal);

        // the wall of the cylinder between the two balls
        Vector3 axis = high - low, off = from - low;
        float aa = axis.LengthSquared(), aw = Vector3.Dot(axis, way), ao = Vector3.Dot(axis, off);
        // The same kind of equation for the distance from the axis, with each term multiplied by
        // aa so that the axis needs no normalizing.
        float a = aa - aw * aw, b = aa * Vector3.Dot(off, way) - ao * aw, c = aa * off.LengthSquared() - ao * ao - radius * radius * aa;
        var root = b * b - a * c;
        // Without a line between the balls, or with the ray parallel to it, only the balls can be
        // struck.
        if (aa < 1e-10f || a < 1e-10f || root < 0)
            return struck;
        // The smaller root is where the ray enters. along runs from 0 at low to aa at high; beyond
        // these the wall has ended and the balls decide.
        float t = (-b - MathF.Sqrt(root)) / a, along = ao + t * aw;
        if (t < 0 || t > length || along < 0 || along > aa || (struck && t >= distance))
            return struck;
        distance = t;
        normal = Vector3.Normalize(off + way * t - axis * (along / aa));
        return true;
    }

    /// <summary>Ray against a box round the origin, all in the box's own axes.</summary>
    public static bool StrikeBox(Vector3 half, Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal)
    {
        float near = 0, far = length;
        var side = -1;
        distance = 0;
        normal = -way;
        for (var i = 0; i < 3; i++)
        {
            if (MathF.Abs(way[i]) < 1e-9f)
            {
                if (MathF.Abs(from[i]) > half[i])
                    return false;
                continue;
            }
            float a = (-half[i] - from[i]) / way[i], b = (half[i] - from[i]) / way[i];
            if (a > b)
                (a, b) = (b, a);
            // The ray is in the box only after entering between all three pairs of faces, so the
            // latest entry counts and its axis gives the normal. With half 1, a start at x = -5
            // and way along +x, a is 4 and b is 6.
            if (a > near)
                (near, side) = (a, i);
            far = MathF.Min(far, b);
            if (near > far)
                return false;
        }
        distance = near;
        if (side >= 0)
        {
            normal = Vector3.Zero;
            normal[side] = -MathF.Sign(way[side]);
        }
        return true;
    }

    public static bool Overlap(Collider a, Collider b)
    {
        var reach = a.Reach + b.Reach;
        // Reading Reach and WorldCenter also refreshes both colliders; the box axes and the
        // capsule's Low and High used below do not do so themselves.
        if (Vector3.DistanceSquared(a.WorldCenter, b.WorldCenter) > reach * reach)
            return false;
        if (a is BoxCollider boxA && b is BoxCollider boxB)
            return BoxesOverlap(boxA, boxB);
        if (a is BoxCollider)
            (a, b) = (b, a);
        if (a is SphereCollider)
            return Vector3.DistanceSquared(b.Nearest(a.WorldCenter), a.WorldCenter) <= a.Reach * a.Reach;
        // Of ball, box and capsule only the capsule can still be a here; another kind of collider
        // needs its own branch before this cast.
        var capsule = (CapsuleCollider)a;
        if (b is SphereCollider)
            return Vector3.DistanceSquared(a.Nearest(b.WorldCenter), b.WorldCenter) <= b.Reach * b.Reach;
        // Going back and forth between the capsule's line and the other shape closes in on the nearest pair.
        var on = NearestOnLine(capsule.Low, capsule.High, b.WorldCenter);
        for (var i = 0; i < 6; i++)
            on = NearestOnLine(capsule.Low, capsule.High, b.Nearest(on));
        return Vector3.DistanceSquared(b.Nearest(on), on) <= capsule.WorldRadius * capsule.WorldRadius;
    }

    /// <summary>Two boxes are apart when some axis separates them.</summary>
    private static bool BoxesOverlap(BoxCollider a, BoxCollider b)
    {
        var way = b.WorldCenter - a.WorldCenter;
        ReadOnlySpan<Vector3> ofA = [a.X, a.Y, a.Z], ofB = [b.X, b.Y, b.Z];
        foreach (var axis in ofA)
            if (Apart(axis))
                return false;
        foreach (var axis in ofB)
            if (Apart(axis))
                return false;
        foreach (var one in ofA)
            foreach (var two in ofB)
            {
                var axis = Vector3.Cross(one, two);
                // Nearly parallel edges give a product close to zero, which is no usable axis; the
                // face axes cover that case.
                if (axis.LengthSquared() > 1e-6f && Apart(axis))
                    return false;
            }
        return true;

        // Both sides grow with the length of the axis, so it needs no normalizing. Cubes of half
        // size 0.5 with middles 1.2 apart along x are apart, as 1.2 > 1; exact touching counts as
        // overlap.
        bool Apart(Vector3 axis) => MathF.Abs(Vector3.Dot(way, axis)) > Extent(a, axis) + Extent(b, axis);
        static float Extent(BoxCollider box, Vector3 axis) =>
            box.Half.X * MathF.Abs(Vector3.Dot(box.X, axis)) + box.Half.Y * MathF.Abs(Vector3.Dot(box.Y, axis)) + box.Half.Z * MathF.Abs(Vector3.Dot(box.Z, axis));
    }
}
