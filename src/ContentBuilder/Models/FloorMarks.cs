using System.Numerics;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>Paint on a floor: flat plates just above it, with soft edges and worn places through which the floor is visible.</summary>
public static class FloorMarks
{
    /// <summary>The bars of each digit as bits: top, upper right, lower right, bottom, lower left, upper left, middle.</summary>
    private static readonly int[] s_segments = [63, 6, 91, 79, 102, 109, 125, 7, 127, 111];
    private static readonly (float X, float Y, bool Upright)[] s_bars = [(0, .43f, false), (.24f, .22f, true), (.24f, -.22f, true), (0, -.43f, false), (-.24f, -.22f, true), (-.24f, .22f, true), (0, 0, false)];

    /// <summary>The floor below the paint: its tone, and whether it is a deck or has tiles.</summary>
    public readonly record struct Ground(byte Tone, bool IsDeck);

    public static void Plate(SolidKernel kernel, in Matrix4x4 place, Vector2 size, Ground ground)
    {
        float x = size.X / 2, z = size.Y / 2;
        Quad(kernel, place, new(-x, -z), new(x, -z), new(-x, z), new(x, z), size / 2, ground);
    }

    /// <summary>Draws a ring of so many dashes; 0 makes it closed.</summary>
    public static void Ring(SolidKernel kernel, in Matrix4x4 place, float radius, float width, float dashes, Ground ground)
    {
        var pieces = dashes > 0 ? (int)dashes : 96;
        float share = dashes > 0 ? .5f : 1, inner = radius - width / 2, outer = radius + width / 2;
        var half = dashes > 0 ? radius * MathF.PI * share / pieces : 1000;
        for (var i = 0; i < pieces; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / pieces);
            var (sin2, cos2) = MathF.SinCos((i + share) * MathF.Tau / pieces);
            Vector2 a = new(sin, cos), b = new(sin2, cos2);
            Quad(kernel, place, a * inner, b * inner, a * outer, b * outer, new(half, width / 2), ground);
        }
    }

    public static void Digits(SolidKernel kernel, in Matrix4x4 place, string text, float height, Ground ground)
    {
        var x = -(text.Length - 1) * .37f;
        foreach (var c in text)
        {
            for (var bar = 0; char.IsAsciiDigit(c) && bar < 7; bar++)
            {
                if ((s_segments[c - '0'] >> bar & 1) == 0)
                    continue;
                var (bx, by, upright) = s_bars[bar];
                var at = Matrix4x4.CreateTranslation((x + bx) * height, 0, by * height) * place;
                Plate(kernel, at, (upright ? new Vector2(.13f, .38f) : new Vector2(.38f, .13f)) * height, ground);
            }
            x += .74f;
        }
    }

    private static void Quad(SolidKernel kernel, in Matrix4x4 place, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 half, Ground ground)
    {
        var whole = place * kernel.Place;
        var flip = whole.GetDeterminant() < 0;
        SolidVertex At(Vector2 p, float u, float v) => new()
        {
            Position = Vector3.Transform(new Vector3(p.X, 0, p.Y), whole),
            Normal = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, whole)),
            Face = new(u * half.X, v * half.Y),
            Half = half,
            Tone = kernel.Tone,
            Joint = kernel.Joint,
            Surface = Surface.Paint,
            Seed = ground.Tone,
            Soft = ground.IsDeck ? SoftSides.Left : SoftSides.None, // this bit tells the shader which kind of floor it is
            Light = 1,
        };
        SolidVertex va = At(a, -1, -1), vb = At(b, 1, -1), vc = At(c, -1, 1), vd = At(d, 1, 1);
        kernel.Add(va, vc, vb, flip);
        kernel.Add(vb, vc, vd, flip);
    }
}
