namespace OVMod.ContentBuilder.Sound;

/// The last desk: a slow compressor and a limiter that sees ahead, on whole pieces and on rings without a seam. Gains are
/// reckoned on the sum of the layers and applied to each, so that layers played together give exactly the mastered mix.
static class Mastering
{
    /// Samples before and after a peak in which the limiter gives way: 3 ms.
    const int Reach = 144;
    /// The compressor moves slowly: its gain is reckoned this many samples apart.
    const int Stride = 64;

    /// Brings the sum of the layers to a loudness under a ceiling.
    public static void Finish(IReadOnlyList<Stereo> layers, double lufs, double ceilingDb = -1.5, double ratio = 1.35)
    {
        using (var mix = Sum(layers))
            Apply(layers, Compress(mix, ratio));
        for (var round = 0; round < 3; round++)
        {
            using var mix = Sum(layers);
            var gain = lufs - Loudness.Of(mix);
            foreach (var layer in layers) layer.Gain(gain);
            Apply(layers, Limit(layers, mix.Gain(gain), Mono.Db(ceilingDb)));
        }
    }

    public static Stereo Sum(IReadOnlyList<Stereo> layers)
    {
        var sum = new Stereo(layers[0].Length, layers[0].Ring);
        foreach (var layer in layers) sum.Add(layer);
        return sum;
    }

    static void Apply(IReadOnlyList<Stereo> layers, float[] curve)
    {
        foreach (var layer in layers) layer.Gain(curve);
    }

    /// Follows the power of about a beat; above its own average level gain falls by 1 - 1/ratio.
    static float[] Compress(Stereo mix, double ratio)
    {
        OnePole rise = new(12), fall = new(1.6), cutL = new(90), cutR = new(90);
        ReadOnlySpan<float> left = mix.Left, right = mix.Right;
        var power = new float[mix.Length / Stride + 1];
        double sum = 0;
        for (var i = mix.Ring ? Math.Max(0, mix.Length - 3 * Mono.Rate) - mix.Length : 0; i < mix.Length; i++)
        {
            var at = i < 0 ? i + mix.Length : i;
            float l = cutL.High(left[at]), r = cutR.High(right[at]), p = l * l + r * r;
            p = Math.Max(rise.Low(p), fall.Low(p));
            if (i < 0) continue;
            sum += p;
            if (i % Stride == 0) power[i / Stride] = p;
        }
        if (mix.Length % Stride == 0) power[^1] = mix.Ring ? power[0] : power[^2];
        var middle = sum / mix.Length + 1e-12;
        var steps = power.Select(p => (float)Math.Pow(1 + Math.Pow(p / middle, 2), -0.25 * (1 - 1 / ratio))).ToArray();
        var gain = new float[mix.Length];
        for (var i = 0; i < gain.Length; i++)
        {
            var (from, to) = (steps[i / Stride], steps[Math.Min(i / Stride + 1, steps.Length - 1)]);
            gain[i] = from + (to - from) * (i % Stride) / Stride;
        }
        return gain;
    }

    /// The least gain within 3 ms, averaged over the same 3 ms: reaches each peak in time, without a corner.
    static float[] Limit(IReadOnlyList<Stereo> layers, Stereo mix, float ceiling)
    {
        const int window = 2 * Reach + 1, edge = 2 * Reach;
        var length = mix.Length;
        var need = new float[length + 2 * edge];
        Array.Fill(need, 1);
        foreach (var sound in layers.Count > 1 ? [.. layers, mix] : (Stereo[])[mix])
        {
            NeedOf(sound.Left, ceiling, need.AsSpan(edge));
            NeedOf(sound.Right, ceiling, need.AsSpan(edge));
        }
        if (mix.Ring)
        {
            need.AsSpan(length, edge).CopyTo(need);
            need.AsSpan(edge, edge).CopyTo(need.AsSpan(length + edge));
        }
        var least = Least(need, window);
        var gain = new float[length];
        double sum = 0;
        for (var i = 0; i < window - 1; i++) sum += least[i];
        for (var i = 0; i < length; i++)
        {
            sum += least[i + window - 1];
            gain[i] = (float)(sum / window);
            sum -= least[i];
        }
        return gain;
    }

    static void NeedOf(ReadOnlySpan<float> x, float ceiling, Span<float> need)
    {
        for (var i = 0; i < x.Length; i++)
        {
            // Peaks between the samples count too: look at the middle of the curve through four samples.
            var peak = Math.Abs(x[i]);
            if (i > 0 && i + 2 < x.Length) peak = Math.Max(peak, Math.Abs(0.5625f * (x[i] + x[i + 1]) - 0.0625f * (x[i - 1] + x[i + 2])) * 1.03f);
            if (peak > ceiling) need[i] = Math.Min(need[i], ceiling / peak);
        }
    }

    /// The least of each `window` neighbours, beginning at each place, from running minima to both sides of every window's edge.
    static float[] Least(float[] x, int window)
    {
        float[] ahead = (float[])x.Clone(), back = (float[])x.Clone();
        for (var i = 1; i < x.Length; i++) if (i % window != 0) ahead[i] = Math.Min(ahead[i], ahead[i - 1]);
        for (var i = x.Length - 2; i >= 0; i--) if (i % window != window - 1) back[i] = Math.Min(back[i], back[i + 1]);
        for (var i = 0; i + window <= x.Length; i++) back[i] = Math.Min(back[i], ahead[i + window - 1]);
        return back;
    }
}
