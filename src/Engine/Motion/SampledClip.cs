namespace OVMod.Engine.Motion;

/// <summary>A mech's clip: every joint at a fixed rate.</summary>
public sealed class SampledClip : Clip
{
    private readonly Quaternion[] _turns;
    private readonly Vector3[] _places;
    private readonly float[] _helps;

    /// <param name="turns">A turn for each joint, moment after moment</param>
    /// <param name="places">The place of the body at each moment</param>
    /// <param name="helps">How far the left hand holds the right hand's weapon</param>
    public SampledClip(Quaternion[] turns, Vector3[] places, float[] helps)
    {
        if (places.Length < 2 || helps.Length != places.Length || turns.Length != places.Length * Skeleton.Count)
            throw new ArgumentException("A clip needs two moments or more, and all of each");
        (_turns, _places, _helps) = (turns, places, helps);
    }

    /// <summary>The weapon type that it belongs to, as "m_two".</summary>
    public string Weapon { get; internal set; } = "";

    public int Moments => _places.Length;

    internal ReadOnlySpan<Quaternion> AllTurns => _turns;
    internal ReadOnlySpan<Vector3> AllPlaces => _places;
    internal ReadOnlySpan<float> AllHelps => _helps;

    public override Pose NewPose() => Pose.ForMech();

    public override void Sample(float time, Pose pose)
    {
        float at = Math.Clamp(time / End, 0, 1) * (_places.Length - 1);
        int i = Math.Min((int)at, _places.Length - 2);
        float u = at - i;
        pose.Vectors[0] = Vector3.Lerp(_places[i], _places[i + 1], u);
        pose.Numbers[0] = _helps[i] + (_helps[i + 1] - _helps[i]) * u;
        var from = _turns.AsSpan(i * Skeleton.Count, Skeleton.Count);
        var to = _turns.AsSpan((i + 1) * Skeleton.Count, Skeleton.Count);
        var result = pose.Turns.AsSpan(0, Skeleton.Count);
        // The baker keeps neighbours on the same side, so that a plain blend does.
        for (int k = 0; k < result.Length; k++)
            result[k] = from[k] + (to[k] - from[k]) * u;
    }
}
