/*
 * Finds the nearest triangle for a bundle of rays that share an origin. The constructor lets
 * Builder divide the triangles into nested boxes, from the root at index 0 down, and then copies
 * them in the builder's order, so that each leaf is one unbroken range. Hit walks the boxes with a
 * small stack and hands the triangles of each leaf it reaches to HitTriangle, which lowers the
 * limit of each ray that hits. Lower limits rule out further boxes. Hit changes no fields, so one
 * tree can serve several threads.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using static System.Numerics.Vector;

namespace OVMod.ContentBuilder.Models;

/// <summary>A tree of boxes around triangles, for many short rays against an unchanging mesh.</summary>
public sealed class TriangleTree
{
    private const int Buckets = 12, LeafSize = 4;

    /// <summary>
    /// With a Count above 0, a leaf with that many triangles from First on. Otherwise First and First + 1 are the children,
    /// which are divided along Axis.
    /// </summary>
    private struct TreeNode
    {
        public Vector4 Low, High; // four numbers, because the processor can read them in one step
        public int First, Count, Axis;
    }

    /// <summary>
    /// Stores the edges from Corner instead of the other two corners, which saves two subtractions
    /// in each test.
    /// </summary>
    private readonly record struct Triangle(Vector3 Corner, Vector3 Edge1, Vector3 Edge2);

    private readonly Triangle[] m_triangles;
    private readonly TreeNode[] m_nodes;

    /// <summary>Builds the tree from a list with three corners for each triangle.</summary>
    public TriangleTree(ReadOnlySpan<Vector3> corners)
    {
        var count = corners.Length / 3;
        var builder = new Builder(corners);
        // An empty mesh keeps the default root. Its Count of 0 would read as a node with children,
        // so Hit must return before it looks at the nodes.
        if (count > 0)
            builder.Split(0, 0, count);
        m_nodes = [.. builder.Nodes];
        m_triangles = new Triangle[count];
        for (var i = 0; i < count; i++)
        {
            // Order names the triangle that belongs at place i, as the First of a leaf counts
            // places in the divided order.
            var t = builder.Order[i] * 3;
            m_triangles[i] = new(corners[t], corners[t + 1] - corners[t], corners[t + 2] - corners[t]);
        }
    }

    private sealed class Builder
    {
        /// <summary>
        /// Triangle numbers, rearranged in place. Each call of Split touches only its own range, so
        /// ranges of finished leaves stay valid.
        /// </summary>
        public readonly int[] Order;
        public readonly List<TreeNode> Nodes = [default];
        private readonly Vector3[] m_low, m_high;

        public Builder(ReadOnlySpan<Vector3> corners)
        {
            var count = corners.Length / 3;
            (Order, m_low, m_high) = (new int[count], new Vector3[count], new Vector3[count]);
            for (var i = 0; i < count; i++)
            {
                Order[i] = i;
                m_low[i] = Vector3.Min(corners[3 * i], Vector3.Min(corners[3 * i + 1], corners[3 * i + 2]));
                m_high[i] = Vector3.Max(corners[3 * i], Vector3.Max(corners[3 * i + 1], corners[3 * i + 2]));
            }
        }

        private Vector3 Centre(int triangle) => (m_low[triangle] + m_high[triangle]) / 2;

        /// <summary>
        /// Fills an already reserved node with the triangles from from up to but not including to,
        /// then does the same for both halves.
        /// </summary>
        public void Split(int node, int from, int to)
        {
            Vector3 low = new(float.MaxValue), high = new(float.MinValue), lowCentre = low, highCentre = high;
            foreach (var t in Order.AsSpan(from, to - from))
            {
                low = Vector3.Min(low, m_low[t]);
                high = Vector3.Max(high, m_high[t]);
                lowCentre = Vector3.Min(lowCentre, Centre(t));
                highCentre = Vector3.Max(highCentre, Centre(t));
            }
            var extent = highCentre - lowCentre;
            // The cut goes across the axis on which the centres spread furthest, as that separates
            // them best.
            var axis = extent.X > extent.Y ? (extent.X > extent.Z ? 0 : 2) : extent.Y > extent.Z ? 1 : 2;
            // If all centres coincide, no cut can part them and Bucket would divide by 0. Such a
            // group stays one leaf, even with more than LeafSize triangles.
            var middle = to - from <= LeafSize || extent[axis] <= 0 ? -1 : Divide(from, to, axis, lowCentre[axis], extent[axis]);
            if (middle < 0)
            {
                Nodes[node] = new() { Low = new(low, 0), High = new(high, 0), First = from, Count = to - from };
                return;
            }
            // Both children are reserved before either is divided. Otherwise the first child's
            // descendants would take the place at First + 1.
            var children = Nodes.Count;
            Nodes.Add(default);
            Nodes.Add(default);
            Nodes[node] = new() { Low = new(low, 0), High = new(high, 0), First = children, Axis = axis };
            Split(children, from, middle);
            Split(children + 1, middle, to);
        }

        /// <summary>Sorts the triangles to both sides of the cheapest cut for rays. Returns the index of the second side's first triangle.</summary>
        private int Divide(int from, int to, int axis, float start, float length)
        {
            // The counts here and the costs below are added to without being cleared, so this
            // method relies on zeroed stack memory and must not get SkipLocalsInit as Hit has.
            Span<int> counts = stackalloc int[Buckets];
            Span<Vector3> lows = stackalloc Vector3[Buckets], highs = stackalloc Vector3[Buckets];
            lows.Fill(new(float.MaxValue));
            highs.Fill(new(float.MinValue));
            // With start 2 and length 6, a centre at 5 falls into bucket 6. The highest centre, at
            // 8, would give 12 and is held at 11.
            int Bucket(int t) => Math.Min(Buckets - 1, (int)((Centre(t)[axis] - start) / length * Buckets));
            foreach (var t in Order.AsSpan(from, to - from))
            {
                var b = Bucket(t);
                counts[b]++;
                lows[b] = Vector3.Min(lows[b], m_low[t]);
                highs[b] = Vector3.Max(highs[b], m_high[t]);
            }
            Span<float> costs = stackalloc float[Buckets];
            // After both passes costs[i] holds the full cost of a cut just before bucket i. Cuts
            // run from 1 to 11, so costs[0] is not used.
            Sweep(counts, lows, highs, costs, 0, 1);
            Sweep(counts, lows, highs, costs, Buckets - 1, -1);
            var best = 1;
            for (var i = 2; i < Buckets; i++)
            {
                if (costs[i] < costs[best])
                    best = i;
            }
            int left = from, right = to - 1;
            while (left <= right)
            {
                // After a swap left stays where it is, because the triangle that arrived there has
                // not been tested yet.
                if (Bucket(Order[left]) < best)
                    left++;
                else
                    (Order[left], Order[right]) = (Order[right--], Order[left]);
            }
            // An empty side would become a leaf with Count 0, which Hit takes for a node with
            // children, and the other side would be divided without end. Halving the range
            // prevents both.
            return left == from || left == to ? (from + to) / 2 : left;
        }

        /// <summary>Adds to each cut the cost of what lies before it: surface times number of triangles.</summary>
        private static void Sweep(Span<int> counts, Span<Vector3> lows, Span<Vector3> highs, Span<float> costs, int from, int step)
        {
            Vector3 low = new(float.MaxValue), high = new(float.MinValue);
            var count = 0;
            for (var i = from; step > 0 ? i < Buckets - 1 : i > 0; i += step)
            {
                count += counts[i];
                low = Vector3.Min(low, lows[i]);
                high = Vector3.Max(high, highs[i]);
                // Without a triangle so far, high - low is negative and is raised to 0. The sum
                // below is half the box's surface, which is enough for comparing.
                var size = Vector3.Max(high - low, Vector3.Zero);
                costs[step > 0 ? i + 1 : i] += count * (size.X * size.Y + size.Y * size.Z + size.Z * size.X);
            }
        }
    }

    /// <summary>Tests several rays from one place at once. Returns for each the distance to the first triangle, or the limit.</summary>
    [SkipLocalsInit]
    public Vector<float> Hit(Vector3 origin, in Rays rays, float limit)
    {
        var limits = new Vector<float>(limit);
        if (m_triangles.Length == 0)
            return limits;
        // Each node with children leaves one index here on the way down, so a path may pass at
        // most 96 of them. The slots are not zeroed, but each is written before it is read.
        Span<int> stack = stackalloc int[96];
        int height = 0, at = 0;
        Vector<float> perX = Vector<float>.One / rays.X, perY = Vector<float>.One / rays.Y, perZ = Vector<float>.One / rays.Z;
        // Only the first ray decides which child comes first. For the others the order may be
        // worse, which costs time but does not change the result.
        Span<int> backwards = [rays.X[0] < 0 ? 1 : 0, rays.Y[0] < 0 ? 1 : 0, rays.Z[0] < 0 ? 1 : 0];
        var from = new Vector4(origin, 0);
        while (true)
        {
            ref var node = ref m_nodes[at];
            Vector4 low = node.Low - from, high = node.High - from;
            Vector<float> x0 = perX * low.X, x1 = perX * high.X, y0 = perY * low.Y, y1 = perY * high.Y, z0 = perZ * low.Z, z1 = perZ * high.Z;
            // A ray is inside the box from its last entry to its first exit. For a box from 2 to 5
            // along the ray, a limit of 1.5 makes far 1.5, less than near, and the box is skipped
            // unless another ray needs it.
            var near = MaxNative(MaxNative(MinNative(x0, x1), MinNative(y0, y1)), MaxNative(MinNative(z0, z1), Vector<float>.Zero));
            var far = MinNative(MinNative(MaxNative(x0, x1), MaxNative(y0, y1)), MinNative(MaxNative(z0, z1), limits));
            if (LessThanOrEqualAny(near, far))
            {
                if (node.Count == 0)
                {
                    var nearer = backwards[node.Axis]; // boxes behind a hit are never tested
                    stack[height++] = node.First + 1 - nearer;
                    at = node.First + nearer;
                    continue;
                }
                foreach (ref readonly var triangle in m_triangles.AsSpan(node.First, node.Count))
                    limits = HitTriangle(triangle, origin, rays, limits);
            }
            if (height == 0)
                return limits;
            at = stack[--height];
        }
    }

    /// <summary>
    /// Solves origin + distance * ray = Corner + u * Edge1 + v * Edge2 for all rays at once. The
    /// products are arranged so that each cross product is free of the ray and is computed once for
    /// the whole bundle. Distances count in lengths of the ray's direction, so they are true
    /// lengths only for directions of length 1.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> HitTriangle(in Triangle t, Vector3 origin, in Rays rays, Vector<float> limits)
    {
        Vector3 s = origin - t.Corner, q = Vector3.Cross(s, t.Edge1);
        Vector<float> determinant = rays.Dot(Vector3.Cross(t.Edge2, t.Edge1)), inverse = Vector<float>.One / determinant, zero = Vector<float>.Zero;
        Vector<float> u = rays.Dot(Vector3.Cross(t.Edge2, s)) * inverse, v = rays.Dot(q) * inverse, distance = inverse * Vector3.Dot(t.Edge2, q);
        var inside = GreaterThanOrEqual(u, zero) & GreaterThanOrEqual(v, zero) & LessThanOrEqual(u + v, Vector<float>.One);
        // The determinant nears 0 when a ray runs along the triangle's plane. Its sign is ignored,
        // so triangles are hit from both sides.
        var nearer = GreaterThan(distance, zero) & LessThan(distance, limits) & GreaterThanOrEqual(Abs(determinant), new Vector<float>(1e-12f));
        return ConditionalSelect(inside & nearer, distance, limits);
    }
}

/// <summary>Several directions that are tested at once.</summary>
public readonly record struct Rays(Vector<float> X, Vector<float> Y, Vector<float> Z)
{
    /// <summary>
    /// Gives one product for each ray, all with the same vector.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector<float> Dot(Vector3 other) => X * other.X + Y * other.Y + Z * other.Z;
}
