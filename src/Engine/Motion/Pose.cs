namespace OVMod.Engine.Motion;

/// <summary>One moment of a tree of parts: turns, and whatever else its clips move. What each entry means is the owner's affair.</summary>
public sealed class Pose(int turns, int vectors, int numbers)
{
    public readonly Quaternion[] Turns = new Quaternion[turns];

    /// <summary>Places and scales.</summary>
    public readonly Vector3[] Vectors = new Vector3[vectors];

    public readonly float[] Numbers = new float[numbers];

    /// <summary>A mech: a turn for each joint, the place of the body, and how far the left hand belongs to the right hand's weapon.</summary>
    public static Pose ForMech() => new(Skeleton.Count, 1, 1);

    public ref Quaternion this[Bone joint] => ref Turns[(int)joint];

    public void CopyFrom(Pose other)
    {
        other.Turns.CopyTo(Turns, 0);
        other.Vectors.CopyTo(Vectors, 0);
        other.Numbers.CopyTo(Numbers, 0);
    }
}
