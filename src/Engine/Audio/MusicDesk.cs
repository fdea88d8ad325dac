namespace OVMod.Engine;

/// <summary>Fades between pieces of music, and fades in their second layer with <see cref="Heat"/>.</summary>
internal struct MusicDesk
{
    private const float HeatsUpIn = 0.8f, CoolsDownIn = 4, QuietBefore = 8;

    private float m_fade, m_level, m_quiet, m_left;

    /// <summary>The piece of music that was requested last.</summary>
    public AudioClip? Wanted { get; private set; }

    /// <summary>The piece that is playing; null between two pieces.</summary>
    public AudioClip? Current { get; private set; }

    /// <summary>True once a piece that does not repeat has ended.</summary>
    public bool IsOver { get; private set; }

    public float AskedHeat { get; set; }
    public float Heat { get; private set; }

    public void Ask(AudioClip? clip, float fadeSeconds) => (Wanted, m_fade) = (clip, Math.Max(0, fadeSeconds));

    public void Update(float seconds)
    {
        var step = m_fade > 0 ? seconds / m_fade : 1;
        if (Current != Wanted)
        {
            m_level -= step;
            if (Current == null || IsOver || m_level <= 0)
            {
                Current = Wanted;
                IsOver = false;
                m_left = Current?.Seconds ?? 0;
                m_level = m_fade > 0 ? 0 : 1;
            }
        }
        else
        {
            m_level = Math.Min(1, m_level + step);
            m_left -= seconds;
            if (Current is { Loops: false } && m_left <= 0)
                IsOver = true;
        }

        if (AskedHeat >= Heat)
        {
            Heat = Math.Min(AskedHeat, Heat + seconds / HeatsUpIn);
            m_quiet = 0;
        }
        else if ((m_quiet += seconds) > QuietBefore)
        {
            Heat = Math.Max(AskedHeat, Heat - seconds / CoolsDownIn);
        }
    }

    public readonly float LevelOf(int layer) => layer == 0 ? m_level : m_level * Heat;
}
