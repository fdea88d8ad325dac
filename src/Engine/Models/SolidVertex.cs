namespace OVMod.Engine.Models;

/// <summary>The pattern that the solid shader draws on a face. The shader knows them by number.</summary>
public enum Surface : byte
{
    Panels, Plain, Vent, Hazard, Windows, Tiles, Deck, Banded, Plates, Wall, Paint, Ground,
}

/// <summary>The sides of a face that blend smoothly into the next one, so that no wear and no seam is drawn there.</summary>
[Flags]
public enum SoftSides : byte { None = 0, Left = 1, Right = 2, Low = 4, High = 8 }

/// <summary>
/// A vertex while a model is being built. <see cref="Face"/> is the position on its face, 0 in the middle, and
/// <see cref="Half"/> the face's half size: from both the shader computes the distance to the edge. Half.Y =
/// <see cref="Bevel"/> marks a bevel; Half.Y = <see cref="Cap"/> marks a free-form face, whose Half.X is that distance
/// itself.
/// </summary>
public struct SolidVertex
{
    public const float Bevel = -1, Cap = -2;

    public Vector3 Position, Normal;
    public Vector2 Face, Half;
    public byte Tone, Seed, Joint;
    public Surface Surface;
    public SoftSides Soft;
    public float Light;

    public static SolidVertex Middle(in SolidVertex a, in SolidVertex b)
    {
        var m = a;
        m.Position = (a.Position + b.Position) / 2;
        var normal = a.Normal + b.Normal;
        if (normal.LengthSquared() > 1e-8f)
            m.Normal = Vector3.Normalize(normal);
        m.Face = (a.Face + b.Face) / 2;
        m.Half = (a.Half + b.Half) / 2;
        return m;
    }
}
