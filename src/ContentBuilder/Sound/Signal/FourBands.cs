using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// <summary>Four band filters side by side on one input, reckoned at once: the cavities of a throat, the gates of a wind.</summary>
internal struct FourBands
{
    private readonly Vector128<float> _a1, _a2, _a3, _weights;
    private Vector128<float> _state1, _state2;

    public FourBands(params ReadOnlySpan<(double Freq, double Q, double Gain)> bands)
    {
        for (var n = 0; n < 4; n++)
        {
            var (freq, q, gain) = bands[n];
            float g = Filter.Slope(freq), damping = (float)(1 / q), first = 1 / (1 + g * (g + damping));
            _a1 = _a1.WithElement(n, first);
            _a2 = _a2.WithElement(n, g * first);
            _a3 = _a3.WithElement(n, g * g * first);
            _weights = _weights.WithElement(n, (float)gain * damping);
        }
    }

    public float Next(float x)
    {
        var v3 = Vector128.Create(x) - _state2;
        var band = _a1 * _state1 + _a2 * v3;
        var low = _state2 + _a2 * _state1 + _a3 * v3;
        _state1 = band + band - _state1;
        _state2 = low + low - _state2;
        return Vector128.Dot(band, _weights);
    }
}
