/*
 * Builds ground and rocks as triangles in a SolidKernel, with shapes that come from hashed noise
 * alone. Ground samples a height function on a grid and joins each row to the one before it; Rock
 * pushes the points of a sphere in and out and cuts them off at five planes. Both put the kernel's
 * own placement after the given one and make their vertices in Corner, which copies the kernel's
 * current tone and joint, so these must be set before the call.
 */
using System.Numerics;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>Ground and rocks from smooth noise. The same seed always gives the same shape.</summary>
public static class Terrain
{
    /// <summary>A square of ground, flat in the middle and rising into hills.</summary>
    /// <param name="flat">Radius of the flat part; at three times this radius the hills have their full height</param>
    public static void Ground(SolidKernel kernel, in Matrix4x4 place, float size, float hills, float flat, int cells, int seed)
    {
        if (kernel.IsFar)
            cells /= 2;
        var whole = place * kernel.Place;
        var step = size / cells;
        float Height(float x, float z)
        {
            // With flat at 10, rise is 0 up to 10, .5 at 20 and 1 from 30 on.
            float away = MathF.Sqrt(x * x + z * z), rise = Math.Clamp((away - flat) / (flat * 2), 0, 1);
            // The three weights add up to 1, so shape stays between 0 and 1, and the hills reach
            // at most twice the given height.
            var shape = Noise(x * .055f, z * .055f, seed) * .62f + Noise(x * .14f, z * .14f, seed + 1) * .27f + Noise(x * .4f, z * .4f, seed + 2) * .11f;
            return rise * rise * (3 - 2 * rise) * hills * shape * 2 + (Noise(x * .5f, z * .5f, seed + 3) - .5f) * .05f * Math.Clamp((away - flat * .8f) / flat, 0, 1);
        }
        SolidVertex At(int column, int row)
        {
            float x = column * step - size / 2, z = row * step - size / 2;
            // The height difference between the neighbours on both sides gives the normal. At the
            // border they lie outside the square, which works because Height is defined
            // everywhere.
            var normal = new Vector3(Height(x - step, z) - Height(x + step, z), 2 * step, Height(x, z - step) - Height(x, z + step));
            return Corner(kernel, Vector3.Transform(new(x, Height(x, z), z), whole), Vector3.TransformNormal(normal, whole));
        }
        var above = new SolidVertex[cells + 1];
        var below = new SolidVertex[cells + 1];
        for (var row = 0; row <= cells; row++)
        {
            for (var column = 0; column <= cells; column++)
                above[column] = At(column, row);
            // Row 0 has no row before it and only fills the buffer, which the swap then keeps as
            // the near edge of the next strip.
            for (var column = 0; row > 0 && column < cells; column++)
            {
                kernel.Vertices.AddRange([below[column], above[column], below[column + 1]]);
                kernel.Vertices.AddRange([below[column + 1], above[column], above[column + 1]]);
            }
            (above, below) = (below, above);
        }
    }

    /// <summary>A rock: a sphere with dents and some flat faces.</summary>
    public static void Rock(SolidKernel kernel, in Matrix4x4 place, Vector3 size, float rough, int seed, int sides = 18)
    {
        var whole = place * kernel.Place;
        var flip = whole.GetDeterminant() < 0;
        if (kernel.IsFar)
            sides = sides * 3 / 4;
        var roundness = kernel.IsFar ? .6f : .35f; // fewer faces look like cut stones unless light passes over their edges
        var rings = sides / 2;
        Vector3 Point(int ring, int side)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * ring / rings);
            // The remainder makes the last side end on exactly the points of side 0, so the rock
            // closes without a gap.
            var (sinSide, cosSide) = MathF.SinCos(MathF.Tau * (side % sides) / sides);
            var d = new Vector3(sin * cosSide, cos, sin * sinSide);
            var push = 1 + rough * (Noise(d.X * 1.7f + d.Y * 2.3f + 9, d.Z * 1.7f - d.Y * 1.1f + 5, seed) - .5f) * 1.6f;
            push += rough * .22f * (Noise(d.X * 4.1f + d.Y * 3.3f + 2, d.Z * 4.3f - d.Y * 3.7f, seed + 7) - .5f);
            for (var cut = 0; cut < 5; cut++) // flat faces, as in broken stone
            {
                float a = Hash(cut, 1, seed) * MathF.Tau, y = Hash(cut, 2, seed) * 1.6f - .8f, r = MathF.Sqrt(1 - y * y);
                var along = Vector3.Dot(d, new(r * MathF.Cos(a), y, r * MathF.Sin(a)));
                // A plane at distance .7 lies .7 / .8 = .875 away in a direction with along at .8,
                // so push is cut to that. Directions that run beside or away from the plane never
                // meet it.
                push = MathF.Min(push, along > .01f ? (.62f + .25f * Hash(cut, 3, seed)) / along : push);
            }
            return d * push * size / 2;
        }
        for (var ring = 0; ring < rings; ring++)
        {
            for (var side = 0; side < sides; side++)
            {
                Vector3 a = Point(ring, side), b = Point(ring, side + 1), c = Point(ring + 1, side), d = Point(ring + 1, side + 1);
                Add(a, b, c);
                Add(b, d, c);
            }
        }
        void Add(Vector3 a, Vector3 b, Vector3 c)
        {
            var normal = Vector3.Cross(b - a, c - a);
            // At the poles two corners of a triangle fall together. It has no area and no usable
            // normal, so it is dropped.
            if (normal.LengthSquared() < 1e-12f)
                return;
            // Dividing by size undoes the stretching and leaves the direction on the plain sphere,
            // which softens the face's own normal.
            SolidVertex At(Vector3 p) => Corner(kernel, Vector3.Transform(p, whole), Vector3.TransformNormal(Vector3.Lerp(Vector3.Normalize(normal), Vector3.Normalize(p / size), roundness), whole));
            kernel.Add(At(a), At(b), At(c), flip);
        }
    }

    private static SolidVertex Corner(SolidKernel kernel, Vector3 position, Vector3 normal) => new()
    {
        Position = position,
        Normal = Vector3.Normalize(normal),
        Half = new(100),
        Soft = SoftSides.Left | SoftSides.Right | SoftSides.Low | SoftSides.High,
        Tone = kernel.Tone,
        Joint = kernel.Joint,
        Surface = Surface.Ground,
        Light = 1,
    };

    private static float Noise(float x, float y, int seed)
    {
        // Floor also rounds negative numbers down: -.25 gives column -1 and u = .75, so the
        // pattern continues across zero.
        int column = (int)MathF.Floor(x), row = (int)MathF.Floor(y);
        float u = x - column, v = y - row;
        u = u * u * (3 - 2 * u);
        v = v * v * (3 - 2 * v);
        return float.Lerp(float.Lerp(Hash(column, row, seed), Hash(column + 1, row, seed), u), float.Lerp(Hash(column, row + 1, seed), Hash(column + 1, row + 1, seed), u), v);
    }

    private static float Hash(int x, int y, int seed)
    {
        var h = (uint)x * 374761393u + (uint)y * 668265263u + (uint)seed * 2246822519u;
        h = (h ^ h >> 13) * 1274126177u;
        // A float holds 24 bits exactly, so the result can be 0 but never reaches 1.
        return ((h ^ h >> 16) & 0xFFFFFF) / (float)0x1000000;
    }
}
