namespace OVMod.ContentBuilder.Motion;

/// <summary>
/// What a key pose sets. Lengths are in legs for the body and the feet, except a foot's x, which is in half stances; for
/// hands they are in arms. Angles are in degrees.
/// </summary>
public enum Channel
{
    /// <summary>Offset of the hips: right, up, forwards.</summary>
    Body,
    /// <summary>Rotation of the whole body, for falls and flight.</summary>
    Tilt,
    Hip, Chest, Head,
    /// <summary>A hand relative to its shoulder: outwards, up, reach, elbow outwards, swing.</summary>
    HandR, HandL,
    /// <summary>A weapon's direction: outwards, up, roll, and the plane of a cut, which turns "up" outwards.</summary>
    WeaponR, WeaponL,
    /// <summary>1 when the left hand also holds the right hand's weapon.</summary>
    Help,
    /// <summary>Offset of the whole mech: up from the ground, and forwards.</summary>
    Rise,
    /// <summary>A foot's place: half stances outwards, legs forwards, angle outwards; then time, height and pitch of the step.</summary>
    FootR, FootL,
}
