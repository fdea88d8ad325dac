namespace OVMod.Engine.Rendering;

/// <summary>What a sprite paints; the effect shader reads the number.</summary>
public enum SpriteKind
{
    Glow, Beam, Smoke, Fire, Shock, Spark, LightCone, Star, FloorRing, Shadow, Flame, Shield, Slash, Line, Dashes, Ribbon, Planet, Danger,
}

public enum SpriteShape
{
    /// <summary>The sprite always faces the camera.</summary>
    Facing,
    /// <summary>The sprite stretches from one point to another, with its flat side to the camera.</summary>
    Line,
    /// <summary>The sprite lies at a right angle to an axis, as a ring on the floor does.</summary>
    Flat,
    /// <summary>A line that joins its neighbours without a gap.</summary>
    Ribbon,
    /// <summary>A line whose two ends have widths and directions of their own, whatever the camera sees of them.</summary>
    Band,
}

/// <summary>
/// One quad of light or smoke. All of them go out in a single buffer, far ones first, with premultiplied colour:
/// alpha 0 adds its light, alpha 1 covers what is behind.
/// </summary>
public struct Sprite
{
    public SpriteKind Kind;
    public SpriteShape Shape;
    /// <summary>The middle, or where a line starts.</summary>
    public Vector3 Position;
    /// <summary>Where a line ends, or the axis of a flat one.</summary>
    public Vector3 Other;
    /// <summary>Ribbon: the points before and after this piece. Band: from its middle to its edge, at its start and at its end.</summary>
    public Vector3 Before, After;
    /// <summary>Half the width; of a line, half its thickness.</summary>
    public float Size;
    public float Stretch;
    /// <summary>Radians.</summary>
    public float Turn;
    public Vector4 Colour;
    /// <summary>Depends on the kind: the age of fire, the width of a shock ring, the number of dashes and so on.</summary>
    public float Detail;
    /// <summary>Ribbon and band: <see cref="Detail"/> at the far end.</summary>
    public float FarDetail;
    public float Seed;
    /// <summary>Metres over which it fades out where it meets solid things.</summary>
    public float Soft;
    /// <summary>Metres by which it is treated as nearer to the camera than it is.</summary>
    public float Nearer;
    public int Layer;

    public static Sprite Facing(SpriteKind kind, Vector3 at, float size, Vector4 colour) => new()
    {
        Kind = kind,
        Shape = SpriteShape.Facing,
        Position = at,
        Size = size,
        Stretch = 1,
        Colour = colour,
        Soft = .3f,
    };

    public static Sprite Line(SpriteKind kind, Vector3 from, Vector3 to, float thickness, Vector4 colour) => new()
    {
        Kind = kind,
        Shape = SpriteShape.Line,
        Position = from,
        Other = to,
        Size = thickness,
        Stretch = 1,
        Colour = colour,
        Soft = .1f,
    };

    public static Sprite Flat(SpriteKind kind, Vector3 at, Vector3 axis, float size, Vector4 colour) => new()
    {
        Kind = kind,
        Shape = SpriteShape.Flat,
        Position = at,
        Other = axis,
        Size = size,
        Stretch = 1,
        Colour = colour,
        Soft = .02f,
    };
}
