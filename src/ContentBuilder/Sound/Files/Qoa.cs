/*
 * Encodes 16-bit samples as QOA bytes in one pass. Encode writes the file header and the frames,
 * and calls Slice for each run of up to 20 samples in each channel. Slice tries the scales on
 * copies of that channel's Predictor and hands back the winning copy. Predictors and last scales
 * thus carry over, also from frame to frame, so slices must be encoded in order.
 */
using System.Buffers.Binary;

namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// Writes the audio format QOA ("quite OK audio"), which needs 3.2 bits for each sample and is very fast to decode. Each
/// sample is predicted from the last four. A slice of 64 bits holds 20 rounded errors and their common scale.
/// </summary>
internal static class Qoa
{
    private const int SliceLength = 20, FrameSlices = 256;

    private static readonly int[] s_scales = [.. Enumerable.Range(0, 16).Select(n => (int)Math.Round(Math.Pow(n + 1, 2.75)))];
    private static readonly double[] s_steps = [0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7];
    private static readonly int[][] s_errors = [.. s_scales.Select(s => s_steps.Select(q => (int)Math.Round(s * q, MidpointRounding.AwayFromZero)).ToArray())];
    /// <summary>The index of the nearest of the eight steps, for errors from -8 to 8 scales.</summary>
    private static readonly int[] s_nearest = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];

    /// <summary>
    /// Must stay a struct: Slice copies it by assignment to try each scale from the same state.
    /// </summary>
    private struct Predictor
    {
        int m_h0, m_h1, m_h2, m_h3, m_w0, m_w1, m_w2, m_w3;

        /// <summary>
        /// With these weights Next gives 2 * m_h3 - m_h2, a straight line through the two newest
        /// samples.
        /// </summary>
        public static Predictor Start => new() { m_w2 = -(1 << 13), m_w3 = 1 << 14 };

        public readonly int Next() => (m_h0 * m_w0 + m_h1 * m_w1 + m_h2 * m_w2 + m_h3 * m_w3) >> 13;

        public void Learn(int sample, int error)
        {
            // Each weight moves by a sixteenth of the error, with the sign of its sample, so the
            // next prediction leans the way this one missed.
            var d = error >> 4;
            m_w0 += m_h0 < 0 ? -d : d;
            m_w1 += m_h1 < 0 ? -d : d;
            m_w2 += m_h2 < 0 ? -d : d;
            m_w3 += m_h3 < 0 ? -d : d;
            (m_h0, m_h1, m_h2, m_h3) = (m_h1, m_h2, m_h3, sample);
        }

        /// <summary>A penalty for large weights, because they make the prediction oscillate.</summary>
        public readonly long Unrest()
        {
            // The sum is shifted before the subtraction. The starting weights give 1280 - 2303, so
            // they cost nothing.
            var w = ((long)m_w0 * m_w0 + (long)m_w1 * m_w1 + (long)m_w2 * m_w2 + (long)m_w3 * m_w3 >> 18) - 0x8FF;
            return w > 0 ? w * w : 0;
        }

        public readonly void Write(Span<byte> to)
        {
            BinaryPrimitives.WriteUInt64BigEndian(to, Pack(m_h0, m_h1, m_h2, m_h3));
            BinaryPrimitives.WriteUInt64BigEndian(to[8..], Pack(m_w0, m_w1, m_w2, m_w3));
        }

        static ulong Pack(int a, int b, int c, int d) => (ulong)(ushort)a << 48 | (ulong)(ushort)b << 32 | (ulong)(ushort)c << 16 | (ushort)d;
    }

    /// <summary>Encodes samples. `noise` returns how far the coding error is below the sound, in dB.</summary>
    public static byte[] Encode(short[][] channels, int rate, out double noise)
    {
        int count = channels.Length, length = channels[0].Length;
        var slicesInAll = (length + SliceLength - 1) / SliceLength;
        var frames = (slicesInAll + FrameSlices - 1) / FrameSlices;
        // One channel of 44100 samples takes 2205 slices in 9 frames: 8 + 9 * 24 + 2205 * 8 =
        // 17864 bytes.
        var file = new byte[8 + frames * (8 + 16 * count) + slicesInAll * 8 * count];
        var predictors = new Predictor[count];
        var lastScale = new int[count];
        Array.Fill(predictors, Predictor.Start);

        BinaryPrimitives.WriteUInt64BigEndian(file, (ulong)0x716F6166 << 32 | (uint)length);
        var at = 8;
        // Both start at 1, so that empty input gives 0 dB instead of NaN.
        double missed = 1, power = 1;
        for (var start = 0; start < length; start += SliceLength * FrameSlices)
        {
            var frame = Math.Min(SliceLength * FrameSlices, length - start);
            var size = 8 + 16 * count + 8 * count * ((frame + SliceLength - 1) / SliceLength);
            // From the top: 8 bits for the channel count, 24 for the rate, 16 for the samples per
            // channel and 16 for the frame's size, this header included.
            BinaryPrimitives.WriteUInt64BigEndian(file.AsSpan(at), (ulong)count << 56 | (ulong)rate << 32 | (ulong)frame << 16 | (uint)size);
            at += 8;
            foreach (var predictor in predictors)
            {
                predictor.Write(file.AsSpan(at));
                at += 16;
            }
            for (var slice = start; slice < start + frame; slice += SliceLength)
                for (var c = 0; c < count; c++)
                {
                    var samples = channels[c].AsSpan(slice, Math.Min(SliceLength, start + frame - slice));
                    BinaryPrimitives.WriteUInt64BigEndian(file.AsSpan(at), Slice(samples, ref predictors[c], ref lastScale[c], out var error));
                    at += 8;
                    missed += error;
                    foreach (var x in samples)
                        power += (double)x * x;
                }
        }
        noise = 10 * Math.Log10(power / missed);
        return file;
    }

    /// <summary>Encodes a slice with each of the 16 scales, beginning with the last one used, and keeps the best result.</summary>
    private static ulong Slice(ReadOnlySpan<short> samples, ref Predictor predictor, ref int lastScale, out long bestError)
    {
        var best = predictor;
        var bestCost = long.MaxValue;
        var bestScale = 0;
        ulong bits = 0;
        bestError = 0;
        for (var n = 0; n < 16; n++)
        {
            // A good first scale sets a low cost, which lets the break below end the other trials
            // early.
            var scale = n + lastScale & 15;
            var p = predictor;
            int width = s_scales[scale], half = width / 2;
            var inverse = 1f / width;
            var errors = s_errors[scale];
            long cost = 0, error = 0;
            var slice = (ulong)scale;
            foreach (var sample in samples)
            {
                var predicted = p.Next();
                var miss = sample - predicted;
                // Adding half before the cast rounds to the nearest whole scale. With a width of
                // 7, a miss of 20 gives 23 / 7, cut to 3, and s_nearest[11] is step 2, the error
                // 18.
                var step = s_nearest[(int)Math.Clamp((miss + (miss < 0 ? -half : half)) * inverse, -8, 8) + 8];
                var quantised = errors[step];
                var heard = Math.Clamp(predicted + quantised, -32768, 32767);
                long off = sample - heard;
                error += off * off;
                cost += off * off + p.Unrest();
                if (cost > bestCost)
                    break;
                // Learns from the clamped result, not from the true sample, because a decoder has
                // nothing else to predict from.
                p.Learn(heard, quantised);
                slice = slice << 3 | (uint)step;
            }
            if (cost >= bestCost)
                continue;
            (best, bestCost, bestScale, bestError) = (p, cost, scale, error);
            // A short last slice moves up so that its scale stays in the top 4 bits: 5 samples
            // fill 19 bits and move by 45.
            bits = slice << 3 * (SliceLength - samples.Length);
        }
        predictor = best;
        lastScale = bestScale;
        return bits;
    }
}
