namespace OVMod.ContentBuilder.Sound;

/// <summary>Repeatable noise: the same seed gives the same sound on every machine.</summary>
internal struct Noise(int seed)
{
    private uint m_state = (uint)seed * 2654435761u + 0x9E3779B9u | 1;
    private float m_slow, m_middle, m_fast;

    /// <summary>White noise, from -1 to 1.</summary>
    public float Next()
    {
        m_state ^= m_state << 13;
        m_state ^= m_state >> 17;
        m_state ^= m_state << 5;
        return m_state * (2f / uint.MaxValue) - 1;
    }

    /// <summary>Pink noise, which has 3 dB less in each octave. It resembles wind, fire and engines.</summary>
    public float Pink()
    {
        var white = Next();
        m_slow = 0.99765f * m_slow + white * 0.0990460f;
        m_middle = 0.96300f * m_middle + white * 0.2965164f;
        m_fast = 0.57000f * m_fast + white * 1.0526913f;
        return (m_slow + m_middle + m_fast + white * 0.1848f) * 0.22f;
    }

    public double Range(double from, double to) => from + (to - from) * (Next() * 0.5 + 0.5);
}
