/*
 * Shapes a signal sample by sample with two filters and an overdrive. Each is a mutable struct
 * that keeps its past in its fields, so each channel needs its own instance, and a copy runs on
 * separately.
 */
namespace OVMod.ContentBuilder.Sound;

/// <summary>A state-variable filter. It stays stable and accurate while its frequency changes.</summary>
internal struct Filter
{
    private float m_damping, m_a1, m_a2, m_a3, m_state1, m_state2;

    public Filter(double freq, double q = 0.7071) => Set(freq, q);

    public void Set(double freq, double q = 0.7071)
    {
        var g = Slope(freq);
        m_damping = (float)(1 / q);
        m_a1 = 1 / (1 + g * (g + m_damping));
        m_a2 = g * m_a1;
        m_a3 = g * m_a2;
    }

    /// <summary>
    /// The tangent grows without bound towards half the sample rate, so the frequency stops at 0.47
    /// of the rate, which is 22560 Hz.
    /// </summary>
    public static float Slope(double freq) => (float)Math.Tan(Math.PI * Math.Clamp(freq, 5, Mono.Rate * 0.47) / Mono.Rate);

    /// <summary>
    /// Each call advances the states, so take only one of the three outputs per sample.
    /// </summary>
    public float Low(float x) { Step(x, out _, out var low); return low; }
    public float Band(float x) { Step(x, out var band, out _); return band * m_damping; }
    public float High(float x) { Step(x, out var band, out var low); return x - m_damping * band - low; }


    private void Step(float x, out float band, out float low)
    {
        var v3 = x - m_state2;
        band = m_a1 * m_state1 + m_a2 * v3;
        low = m_state2 + m_a2 * m_state1 + m_a3 * v3;
        m_state1 = 2 * band - m_state1;
        m_state2 = 2 * low - m_state2;
    }
}

/// <summary>A filter of 6 dB an octave.</summary>
internal struct OnePole(double freq)
{
    private readonly float m_share = (float)(1 - Math.Exp(-2 * Math.PI * Math.Min(freq, Mono.Rate * 0.45) / Mono.Rate));
    private float m_state;

    public float Low(float x) => m_state += m_share * (x - m_state);
    public float High(float x) => x - Low(x);
}

/// <summary>The overdrive curve tanh without aliasing. It uses the average of the curve between two samples instead of its value.</summary>
internal struct Saturator
{
    private double m_last, m_lastIntegral;

    public float Next(double x)
    {
        var size = Math.Abs(x);
        // This is ln(cosh(x)), the integral of tanh, written so that a large x does not overflow.
        var integral = size + Math.Log(0.5 + 0.5 * Math.Exp(-2 * size));
        var step = x - m_last;
        // Nearly equal samples would divide a rounding error by almost zero, so the curve is read
        // at their midpoint instead.
        var y = Math.Abs(step) < 1e-4 ? Math.Tanh(0.5 * (x + m_last)) : (integral - m_lastIntegral) / step;
        (m_last, m_lastIntegral) = (x, integral);
        return (float)y;
    }
}
