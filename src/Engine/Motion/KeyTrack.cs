namespace OVMod.Engine.Motion;

/// <param name="Hit">The movement arrives at full speed and stops abruptly</param>
/// <param name="Ease">The easing curve of the way to this key; null: a smooth curve through the keys</param>
public readonly record struct PoseKey(float Time, float[] Values, bool Hit = false, Func<float, float>? Ease = null);

/// <summary>The keys of one curve. Values between them are interpolated smoothly, without overshoot.</summary>
public sealed class KeyTrack
{
    private readonly List<PoseKey> m_keys = [];

    public int Count => m_keys.Count;

    public PoseKey this[int index] => m_keys[index];

    /// <summary>A later key for the same moment takes the place of the earlier one.</summary>
    public void Add(in PoseKey key)
    {
        var time = key.Time;
        var i = m_keys.Count;
        while (i > 0 && m_keys[i - 1].Time >= time - 1e-4f)
            i--;
        if (i < m_keys.Count && MathF.Abs(m_keys[i].Time - time) < 1e-4f)
            m_keys[i] = key;
        else
            m_keys.Insert(i, key);
    }

    /// <summary>The last key that the time has reached.</summary>
    public int KeyAt(float time)
    {
        var i = 0;
        while (i < m_keys.Count - 1 && m_keys[i + 1].Time <= time)
            i++;
        return i;
    }

    /// <param name="loop">The length of a looping clip, or 0</param>
    public void Sample(float time, float loop, Span<float> into)
    {
        if (loop > 0)
            time -= MathF.Floor(time / loop) * loop;
        var last = m_keys.Count - 1;
        if (last == 0 || time <= m_keys[0].Time || time >= m_keys[last].Time)
        {
            m_keys[last > 0 && time >= m_keys[last].Time ? last : 0].Values.CopyTo(into);
            return;
        }
        var i = KeyAt(time);
        PoseKey from = m_keys[i], to = m_keys[i + 1];
        float span = to.Time - from.Time, u = (time - from.Time) / span, u2 = u * u, u3 = u2 * u;
        if (to.Ease != null)
        {
            u = to.Ease(u);
            for (var c = 0; c < from.Values.Length; c++)
                into[c] = from.Values[c] + (to.Values[c] - from.Values[c]) * u;
            return;
        }
        for (var c = 0; c < from.Values.Length; c++)
        {
            float a = from.Values[c], b = to.Values[c];
            var leaving = from.Hit ? 0 : Slope(i, c, loop);
            var arriving = to.Hit ? (b - a) / span * 1.8f : Slope(i + 1, c, loop);
            into[c] = (2 * u3 - 3 * u2 + 1) * a + (u3 - 2 * u2 + u) * span * leaving + (3 * u2 - 2 * u3) * b + (u3 - u2) * span * arriving;
        }
    }

    /// <summary>The slope at a key: 0 at a peak, else the harmonic mean of both sides, so that the curve never overshoots its keys.</summary>
    private float Slope(int key, int component, float loop)
    {
        var last = m_keys.Count - 1;
        var seam = key == 0 || key == last;
        if (seam && loop <= 0)
            return 0;
        float before = Rise(seam ? last : key, component, out var spanBefore), after = Rise(seam ? 1 : key + 1, component, out var spanAfter);
        if (before * after <= 0)
            return 0;
        float w0 = 2 * spanAfter + spanBefore, w1 = spanAfter + 2 * spanBefore;
        return (w0 + w1) / (w0 / before + w1 / after);
    }

    /// <summary>The mean slope of the way to a key.</summary>
    private float Rise(int key, int component, out float span)
    {
        span = m_keys[key].Time - m_keys[key - 1].Time;
        return (m_keys[key].Values[component] - m_keys[key - 1].Values[component]) / span;
    }
}
