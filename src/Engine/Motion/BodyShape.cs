namespace OVMod.Engine.Motion;

/// <summary>
/// The posture of a body. Stand is the height of the hips in leg lengths, HalfStance is in metres, ToeOut and Lean are in
/// degrees, Weight goes from 0 to 1.
/// </summary>
public readonly record struct Manner(float Stand, float HalfStance, float ToeOut, float Lean, float Weight);

/// <summary>
/// The measures of a body that its clips need: where each joint sits on its parent, and the size of hands and feet. In
/// metres, measured on the model.
/// </summary>
public sealed class BodyShape
{
    private readonly Vector3[] m_offsets;

    /// <param name="offsets">For each joint of the skeleton, its position relative to its parent</param>
    /// <param name="palm">From the wrist to the middle of the grip</param>
    /// <param name="sole">From the ankle down to the ground</param>
    /// <param name="toe">From the ankle forwards to the tip of the sole</param>
    /// <param name="heel">From the ankle backwards to the end of the sole</param>
    public BodyShape(string name, Manner manner, Vector3[] offsets, float palm, float sole, float toe, float heel)
    {
        if (offsets.Length != Skeleton.Count)
            throw new ArgumentException("One place for each joint", nameof(offsets));
        (Name, Manner, m_offsets, Palm, Sole, Toe, Heel) = (name, manner, offsets, palm, sole, toe, heel);
        Thigh = this[Bone.KneeR].Length();
        Shin = this[Bone.AnkleR].Length();
        UpperArm = this[Bone.ElbowR].Length();
        ForeArm = this[Bone.HandR].Length();
    }

    public string Name { get; }
    public Manner Manner { get; }
    public float Palm { get; }
    public float Sole { get; }
    public float Toe { get; }
    public float Heel { get; }
    public float Thigh { get; }
    public float Shin { get; }
    public float UpperArm { get; }
    public float ForeArm { get; }

    public float Leg => Thigh + Shin;
    public float Arm => UpperArm + ForeArm + Palm;

    /// <summary>Where the sole bends when the heel is up.</summary>
    public float Ball => Toe * .62f;

    public Vector3 this[Bone joint] => m_offsets[(int)joint];

    public ReadOnlySpan<Vector3> Offsets => m_offsets;
}
