namespace OVMod.ContentBuilder.Motion;

/// <summary>
/// What a key pose sets. Lengths are legs for body and feet (a foot's x: half stances), arms for the hands; angles are degrees.
/// </summary>
public enum Channel
{
    /// <summary>Hips off their place: right, up, forwards.</summary>
    Body,
    /// <summary>The whole body's turn, in falls and flight.</summary>
    Tilt,
    Hip, Chest, Head,
    /// <summary>A hand from its shoulder: outwards, up, reach, elbow outwards, swing.</summary>
    HandR, HandL,
    /// <summary>A weapon's direction: outwards, up, roll, and the plane of a cut, which tips "up" over to the outside.</summary>
    WeaponR, WeaponL,
    /// <summary>1: the left hand holds the right hand's weapon.</summary>
    Help,
    /// <summary>The whole mech off the ground, and forwards of its place.</summary>
    Rise,
    /// <summary>Where a foot stands: half stances outwards, legs forwards, toes out; time and height of the step; pitch.</summary>
    FootR, FootL,
}
