/*
 * Finds a clip by name, whatever its case, in a dictionary that the constructor fills once; an
 * unknown name gives null.
 */
namespace OVMod.Engine.Motion;

/// <summary>All clips of one body with one weapon type.</summary>
public sealed class MotionSet
{
    private readonly Dictionary<string, SampledClip> m_clips;

    public MotionSet(BodyShape body, Hold hold, IEnumerable<SampledClip> clips)
    {
        (Body, Hold) = (body, hold);
        // ToDictionary throws if two names differ only in case.
        m_clips = clips.ToDictionary(clip => clip.Name, StringComparer.OrdinalIgnoreCase);
    }

    public BodyShape Body { get; }

    public Hold Hold { get; }

    public IReadOnlyCollection<SampledClip> Clips => m_clips.Values;

    public SampledClip? this[string name] => m_clips.GetValueOrDefault(name);
}
