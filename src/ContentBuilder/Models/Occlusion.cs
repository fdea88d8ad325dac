using System.Numerics;
using System.Runtime.InteropServices;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>
/// How a model shades itself. Reach is the distance at which a surface darkens others. Gradient is how much darker the feet
/// are than the head.
/// </summary>
public readonly record struct OcclusionSettings(float Reach, bool OnFloor, float Gradient, int Rays = 64);

/// <summary>Computes for each corner how much of the sky it sees. This takes time when a model is built, but none when it is drawn.</summary>
public static class Occlusion
{
    public static void Bake(List<SolidVertex> vertices, ReadOnlySpan<Matrix4x4> pose, OcclusionSettings settings)
    {
        var count = vertices.Count;
        if (count == 0)
            return;
        var span = CollectionsMarshal.AsSpan(vertices);
        var positions = new Vector3[count];
        var normals = new Vector3[count];
        float low = 1e9f, high = -1e9f;
        for (var i = 0; i < count; i++)
        {
            var joint = pose[span[i].Joint];
            positions[i] = Vector3.Transform(span[i].Position, joint);
            normals[i] = Vector3.Normalize(Vector3.TransformNormal(span[i].Normal, joint));
            low = MathF.Min(low, positions[i].Y);
            high = MathF.Max(high, positions[i].Y);
        }

        // Corners with the same place and normal are computed only once.
        var first = new int[count];
        var unique = new List<int>();
        var seen = new Dictionary<(int, int, int, int, int, int), int>(count);
        for (var i = 0; i < count; i++)
        {
            Vector3 p = positions[i] * 2000, n = normals[i] * 8;
            var key = ((int)MathF.Round(p.X), (int)MathF.Round(p.Y), (int)MathF.Round(p.Z), (int)MathF.Round(n.X), (int)MathF.Round(n.Y), (int)MathF.Round(n.Z));
            if (!seen.TryGetValue(key, out var same))
            {
                seen[key] = same = i;
                unique.Add(i);
            }
            first[i] = same;
        }

        var tree = new TriangleTree(Blocking(span, positions));
        var directions = Hemisphere(settings.Rays);
        var light = new float[count];
        Parallel.ForEach(unique, i =>
        {
            var seenLight = Seen(tree, positions[i], normals[i], directions, settings, low);
            var height = MathF.Min(1, (positions[i].Y - low) / MathF.Max(high - low, 1e-6f) * 1.6f);
            light[i] = seenLight * (1 - settings.Gradient * (1 - height));
        });
        for (var i = 0; i < count; i++)
            span[i].Light = Math.Clamp(light[first[i]], 0, 1);
    }

    /// <summary>The triangles that block light. Floor paint is left out, because it would darken its own floor.</summary>
    private static Vector3[] Blocking(ReadOnlySpan<SolidVertex> vertices, Vector3[] positions)
    {
        var blocking = new List<Vector3>(positions.Length);
        for (var i = 0; i < positions.Length; i += 3)
        {
            if (vertices[i].Surface != Surface.Paint)
                blocking.AddRange(positions.AsSpan(i, 3));
        }
        return [.. blocking];
    }

    private static float Seen(TriangleTree tree, Vector3 position, Vector3 normal, Rays[] directions, OcclusionSettings settings, float floor)
    {
        float reach = settings.Reach, sum = 0;
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(normal.Y) > .9f ? Vector3.UnitX : Vector3.UnitY, normal));
        var y = Vector3.Cross(normal, x);
        var origin = position + normal * (reach * .012f);
        var left = settings.Rays;
        foreach (ref readonly var d in directions.AsSpan())
        {
            var ways = new Rays(d.Dot(new(x.X, y.X, normal.X)), d.Dot(new(x.Y, y.Y, normal.Y)), d.Dot(new(x.Z, y.Z, normal.Z)));
            var distances = tree.Hit(origin, ways, reach);
            for (var i = 0; i < Vector<float>.Count && left > 0; i++, left--)
            {
                var distance = distances[i];
                if (settings.OnFloor && ways.Y[i] < -1e-3f)
                {
                    var ground = (floor - origin.Y) / ways.Y[i];
                    if (ground >= 0 && ground < distance)
                        distance = ground + (reach - ground) * .35f; // the floor reflects some light
                }
                sum += distance >= reach ? 1 : MathF.Pow(distance / reach, .6f);
            }
        }
        return sum / settings.Rays;
    }

    /// <summary>
    /// Directions around +z, more of them near it, because light from there counts more. Neighbours form groups, because
    /// they hit the same triangles.
    /// </summary>
    private static Rays[] Hemisphere(int count)
    {
        var directions = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            float u = (i + .5f) / count, radius = MathF.Sqrt(u);
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            directions[i] = new(radius * cos, radius * sin, MathF.Sqrt(1 - u));
        }
        return [.. directions.OrderBy(d => MathF.Atan2(d.Y, d.X)).Chunk(Vector<float>.Count).Select(some => new Rays(Along(some, 0), Along(some, 1), Along(some, 2)))];

        // The last group repeats its last direction until it is full.
        static Vector<float> Along(Vector3[] some, int axis) => new(Enumerable.Range(0, Vector<float>.Count).Select(i => some[Math.Min(i, some.Length - 1)][axis]).ToArray());
    }
}
