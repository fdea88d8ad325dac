namespace OVMod.Engine.Motion;

/// <summary>
/// Where a hand grips a weapon: the place, the direction of the handle, and where the back of the wrist rather lies.
/// The fist turns round the handle as the forearm likes.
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

    /// <summary>The left hand helps on the right hand's weapon.</summary>
    public bool TwoHanded { get; init; }

    /// <summary>There is a weapon in the hand.</summary>
    public bool ArmedR { get; init; }
    public bool ArmedL { get; init; }

    /// <summary>The weapon's direction ignores the torso, as for guns and shields.</summary>
    public bool LevelR { get; init; }
    public bool LevelL { get; init; }

    public Grip Right { get; init; } = Grip.Handle(default);
    public Grip Left { get; init; } = Grip.Handle(default);

    /// <summary>Where the left hand helps on a two-handed weapon.</summary>
    public Grip Second { get; init; } = Grip.Handle(default);

    /// <summary>From the weapon's origin to its tip, which stops at the floor; 0: need not.</summary>
    public float Tip { get; init; }
}
