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
