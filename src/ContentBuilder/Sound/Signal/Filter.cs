using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// <summary>A state-variable filter (trapezoidal integrators): stays stable and in tune while its frequency moves.</summary>
internal struct Filter
{
    private float _damping, _a1, _a2, _a3, _state1, _state2;

    public Filter(double freq, double q = 0.7071) => Set(freq, q);

    public void Set(double freq, double q = 0.7071)
    {
        var g = Slope(freq);
        _damping = (float)(1 / q);
        _a1 = 1 / (1 + g * (g + _damping));
        _a2 = g * _a1;
        _a3 = g * _a2;
    }

    public static float Slope(double freq) => (float)Math.Tan(Math.PI * Math.Clamp(freq, 5, Mono.Rate * 0.47) / Mono.Rate);

    public float Low(float x) { Step(x, out _, out var low); return low; }
    public float Band(float x) { Step(x, out var band, out _); return band * _damping; }
    public float High(float x) { Step(x, out var band, out var low); return x - _damping * band - low; }


    private void Step(float x, out float band, out float low)
    {
        var v3 = x - _state2;
        band = _a1 * _state1 + _a2 * v3;
        low = _state2 + _a2 * _state1 + _a3 * v3;
        _state1 = 2 * band - _state1;
        _state2 = 2 * low - _state2;
    }
}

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

/// <summary>The gentlest filter: 6 dB an octave.</summary>
internal struct OnePole(double freq)
{
    private readonly float _share = (float)(1 - Math.Exp(-2 * Math.PI * Math.Min(freq, Mono.Rate * 0.45) / Mono.Rate));
    private float _state;

    public float Low(float x) => _state += _share * (x - _state);
    public float High(float x) => x - Low(x);
}

/// <summary>tanh without the aliases that a bent curve makes: the mean of the curve between two samples instead of its value.</summary>
internal struct Saturator
{
    private double _last, _lastIntegral;

    public float Next(double x)
    {
        var size = Math.Abs(x);
        var integral = size + Math.Log(0.5 + 0.5 * Math.Exp(-2 * size));
        var step = x - _last;
        var y = Math.Abs(step) < 1e-4 ? Math.Tanh(0.5 * (x + _last)) : (integral - _lastIntegral) / step;
        (_last, _lastIntegral) = (x, integral);
        return (float)y;
    }
}
