using System.Numerics;

namespace OVMod.ContentBuilder.Models;

/// <summary>
/// The axis of a solid's length. Its outline is drawn in the other two: along Z in x and y, along X in z and y, along Y in x
/// and z.
/// </summary>
public enum Axis { X, Y, Z }

/// <summary>The kinds of solid from which models are made.</summary>
public static class Solids
{
    /// <summary>The radius below which a bar's ends cannot be seen from far away.</summary>
    private const float ThinBar = .05f;

    /// <summary>
    /// A box with bevels. Top is the size of the upper end relative to the lower one, and shift moves it. Cut removes the
    /// vertical edges.
    /// </summary>
    public static void Box(this SolidKernel kernel, in Matrix4x4 place, Vector3 size, Vector2 top, Vector2 shift, float bevel = -1, float cut = 0)
    {
        var smallest = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        if (bevel < 0)
            bevel = Math.Clamp(smallest * .1f, .006f, .018f) * kernel.BevelScale;
        bevel = MathF.Min(bevel, smallest * .3f * MathF.Min(1, MathF.Min(top.X, top.Y)));
        var corner = MathF.Min(MathF.Max(bevel, cut), MathF.Min(size.X, size.Z) * .45f);
        float x = size.X / 2, z = size.Z / 2, h = size.Y / 2;
        Vector2[] outline;
        bool[]? cuts = null;
        if (corner < 1e-5f)
        {
            outline = [new(-x, -z), new(x, -z), new(x, z), new(-x, z)];
        }
        else
        {
            var narrow = cut <= bevel * 1.5f;
            outline = [new(-x + corner, -z), new(x - corner, -z), new(x, -z + corner), new(x, z - corner), new(x - corner, z), new(-x + corner, z), new(-x, z - corner), new(-x, -z + corner)];
            cuts = [false, narrow, false, narrow, false, narrow, false, narrow];
        }
        var share = bevel / size.Y;
        kernel.Build(new Sweep
        {
            Outline = outline,
            CornerCuts = cuts,
            FlatEnds = true,
            Rings = Ends(h, bevel, Vector2.One, top, shift, share),
        }, place);
    }

    /// <summary>An extruded outline with bevels. With a keel both sides slope away from a flat spine, down to that share of the size.</summary>
    public static void Extrude(this SolidKernel kernel, in Matrix4x4 place, Vector2[] outline, Axis axis, float depth, float bevel, float keel = 0, float near = 1, float far = 1, Vector2 shift = default)
    {
        bevel = MathF.Min(bevel * kernel.BevelScale, depth * .45f);
        var h = depth / 2;
        Ring[] rings;
        if (keel > 0)
        {
            var spine = depth * .13f;
            rings = [new(-h, bevel, keel, true), new(-h + bevel, 0, keel), new(-spine), new(spine), new(h - bevel, 0, keel, true), new(h, bevel, keel)];
        }
        else
        {
            rings = Ends(h, bevel, new(near), new(far), shift, bevel / depth);
        }
        kernel.Build(new Sweep { Outline = outline, CornerCuts = new bool[outline.Length], Rings = rings }, Along(axis) * place);
    }

    private static Ring[] Ends(float h, float bevel, Vector2 low, Vector2 high, Vector2 shift, float share) =>
    [
        new(-h, bevel, low, default, true),
        new(-h + bevel, 0, Vector2.Lerp(low, high, share), shift * share, false),
        new(h - bevel, 0, Vector2.Lerp(low, high, 1 - share), shift * (1 - share), true),
        new(h, bevel, high, shift, false),
    ];

    public static void Cylinder(this SolidKernel kernel, in Matrix4x4 place, Axis axis, float radius, float length, float farRadius = -1, float bevel = -1, int sides = 16)
    {
        if (farRadius < 0)
            farRadius = radius;
        if (bevel < 0)
            bevel = Math.Clamp(MathF.Min(radius, length) * .12f, .004f, .016f) * kernel.BevelScale;
        bevel = MathF.Min(bevel, MathF.Min(length * .3f, MathF.Min(radius, farRadius) * .5f));
        float h = length / 2, far = farRadius / radius;
        kernel.Build(new Sweep
        {
            Outline = Outline.Circle(radius, sides),
            Round = true,
            Rings = [new(-h, 0, 1 - bevel / radius, true), new(-h + bevel), new(h - bevel, 0, far, true), new(h, 0, (farRadius - bevel) / radius)],
        }, Along(axis) * place);
    }

    /// <summary>A solid of revolution, from pairs of radius and height. A profile that returns on the inside makes it hollow.</summary>
    public static void Lathe(this SolidKernel kernel, in Matrix4x4 place, Axis axis, Vector2[] profile, int sides = 16, bool open = false)
    {
        float widest = 0;
        foreach (var p in profile)
            widest = MathF.Max(widest, p.X);
        var rings = new Ring[profile.Length];
        for (var i = 0; i < rings.Length; i++)
            rings[i] = new Ring(profile[i].Y, 0, MathF.Max(profile[i].X, 1e-4f) / widest);
        kernel.Build(new Sweep { Outline = Outline.Circle(widest, sides), Round = true, RoundRings = true, Rings = rings, Open = open }, Along(axis) * place);
    }

    /// <summary>A round bar between two points, for pistons, pipes and aerials.</summary>
    public static void Bar(this SolidKernel kernel, in Matrix4x4 place, Vector3 from, Vector3 to, float radius, float farRadius = -1, int sides = 8)
    {
        var way = to - from;
        var length = way.Length();
        if (length < 1e-6f)
            return;
        way /= length;
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(way.Y) > .95f ? Vector3.UnitX : Vector3.UnitY, way));
        var z = Vector3.Cross(x, way);
        if (kernel.IsFar)
            sides = Math.Max(3, sides / 2);
        var middle = (from + to) / 2;
        var turn = new Matrix4x4(x.X, x.Y, x.Z, 0, way.X, way.Y, way.Z, 0, z.X, z.Y, z.Z, 0, middle.X, middle.Y, middle.Z, 1);
        kernel.Build(new Sweep
        {
            Outline = Outline.Circle(radius, sides, 0),
            Round = true,
            Rings = [new(-length / 2), new(length / 2, 0, (farRadius < 0 ? radius : farRadius) / radius)],
            Open = kernel.IsFar && radius < ThinBar,
        }, turn * place);
    }

    /// <summary>A bent bar between two points. The third point pulls it to one side.</summary>
    public static void Hose(this SolidKernel kernel, in Matrix4x4 place, Vector3 from, Vector3 over, Vector3 to, float radius, int pieces = 6)
    {
        var last = from;
        for (var i = 1; i <= pieces; i++)
        {
            var t = i / (float)pieces;
            var next = Vector3.Lerp(Vector3.Lerp(from, over, t), Vector3.Lerp(over, to, t), t);
            kernel.Bar(place, last, next, radius);
            last = next;
        }
    }

    /// <summary>Turns the kernel's height axis to another axis. Some cases also mirror, which keeps the outline readable.</summary>
    private static Matrix4x4 Along(Axis axis) => axis switch
    {
        Axis.X => new(0, 0, 1, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1),
        Axis.Z => new(1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1),
        _ => Matrix4x4.Identity,
    };
}
