namespace OVMod.Engine.Motion;

/// <summary>Which part each entry of a pose belongs to, so that a clip can be limited to some parts.</summary>
public sealed class PoseLayout
{
    private int[] m_turns = [], m_vectors = [], m_numbers = [];

    /// <summary>A mech's layout. The parts are its bones; the left hand's hold on the weapon belongs to the torso.</summary>
    public static PoseLayout Mech { get; } = new()
    {
        m_turns = [.. Enumerable.Range(0, Skeleton.Count)],
        m_vectors = [(int)Bone.Body],
        m_numbers = [(int)Bone.Torso],
    };

    public ReadOnlySpan<int> Turns => m_turns;
    public ReadOnlySpan<int> Vectors => m_vectors;
    public ReadOnlySpan<int> Numbers => m_numbers;

    /// <summary>Adds a rotation of a part. Returns the index of the new entry in the pose, as the next two methods do.</summary>
    public int AddTurn(int part) => Add(ref m_turns, part);

    public int AddVector(int part) => Add(ref m_vectors, part);

    public int AddNumber(int part) => Add(ref m_numbers, part);

    public Pose NewPose() => new(m_turns.Length, m_vectors.Length, m_numbers.Length);

    private static int Add(ref int[] entries, int part)
    {
        entries = [.. entries, part];
        return entries.Length - 1;
    }
}

/// <summary>Maps the values of a clip to entries in the pose of its player.</summary>
public sealed class ClipTarget(Pose scratch, int[] turns, int[] vectors, int[] numbers)
{
    private static readonly int[] s_joints = [.. Enumerable.Range(0, Skeleton.Count)], s_first = [0];

    internal readonly Pose Scratch = scratch;
    internal readonly int[] Turns = turns, Vectors = vectors, Numbers = numbers;

    /// <summary>A mech's clips have their values in the same order as its pose.</summary>
    public static ClipTarget ForMech(Pose scratch) => new(scratch, s_joints, s_first, s_first);
}
