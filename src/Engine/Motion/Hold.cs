namespace OVMod.Engine.Motion;

/// <summary>
/// Where a hand grips a weapon: the position, the direction of the handle, and the preferred direction of the back of the
/// wrist. The fist may turn round the handle to suit the forearm.
/// </summary>
public readonly record struct Grip(Vector3 At, Vector3 Axis, Vector3 Back)
{
    /// <summary>A handle along the weapon, as on a blade.</summary>
    public static Grip Handle(Vector3 at) => new(at, Vector3.UnitZ, Vector3.UnitY);

    /// <summary>A handle across the weapon, as on a gun or a shield.</summary>
    public static Grip Stock(Vector3 at) => new(at, Vector3.UnitY, -Vector3.UnitZ);
}

/// <summary>A way to hold weapons.</summary>
public sealed record Hold
{
    public required string Name { get; init; }

    /// <summary>Whether the left hand also holds the right hand's weapon.</summary>
    public bool TwoHanded { get; init; }

    /// <summary>Whether the right hand holds a weapon.</summary>
    public bool ArmedR { get; init; }
    public bool ArmedL { get; init; }

    /// <summary>The weapon's direction does not follow the torso. For guns and shields.</summary>
    public bool LevelR { get; init; }
    public bool LevelL { get; init; }

    public Grip Right { get; init; } = Grip.Handle(default);
    public Grip Left { get; init; } = Grip.Handle(default);

    /// <summary>The left hand's grip on a two-handed weapon.</summary>
    public Grip Second { get; init; } = Grip.Handle(default);

    /// <summary>Metres from the weapon's origin to its tip, which clips keep above the floor; 0: they need not.</summary>
    public float Tip { get; init; }
}
