namespace OVMod.ContentBuilder.Sound;

/// <summary>Repeatable noise: the same seed gives the same sound on every machine.</summary>
internal struct Noise(int seed)
{
    private uint _state = (uint)seed * 2654435761u + 0x9E3779B9u | 1;
    private float _slow, _middle, _fast;

    /// <summary>White, -1..1.</summary>
    public float Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return _state * (2f / uint.MaxValue) - 1;
    }

    /// <summary>3 dB an octave less towards the top: nearer to wind, fire and engines.</summary>
    public float Pink()
    {
        var white = Next();
        _slow = 0.99765f * _slow + white * 0.0990460f;
        _middle = 0.96300f * _middle + white * 0.2965164f;
        _fast = 0.57000f * _fast + white * 1.0526913f;
        return (_slow + _middle + _fast + white * 0.1848f) * 0.22f;
    }

    public double Range(double from, double to) => from + (to - from) * (Next() * 0.5 + 0.5);
}
