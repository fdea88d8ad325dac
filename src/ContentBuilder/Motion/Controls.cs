using System.Numerics;

namespace OVMod.ContentBuilder.Motion;

public struct Foot
{
    public float X, Z, Lift, Yaw, Pitch;

    /// <summary>1: in the air, 0: on the ground.</summary>
    public float Air;
}

/// <summary>Angles grow outwards on both sides.</summary>
public struct Arm
{
    public float Outwards, Up, Reach, Elbow, Swing;

    /// <summary>The weapon's direction.</summary>
    public float WeaponOutwards, WeaponUp, WeaponRoll, Plane;
}

/// <summary>What a clip asks of a body at one moment. Metres and degrees, in the space of the mech.</summary>
public struct Controls
{
    public Vector3 Body, Tilt, Hip, Chest, Head;
    public Foot FootR, FootL;
    public Arm ArmR, ArmL;

    /// <summary>1: the left hand holds the right hand's weapon.</summary>
    public float Help;

    /// <summary>The whole mech off its place, up and forwards.</summary>
    public float Rise, Slide;

    /// <summary>How far the game has moved the mech meanwhile.</summary>
    public Vector3 Travelled;
}
