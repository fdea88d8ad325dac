namespace OVMod.Engine.Motion;

/// <summary>The values that clips animate, at one moment. A <see cref="PoseLayout"/> says which part each entry belongs to.</summary>
public sealed class Pose(int turns, int vectors, int numbers)
{
    public readonly Quaternion[] Turns = new Quaternion[turns];

    /// <summary>Positions and scales.</summary>
    public readonly Vector3[] Vectors = new Vector3[vectors];

    public readonly float[] Numbers = new float[numbers];

    /// <summary>
    /// A mech's pose: a rotation for each bone, the position of the body, and how far (0 to 1) the left hand holds the right
    /// hand's weapon.
    /// </summary>
    public static Pose ForMech() => new(Skeleton.Count, 1, 1);

    public ref Quaternion this[Bone joint] => ref Turns[(int)joint];

    public void CopyFrom(Pose other)
    {
        other.Turns.CopyTo(Turns, 0);
        other.Vectors.CopyTo(Vectors, 0);
        other.Numbers.CopyTo(Numbers, 0);
    }
}
