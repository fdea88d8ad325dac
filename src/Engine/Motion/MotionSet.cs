namespace OVMod.Engine.Motion;

/// <summary>All clips of one body with one weapon type.</summary>
public sealed class MotionSet
{
    private readonly Dictionary<string, SampledClip> _clips;

    public MotionSet(BodyShape body, Hold hold, IEnumerable<SampledClip> clips)
    {
        (Body, Hold) = (body, hold);
        _clips = clips.ToDictionary(clip => clip.Name, StringComparer.Ordinal);
        foreach (var clip in _clips.Values)
            clip.Weapon = hold.Name;
    }

    public BodyShape Body { get; }

    public Hold Hold { get; }

    public IReadOnlyCollection<SampledClip> Clips => _clips.Values;

    public SampledClip? this[string name] => _clips.GetValueOrDefault(name);
}
