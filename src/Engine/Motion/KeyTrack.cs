namespace OVMod.Engine.Motion;

/// <param name="Hit">Reached at speed, and stops dead</param>
/// <param name="Ease">The way to this key, where it is not simply run through</param>
public readonly record struct PoseKey(float Time, float[] Values, bool Hit = false, Func<float, float>? Ease = null);

/// <summary>The keys of one curve, run through without overshoot.</summary>
public sealed class KeyTrack
{
    private readonly List<PoseKey> _keys = [];

    public int Count => _keys.Count;

    public PoseKey this[int index] => _keys[index];

    /// <summary>A later key for the same moment takes the place of the earlier one.</summary>
    public void Add(in PoseKey key)
    {
        float time = key.Time;
        int i = _keys.Count;
        while (i > 0 && _keys[i - 1].Time >= time - 1e-4f)
            i--;
        if (i < _keys.Count && MathF.Abs(_keys[i].Time - time) < 1e-4f)
            _keys[i] = key;
        else
            _keys.Insert(i, key);
    }

    /// <summary>The last key that the time has reached.</summary>
    public int KeyAt(float time)
    {
        int i = 0;
        while (i < _keys.Count - 1 && _keys[i + 1].Time <= time)
            i++;
        return i;
    }

    /// <param name="loop">The length of a clip that runs round; 0: it ends</param>
    public void Sample(float time, float loop, Span<float> into)
    {
        if (loop > 0)
            time -= MathF.Floor(time / loop) * loop;
        int last = _keys.Count - 1;
        if (last == 0 || time <= _keys[0].Time || time >= _keys[last].Time)
        {
            _keys[last > 0 && time >= _keys[last].Time ? last : 0].Values.CopyTo(into);
            return;
        }
        int i = KeyAt(time);
        PoseKey from = _keys[i], to = _keys[i + 1];
        float span = to.Time - from.Time, u = (time - from.Time) / span, u2 = u * u, u3 = u2 * u;
        if (to.Ease != null)
        {
            u = to.Ease(u);
            for (int c = 0; c < from.Values.Length; c++)
                into[c] = from.Values[c] + (to.Values[c] - from.Values[c]) * u;
            return;
        }
        for (int c = 0; c < from.Values.Length; c++)
        {
            float a = from.Values[c], b = to.Values[c];
            float leaving = from.Hit ? 0 : Slope(i, c, loop);
            float arriving = to.Hit ? (b - a) / span * 1.8f : Slope(i + 1, c, loop);
            into[c] = (2 * u3 - 3 * u2 + 1) * a + (u3 - 2 * u2 + u) * span * leaving + (3 * u2 - 2 * u3) * b + (u3 - u2) * span * arriving;
        }
    }

    /// <summary>Flat at every peak, else the harmonic mean of both sides: the curve never swings past its keys.</summary>
    private float Slope(int key, int component, float loop)
    {
        int last = _keys.Count - 1;
        bool seam = key == 0 || key == last;
        if (seam && loop <= 0)
            return 0;
        float before = Rise(seam ? last : key, component, out float spanBefore), after = Rise(seam ? 1 : key + 1, component, out float spanAfter);
        if (before * after <= 0)
            return 0;
        float w0 = 2 * spanAfter + spanBefore, w1 = spanAfter + 2 * spanBefore;
        return (w0 + w1) / (w0 / before + w1 / after);
    }

    /// <summary>The mean slope of the way to a key.</summary>
    private float Rise(int key, int component, out float span)
    {
        span = _keys[key].Time - _keys[key - 1].Time;
        return (_keys[key].Values[component] - _keys[key - 1].Values[component]) / span;
    }
}
