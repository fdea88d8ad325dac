namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// The last step of the music: a slow compressor and a limiter. They also work on loops without an audible seam. The gain is
/// computed from the sum of all layers and applied to each, so that layers that are played together sound like the mastered
/// whole.
/// </summary>
internal static class Mastering
{
    /// <summary>The samples before and after a peak in which the limiter lowers the volume: 3 ms.</summary>
    private const int Reach = 144;
    /// <summary>The compressor's gain changes slowly, so it is computed only once in this many samples.</summary>
    private const int Stride = 64;

    /// <summary>Brings the sum of the layers to a loudness, without exceeding a maximum level.</summary>
    public static void Finish(IReadOnlyList<Stereo> layers, double lufs, double ceilingDb = -1.5, double ratio = 1.35)
    {
        var curve = new float[layers[0].Length];
        using (var mix = Sum(layers))
            Compress(mix, ratio, curve);
        foreach (var layer in layers)
            layer.Gain(curve);
        for (var round = 0; round < 3; round++)
        {
            using var mix = Sum(layers);
            var gain = lufs - Loudness.Of(mix);
            foreach (var layer in layers)
                layer.Gain(gain);
            Limit(layers, mix.Gain(gain), Mono.Db(ceilingDb), curve);
            foreach (var layer in layers)
                layer.Gain(curve);
        }
    }

    public static Stereo Sum(IReadOnlyList<Stereo> layers)
    {
        var sum = new Stereo(layers[0].Length, layers[0].Ring);
        foreach (var layer in layers)
            sum.Add(layer);
        return sum;
    }

    /// <summary>Measures the power over about a beat, and reduces what is above its average by 1 - 1/ratio.</summary>
    private static void Compress(Stereo mix, double ratio, float[] gain)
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
            if (i < 0)
                continue;
            sum += p;
            if (i % Stride == 0)
                power[i / Stride] = p;
        }
        if (mix.Length % Stride == 0)
            power[^1] = mix.Ring ? power[0] : power[^2];
        var middle = sum / mix.Length + 1e-12;
        var steps = power.Select(p => (float)Math.Pow(1 + Math.Pow(p / middle, 2), -0.25 * (1 - 1 / ratio))).ToArray();
        for (var i = 0; i < gain.Length; i++)
        {
            var (from, to) = (steps[i / Stride], steps[Math.Min(i / Stride + 1, steps.Length - 1)]);
            gain[i] = from + (to - from) * (i % Stride) / Stride;
        }
    }

    /// <summary>
    /// The gain for each sample: the lowest one needed within 3 ms, averaged over 3 ms. It reaches each peak in time and
    /// changes smoothly.
    /// </summary>
    private static void Limit(IReadOnlyList<Stereo> layers, Stereo mix, float ceiling, float[] gain)
    {
        const int window = 2 * Reach + 1, edge = 2 * Reach;
        var length = mix.Length;
        // Stereo sounds, because their memory is reused.
        using Stereo first = new(length + 2 * edge), second = new(length + 2 * edge);
        var need = first.Left;
        need.Fill(1);
        foreach (var sound in layers.Count > 1 ? [.. layers, mix] : (Stereo[])[mix])
        {
            NeedOf(sound.Left, ceiling, need[edge..]);
            NeedOf(sound.Right, ceiling, need[edge..]);
        }
        if (mix.Ring)
        {
            need.Slice(length, edge).CopyTo(need);
            need.Slice(edge, edge).CopyTo(need[(length + edge)..]);
        }
        var least = first.Right;
        Least(need, window, second.Left, least);
        double sum = 0;
        for (var i = 0; i < window - 1; i++)
            sum += least[i];
        for (var i = 0; i < length; i++)
        {
            sum += least[i + window - 1];
            gain[i] = (float)(sum / window);
            sum -= least[i];
        }
    }

    private static void NeedOf(ReadOnlySpan<float> x, float ceiling, Span<float> need)
    {
        for (var i = 0; i < x.Length; i++)
        {
            // The signal can be higher between two samples, so the middle of the curve through four samples is checked too.
            var peak = Math.Abs(x[i]);
            if (i > 0 && i + 2 < x.Length)
                peak = Math.Max(peak, Math.Abs(0.5625f * (x[i] + x[i + 1]) - 0.0625f * (x[i - 1] + x[i + 2])) * 1.03f);
            if (peak > ceiling)
                need[i] = Math.Min(need[i], ceiling / peak);
        }
    }

    /// <summary>
    /// Computes the smallest of each `window` neighbours, beginning at each place. It combines the running minima from both
    /// edges of a block.
    /// </summary>
    private static void Least(ReadOnlySpan<float> x, int window, Span<float> ahead, Span<float> least)
    {
        for (var i = 0; i < x.Length; i++)
            ahead[i] = i % window == 0 ? x[i] : Math.Min(x[i], ahead[i - 1]);
        for (var i = x.Length - 1; i >= 0; i--)
            least[i] = i == x.Length - 1 || i % window == window - 1 ? x[i] : Math.Min(x[i], least[i + 1]);
        for (var i = 0; i + window <= x.Length; i++)
            least[i] = Math.Min(least[i], ahead[i + window - 1]);
    }
}
