namespace OVMod.Engine.Motion;

/// <summary>
/// The bones of every mech, parents first; a bone turns about the joint of its name. Pelvis and torso are siblings below the
/// body, so that legs and upper body can play different clips and the aim does not rock with the hips.
/// </summary>
public enum Bone
{
    Body, Pelvis, Torso, Head, Pack, PadR, PadL, ArmR, ElbowR, HandR, ArmL, ElbowL, HandL, WeaponR, WeaponL,
    HipR, KneeR, AnkleR, HipL, KneeL, AnkleL,
}

public static class Skeleton
{
    public const int Count = 21;

    private static readonly string[] s_names =
    [
        "body", "pelvis", "torso", "head", "pack", "padR", "padL", "armR", "elbowR", "handR", "armL", "elbowL", "handL", "weaponR", "weaponL",
        "hipR", "kneeR", "ankleR", "hipL", "kneeL", "ankleL",
    ];

    private static readonly sbyte[] s_parents = [-1, 0, 0, 2, 2, 2, 2, 2, 7, 8, 2, 10, 11, 9, 12, 1, 15, 16, 1, 18, 19];

    private static readonly float[]?[] s_masks = new float[Count][];

    /// <summary>The names of the joints in models and templates.</summary>
    public static IReadOnlyList<string> Names => s_names;

    /// <summary>The parent of a joint; -1 for the body.</summary>
    public static int Parent(int joint) => s_parents[joint];

    public static int IndexOf(string name) => Array.IndexOf(s_names, name);

    /// <summary>True for the joint itself and all joints below it.</summary>
    public static bool IsUnder(int joint, int top)
    {
        while (joint > top)
            joint = s_parents[joint];
        return joint == top;
    }

    /// <summary>For each joint 1 if <see cref="IsUnder"/> is true, else 0. All callers share the array.</summary>
    internal static float[] MaskBelow(int top) => s_masks[top] ??= [.. Enumerable.Range(0, Count).Select(joint => IsUnder(joint, top) ? 1f : 0f)];
}
