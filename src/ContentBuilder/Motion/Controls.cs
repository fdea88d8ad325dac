using System.Numerics;

namespace OVMod.ContentBuilder.Motion;

public struct Foot
{
    public float X, Z, Lift, Yaw, Pitch;

    /// <summary>1 in the air, 0 on the ground.</summary>
    public float Air;
}

/// <summary>The pose of an arm. Positive angles point outwards on both sides.</summary>
public struct Arm
{
    public float Outwards, Up, Reach, Elbow, Swing;

    /// <summary>The weapon's direction.</summary>
    public float WeaponOutwards, WeaponUp, WeaponRoll, Plane;
}

/// <summary>What a clip demands from a body at one moment, in metres and degrees in the mech's own space.</summary>
public struct Controls
{
    public Vector3 Body, Tilt, Hip, Chest, Head;
    public Foot FootR, FootL;
    public Arm ArmR, ArmL;

    /// <summary>1 when the left hand also holds the right hand's weapon.</summary>
    public float Help;

    /// <summary>Offset of the whole mech, up and forwards.</summary>
    public float Rise, Slide;

    /// <summary>How far the game has moved the mech since the clip's start.</summary>
    public Vector3 Travelled;
}
