/*
 * Finds the nearest hit of a ray on a fixed set of triangles. The constructor sorts triangle
 * numbers into a binary tree of bounding boxes through the recursive Build. Hit then walks that
 * tree with a small stack, skips boxes the ray misses, and lets HitTriangle shorten the limit with
 * each closer hit. The corner array is kept, not copied, so it must not change afterwards.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace OVMod.Engine.Models;

/// <summary>A tree of boxes over triangles, for many rays against a mesh that stands still.</summary>
public sealed class TriangleTree
{
    /// <summary>Count above 0: a leaf with that many triangles from First on; else First and Second are its children.</summary>
    readonly record struct Node(Vector3 Low, Vector3 High, int First, int Second, int Count);

    readonly Vector3[] corners, centres;
    /// <summary>
    /// Triangle numbers in tree order: each leaf owns a consecutive range, while the corners
    /// themselves stay in place.
    /// </summary>
    readonly int[] triangles;
    readonly List<Node> nodes = [];

    /// <summary>Three corners a triangle.</summary>
    public TriangleTree(Vector3[] corners)
    {
        this.corners = corners;
        int count = corners.Length / 3;
        triangles = new int[count];
        centres = new Vector3[count];
        for (int i = 0; i < count; i++)
        {
            triangles[i] = i;
            centres[i] = (corners[3 * i] + corners[3 * i + 1] + corners[3 * i + 2]) / 3;
        }
        if (count > 0)
            Build(0, count);
    }

    /// <summary>
    /// Builds the node for the triangles in from..to, end excluded, and returns its index.
    /// </summary>
    int Build(int from, int to)
    {
        // The bounds start inside out so that the first corner sets them; coordinates must lie
        // within ±1e9.
        Vector3 low = new(1e9f), high = new(-1e9f), lowCentre = low, highCentre = high;
        for (int i = from; i < to; i++)
        {
            int t = triangles[i];
            for (int k = 0; k < 3; k++)
            {
                low = Vector3.Min(low, corners[3 * t + k]);
                high = Vector3.Max(high, corners[3 * t + k]);
            }
            lowCentre = Vector3.Min(lowCentre, centres[t]);
            highCentre = Vector3.Max(highCentre, centres[t]);
        }
        int id = nodes.Count;
        // Added as a leaf before its children, so that the root gets index 0, where Hit starts. A
        // node that is split is overwritten below.
        nodes.Add(new(low, high, from, 0, to - from));
        if (to - from <= 4)
            return id;

        var extent = highCentre - lowCentre;
        // Splits along the axis on which the centres are spread widest.
        int axis = extent.X > extent.Y ? (extent.X > extent.Z ? 0 : 2) : extent.Y > extent.Z ? 1 : 2;
        triangles.AsSpan(from, to - from).Sort((a, b) => centres[a][axis].CompareTo(centres[b][axis]));
        // Halving by count rather than by position ends even when all centres coincide, and keeps
        // the tree shallow: 10 triangles become 5 and 5, then 2 and 3.
        int middle = (from + to) / 2;
        int first = Build(from, middle), second = Build(middle, to);
        nodes[id] = new(low, high, first, second, 0);
        return id;
    }

    /// <summary>The distance to the first triangle that the ray meets, or the limit.</summary>
    public float Hit(Vector3 origin, Vector3 direction, float limit)
    {
        if (nodes.Count == 0)
            return limit;
        // Each level leaves at most one sibling waiting, and halving an int count gives far fewer
        // than 64 levels.
        Span<int> stack = stackalloc int[64];
        int height = 0;
        stack[height++] = 0;
        // A zero component gives infinity, which rules out a box when the origin lies outside it
        // on that axis and sets no bound when it lies inside.
        var inverse = Vector3.One / direction;
        var all = CollectionsMarshal.AsSpan(nodes);
        while (height > 0)
        {
            ref var node = ref all[stack[--height]];
            Vector3 t0 = (node.Low - origin) * inverse, t1 = (node.High - origin) * inverse;
            Vector3 enter = Vector3.Min(t0, t1), leave = Vector3.Max(t0, t1);
            // The ray is inside the box from near to far. Starting at 0 and ending at the limit
            // drops boxes behind the origin or beyond the closest hit so far.
            float near = MathF.Max(MathF.Max(enter.X, enter.Y), MathF.Max(enter.Z, 0)), far = MathF.Min(MathF.Min(leave.X, leave.Y), MathF.Min(leave.Z, limit));
            if (!(near <= far))
                continue;
            if (node.Count == 0)
            {
                stack[height++] = node.First;
                stack[height++] = node.Second;
                continue;
            }
            for (int i = node.First; i < node.First + node.Count; i++)
                HitTriangle(triangles[i] * 3, origin, direction, ref limit);
        }
        return limit;
    }

    /// <summary>
    /// Here t is the index of the first corner, not the triangle number. Both faces count as hits,
    /// and distances are in lengths of the direction vector.
    /// </summary>
    void HitTriangle(int t, Vector3 origin, Vector3 direction, ref float limit)
    {
        Vector3 e1 = corners[t + 1] - corners[t], e2 = corners[t + 2] - corners[t], p = Vector3.Cross(direction, e2);
        float determinant = Vector3.Dot(e1, p);
        // The ray runs parallel to the triangle, or the triangle has no area.
        if (MathF.Abs(determinant) < 1e-12f)
            return;
        var s = origin - corners[t];
        // The weights u and v of the second and third corner must be at least 0 and sum to at most
        // 1. For corners (0,0,0), (1,0,0), (0,1,0) and a ray from (.25,.25,-2) along +z, both are
        // .25 and the distance is 2.
        float u = Vector3.Dot(s, p) / determinant;
        if (u is < 0 or > 1)
            return;
        var q = Vector3.Cross(s, e1);
        float v = Vector3.Dot(direction, q) / determinant;
        if (v < 0 || u + v > 1)
            return;
        float distance = Vector3.Dot(e2, q) / determinant;
        if (distance > 0 && distance < limit)
            limit = distance;
    }
}
