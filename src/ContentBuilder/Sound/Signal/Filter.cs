using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// A state-variable filter (trapezoidal integrators): stays stable and in tune while its frequency moves.
struct Filter
{
    float damping, a1, a2, a3, state1, state2;

    public Filter(double freq, double q = 0.7071) => Set(freq, q);

    public void Set(double freq, double q = 0.7071)
    {
        var g = Slope(freq);
        damping = (float)(1 / q);
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    public static float Slope(double freq) => (float)Math.Tan(Math.PI * Math.Clamp(freq, 5, Mono.Rate * 0.47) / Mono.Rate);

    public float Low(float x) { Step(x, out _, out var low); return low; }
    public float Band(float x) { Step(x, out var band, out _); return band * damping; }
    public float High(float x) { Step(x, out var band, out var low); return x - damping * band - low; }

    /// A bell of `gain` (linear) round the filter's frequency; 1 changes nothing.
    public float Bell(float x, float gain) { Step(x, out var band, out _); return x + (gain - 1) * damping * band; }

    void Step(float x, out float band, out float low)
    {
        var v3 = x - state2;
        band = a1 * state1 + a2 * v3;
        low = state2 + a2 * state1 + a3 * v3;
        state1 = 2 * band - state1;
        state2 = 2 * low - state2;
    }
}

/// Four band filters side by side on one input, reckoned at once: the cavities of a throat, the gates of a wind.
struct FourBands
{
    readonly Vector128<float> a1, a2, a3, weights;
    Vector128<float> state1, state2;

    public FourBands(params ReadOnlySpan<(double Freq, double Q, double Gain)> bands)
    {
        for (var n = 0; n < 4; n++)
        {
            var (freq, q, gain) = bands[n];
            float g = Filter.Slope(freq), damping = (float)(1 / q), first = 1 / (1 + g * (g + damping));
            a1 = a1.WithElement(n, first);
            a2 = a2.WithElement(n, g * first);
            a3 = a3.WithElement(n, g * g * first);
            weights = weights.WithElement(n, (float)gain * damping);
        }
    }

    public float Next(float x)
    {
        var v3 = Vector128.Create(x) - state2;
        var band = a1 * state1 + a2 * v3;
        var low = state2 + a2 * state1 + a3 * v3;
        state1 = band + band - state1;
        state2 = low + low - state2;
        return Vector128.Dot(band, weights);
    }
}

/// The gentlest filter: 6 dB an octave.
struct OnePole(double freq)
{
    readonly float share = (float)(1 - Math.Exp(-2 * Math.PI * Math.Min(freq, Mono.Rate * 0.45) / Mono.Rate));
    float state;

    public float Low(float x) => state += share * (x - state);
    public float High(float x) => x - Low(x);
}

/// tanh without the aliases that a bent curve makes: the mean of the curve between two samples instead of its value.
struct Saturator
{
    double last, lastIntegral;

    public float Next(double x)
    {
        var size = Math.Abs(x);
        var integral = size + Math.Log(0.5 + 0.5 * Math.Exp(-2 * size));
        var step = x - last;
        var y = Math.Abs(step) < 1e-4 ? Math.Tanh(0.5 * (x + last)) : (integral - lastIntegral) / step;
        (last, lastIntegral) = (x, integral);
        return (float)y;
    }
}
