namespace OVMod.ContentBuilder.Sound;

/// Repeatable noise: the same seed gives the same sound on every machine.
struct Noise(int seed)
{
    uint state = (uint)seed * 2654435761u + 0x9E3779B9u | 1;
    float slow, middle, fast;

    /// White, -1..1.
    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state * (2f / uint.MaxValue) - 1;
    }

    /// 3 dB an octave less towards the top: nearer to wind, fire and engines.
    public float Pink()
    {
        var white = Next();
        slow = 0.99765f * slow + white * 0.0990460f;
        middle = 0.96300f * middle + white * 0.2965164f;
        fast = 0.57000f * fast + white * 1.0526913f;
        return (slow + middle + fast + white * 0.1848f) * 0.22f;
    }

    public double Range(double from, double to) => from + (to - from) * (Next() * 0.5 + 0.5);
}
