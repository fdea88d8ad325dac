namespace OVMod.Engine.Motion;

/// <summary>A mech's clip: the rotation of every bone, at moments evenly spread over the time.</summary>
public sealed class SampledClip : Clip
{
    private readonly Quaternion[] m_turns;
    private readonly Vector3[] m_places;
    private readonly float[] m_helps;

    /// <param name="turns">A rotation for each bone, moment after moment</param>
    /// <param name="places">The position of the body at each moment</param>
    /// <param name="helps">How far the left hand holds the right hand's weapon, 0 to 1</param>
    public SampledClip(Quaternion[] turns, Vector3[] places, float[] helps)
    {
        if (places.Length < 2 || helps.Length != places.Length || turns.Length != places.Length * Skeleton.Count)
            throw new ArgumentException("A clip needs two moments or more, and all of each");
        (m_turns, m_places, m_helps) = (turns, places, helps);
    }

    public int Moments => m_places.Length;

    internal ReadOnlySpan<Quaternion> AllTurns => m_turns;
    internal ReadOnlySpan<Vector3> AllPlaces => m_places;
    internal ReadOnlySpan<float> AllHelps => m_helps;

    public override Pose NewPose() => Pose.ForMech();

    public override void Sample(float time, Pose pose)
    {
        var at = Math.Clamp(time / End, 0, 1) * (m_places.Length - 1);
        var i = Math.Min((int)at, m_places.Length - 2);
        var u = at - i;
        pose.Vectors[0] = Vector3.Lerp(m_places[i], m_places[i + 1], u);
        pose.Numbers[0] = m_helps[i] + (m_helps[i + 1] - m_helps[i]) * u;
        var from = m_turns.AsSpan(i * Skeleton.Count, Skeleton.Count);
        var to = m_turns.AsSpan((i + 1) * Skeleton.Count, Skeleton.Count);
        var result = pose.Turns.AsSpan(0, Skeleton.Count);
        // A linear blend is enough: the content builder has given neighbouring moments the same sign, and the mixer normalises.
        for (var k = 0; k < result.Length; k++)
            result[k] = from[k] + (to[k] - from[k]) * u;
    }
}
