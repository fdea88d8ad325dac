/*
 * Places boxes, cylinders and thin bars at random points between two corners and adds them to the
 * kernel. The numbers come from a small generator that starts from the seed, so the result depends
 * on the arguments alone. Tone and surface are set on the kernel before each shape and stay
 * changed afterwards.
 */
using System.Numerics;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>Spreads small fittings over a hull. The seed makes them the same at every build.</summary>
public static class Greebles
{
    public static void Scatter(SolidKernel kernel, byte[] tones, int count, Vector3 from, Vector3 to, float size, float slope, int seed, bool upright)
    {
        // The 1 keeps seed 0 from giving state 0, which the shifts below could never leave.
        var state = (uint)seed * 2654435761u + 1;
        float Next()
        {
            state ^= state << 13;
            state ^= state >> 17;
            state ^= state << 5;
            // The top 24 bits give 0 up to but not including 1, so an index made from it stays
            // below the array's length.
            return (state >> 8) / (float)(1 << 24);
        }
        for (var i = 0; i < count; i++)
        {
            // Upright fittings get one section each: with count 10, i = 3 lies between .32 and .38
            // of the length.
            var along = upright ? (i + .2f + .6f * Next()) / count : Next();
            var at = new Vector3(from.X + (to.X - from.X) * Next(), from.Y + (to.Y - from.Y) * Next(), from.Z + (to.Z - from.Z) * along);
            at.Y += slope * MathF.Abs(at.X);
            // The order of the Next calls is part of the result. One more or less changes all that
            // follows.
            float a = Next(), b = Next();
            var kind = (int)(Next() * 6);
            float high = (.03f + .09f * a * a) * size, wide = (.08f + .18f * b) * size, deep = (.10f + .30f * a) * size;
            kernel.Tone = tones[(int)(Next() * tones.Length)];
            kernel.Surface = kind == 0 ? Surface.Vent : Surface.Plain;
            if (upright) // on the side of a ship: flat boxes and pipes along it
            {
                high = (.05f + .08f * a) * size;
                deep = (.10f + .22f * b) * size;
                if (kind == 5)
                    kernel.Cylinder(PlaceMatrix.Of(at, default), Axis.Z, high * .45f, deep * 1.5f, sides: 8);
                else
                    kernel.Box(PlaceMatrix.Of(at, default), new(.09f * size, high, deep), Vector2.One, default);
            }
            else if (kind < 4)
            {
                kernel.Box(PlaceMatrix.Of(at + new Vector3(0, high / 2, 0), default), new(wide, high, deep), new(.8f, .85f), default);
            }
            else if (kind == 4)
            {
                kernel.Cylinder(PlaceMatrix.Of(at + new Vector3(0, high / 2, 0), default), Axis.Y, wide * .35f, high * 1.3f, sides: 10);
            }
            else
            {
                kernel.Bar(Matrix4x4.Identity, at, at + new Vector3(0, high * 4, -high), .008f * size, .004f * size, 5);
            }
        }
    }
}
