/*
 * Runs four band filters in the lanes of one vector, with the same equations as Filter, and
 * returns their weighted sum.
 */
using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// <summary>Four band filters on the same input, computed at once.</summary>
internal struct FourBands
{
    private readonly Vector128<float> m_a1, m_a2, m_a3, m_weights;
    private Vector128<float> m_state1, m_state2;

    public FourBands(params ReadOnlySpan<(double Freq, double Q, double Gain)> bands)
    {
        for (var n = 0; n < 4; n++)
        {
            // Needs at least four bands: a shorter span throws here, and further entries are
            // ignored.
            var (freq, q, gain) = bands[n];
            float g = Filter.Slope(freq), damping = (float)(1 / q), first = 1 / (1 + g * (g + damping));
            m_a1 = m_a1.WithElement(n, first);
            m_a2 = m_a2.WithElement(n, g * first);
            m_a3 = m_a3.WithElement(n, g * g * first);
            // The damping brings each band's peak from q down to 1, so the gain is the level at
            // its centre frequency.
            m_weights = m_weights.WithElement(n, (float)gain * damping);
        }
    }

    public float Next(float x)
    {
        var v3 = Vector128.Create(x) - m_state2;
        var band = m_a1 * m_state1 + m_a2 * v3;
        var low = m_state2 + m_a2 * m_state1 + m_a3 * v3;
        m_state1 = band + band - m_state1;
        m_state2 = low + low - m_state2;
        return Vector128.Dot(band, m_weights);
    }
}
