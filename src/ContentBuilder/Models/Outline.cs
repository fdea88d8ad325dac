/*
 * Supplies the plane geometry that sweeps are built from: signed area, inset, round outlines and
 * division into triangles. Points are joined in order and the last joins the first, so indexes
 * wrap by remainder. Inset and Triangles count on counter-clockwise order, which the sign of Area
 * reveals.
 */
using System.Numerics;

namespace OVMod.ContentBuilder.Models;

/// <summary>Functions for closed outlines in the plane.</summary>
public static class Outline
{
    /// <summary>The area; positive when the points run counter-clockwise.</summary>
    public static float Area(ReadOnlySpan<Vector2> p)
    {
        float area = 0;
        for (var i = 0; i < p.Length; i++)
            area += Cross(p[i], p[(i + 1) % p.Length]);
        return area / 2;
    }

    /// <summary>Moves each side inwards by the same distance. Very sharp corners are cut off, because they would move too far.</summary>
    public static Vector2[] Inset(Vector2[] p, float distance)
    {
        // The same array comes back here, not a copy, so callers must not write to the result.
        if (distance == 0)
            return p;
        var n = p.Length;
        var result = new Vector2[n];
        for (var i = 0; i < n; i++)
        {
            var before = Vector2.Normalize(p[i] - p[(i + n - 1) % n]);
            var after = Vector2.Normalize(p[(i + 1) % n] - p[i]);
            Vector2 n0 = new(-before.Y, before.X), n1 = new(-after.Y, after.X);
            var middle = n0 + n1;
            // The dot product is 1 plus the cosine of the turn. At a right angle it is 1, so both
            // sides move by exactly the distance. The floor of .25 takes over at turns beyond
            // about 139 degrees.
            result[i] = p[i] + middle * (distance / MathF.Max(Vector2.Dot(middle, n0), .25f));
        }
        return result;
    }

    public static Vector2[] Circle(float radius, int sides, float phase = .5f)
    {
        var p = new Vector2[sides];
        for (var i = 0; i < sides; i++)
        {
            // With 4 sides and phase .5 the first corner lies at 45 degrees, so the sides run
            // along the axes.
            var (sin, cos) = MathF.SinCos((i + phase) * MathF.Tau / sides);
            p[i] = new Vector2(cos, sin) * radius;
        }
        return p;
    }

    /// <summary>Divides a counter-clockwise outline into triangles, by cutting off one corner after another.</summary>
    public static List<(int A, int B, int C)> Triangles(ReadOnlySpan<Vector2> p)
    {
        var result = new List<(int, int, int)>(p.Length);
        var left = Enumerable.Range(0, p.Length).ToList();
        while (left.Count > 3)
        {
            // If no corner passes the test, corner 0 is cut off, so the loop still ends and n
            // points give n - 2 triangles.
            var ear = 0;
            for (var i = 0; i < left.Count; i++)
            {
                if (IsEar(p, left, i))
                {
                    ear = i;
                    break;
                }
            }
            result.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }
        if (left.Count == 3)
            result.Add((left[0], left[1], left[2]));
        return result;
    }

    private static bool IsEar(ReadOnlySpan<Vector2> p, List<int> left, int i)
    {
        int a = left[(i + left.Count - 1) % left.Count], b = left[i], c = left[(i + 1) % left.Count];
        // Corners that turn inwards or run straight are no ears.
        if (Turn(p[a], p[b], p[c]) <= 1e-9f)
            return false;
        foreach (var k in left)
        {
            if (k != a && k != b && k != c && Turn(p[a], p[b], p[k]) >= 0 && Turn(p[b], p[c], p[k]) >= 0 && Turn(p[c], p[a], p[k]) >= 0)
                return false;
        }
        return true;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    private static float Turn(Vector2 a, Vector2 b, Vector2 c) => Cross(b - a, c - a);
}
