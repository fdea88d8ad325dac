namespace OVMod.Engine.Motion;

/// <summary>What a clip does at its end.</summary>
public enum WrapMode
{
    /// <summary>Takes the clip's own wrap mode.</summary>
    Default,
    /// <summary>Stops.</summary>
    Once,
    /// <summary>Starts again.</summary>
    Loop,
    /// <summary>Holds its last moment until it is stopped.</summary>
    Hold,
}

/// <summary>A movement over time. Any number of players can play the same clip.</summary>
public abstract class Clip
{
    private ClipEvent[] m_events = [];
    private Pose? m_first;

    public required string Name { get; init; }

    /// <summary>The clip's length in seconds.</summary>
    public required float Length { get; init; }

    /// <summary>
    /// When the clip's way back ends, in seconds from the start. After <see cref="Length"/> a clip may still return to a
    /// resting pose; another clip cuts that short.
    /// </summary>
    public float End { get => Math.Max(field, Length); init; }

    public float FrameRate { get; init; } = 30;

    /// <summary>Used by players that leave their mode at <see cref="WrapMode.Default"/>.</summary>
    public WrapMode Wrap { get; init; } = WrapMode.Once;

    /// <summary>The clip is added to the pose of the other clips.</summary>
    public bool Additive { get; init; }

    /// <summary>The clip starts in a place of its own: it is not blended with the pose before it.</summary>
    public bool Cut { get; init; }

    /// <summary>Sorted by time.</summary>
    public IReadOnlyList<ClipEvent> Events
    {
        get => m_events;
        init => m_events = [.. value.OrderBy(e => e.Time)];
    }

    internal ReadOnlySpan<ClipEvent> EventSpan => m_events;

    /// <summary>For a gait: the speed at which its feet do not slide, in metres per second in the mech's own space.</summary>
    public Vector3 Speed { get; init; }

    /// <summary>The clip's first pose; an additive clip plays as its difference from this.</summary>
    internal Pose First
    {
        get
        {
            if (m_first != null)
                return m_first;
            var pose = NewPose();
            Sample(0, pose);
            return m_first = pose;
        }
    }

    /// <summary>A pose with room for this clip's own channels.</summary>
    public abstract Pose NewPose();

    /// <summary>Writes the clip's values at a time into the pose. Its rotations need not be normalised.</summary>
    public abstract void Sample(float time, Pose pose);
}
