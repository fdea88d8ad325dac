namespace OVMod.Engine.Motion;

/// <summary>What a clip does at its end.</summary>
public enum WrapMode
{
    /// <summary>As the clip itself says.</summary>
    Default,
    /// <summary>Stops.</summary>
    Once,
    /// <summary>Starts again.</summary>
    Loop,
    /// <summary>Holds its last moment until it is stopped.</summary>
    Hold,
}

/// <summary>Movement over time, to be played by any number of players at once.</summary>
public abstract class Clip
{
    private ClipEvent[] m_events = [];
    private Pose? m_first;

    public required string Name { get; init; }

    /// <summary>The clip's length in seconds.</summary>
    public required float Length { get; init; }

    /// <summary>After its length a clip may still find its way back, as long as nothing else plays. Seconds from the start.</summary>
    public float End { get => Math.Max(field, Length); init; }

    public float FrameRate { get; init; } = 30;

    /// <summary>Used where a player leaves it at <see cref="WrapMode.Default"/>.</summary>
    public WrapMode Wrap { get; init; } = WrapMode.Once;

    /// <summary>Meant to be laid over what plays.</summary>
    public bool Additive { get; init; }

    /// <summary>Begins somewhere else than where the body stood: nothing to blend with.</summary>
    public bool Cut { get; init; }

    /// <summary>In order of time.</summary>
    public IReadOnlyList<ClipEvent> Events
    {
        get => m_events;
        init => m_events = [.. value.OrderBy(e => e.Time)];
    }

    internal ReadOnlySpan<ClipEvent> EventSpan => m_events;

    /// <summary>How fast the ground passes under a gait, metres a second in the mech's own space.</summary>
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

    /// <summary>Writes the clip's own channels; turns need not be of unit length.</summary>
    public abstract void Sample(float time, Pose pose);
}
