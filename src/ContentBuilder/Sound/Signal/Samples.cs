/*
 * Works on sample buffers in place: the spans are viewed as blocks of Vector<float>, and the
 * samples that fill no whole block are then handled one by one. Peak is a plain scan that changes
 * nothing.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace OVMod.ContentBuilder.Sound;

/// <summary>Adds and scales many samples at once.</summary>
internal static class Samples
{
    /// <summary>
    /// `to` must be at least as long as `from`, or an index throws. Samples of `to` past the end of
    /// `from` keep their values.
    /// </summary>
    public static void Add(ReadOnlySpan<float> from, float gain, Span<float> to)
    {
        var source = MemoryMarshal.Cast<float, Vector<float>>(from);
        var target = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < source.Length; i++)
            target[i] += source[i] * gain;
        // The cast drops an incomplete block: with 8 floats in a vector, 20 samples give 2 blocks,
        // and this loop adds samples 16 to 19.
        for (var i = source.Length * Vector<float>.Count; i < from.Length; i++)
            to[i] += from[i] * gain;
    }

    public static void Scale(Span<float> samples, float gain)
    {
        var wide = MemoryMarshal.Cast<float, Vector<float>>(samples);
        foreach (ref var x in wide)
            x *= gain;
        foreach (ref var x in samples[(wide.Length * Vector<float>.Count)..])
            x *= gain;
    }

    /// <summary>Multiplies each sample by its own gain.</summary>
    public static void Scale(Span<float> samples, ReadOnlySpan<float> curve)
    {
        var wide = MemoryMarshal.Cast<float, Vector<float>>(samples);
        var gains = MemoryMarshal.Cast<float, Vector<float>>(curve);
        for (var i = 0; i < wide.Length; i++)
            wide[i] *= gains[i];
        for (var i = wide.Length * Vector<float>.Count; i < samples.Length; i++)
            samples[i] *= curve[i];
    }

    public static float Peak(ReadOnlySpan<float> samples)
    {
        // Starting at 0 makes an empty span give 0.
        var peak = 0f;
        foreach (var x in samples)
            peak = Math.Max(peak, Math.Abs(x));
        return peak;
    }
}
