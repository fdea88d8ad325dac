/*
 * Decodes one piece per call to Read, which checks the piece's header, has Unpack fill in each
 * channel in turn and only then moves m_at on. Each piece carries its own predictor state, so
 * nothing but m_at lasts between calls and Rewind need only reset it. The position is
 * unsynchronised, so calls on one decoder must not overlap.
 */
using System.Buffers.Binary;

namespace OVMod.Engine;

/// <summary>Decodes a QOA file piece by piece, so that a long piece of music is never held in memory as a whole.</summary>
public sealed class QoaDecoder
{
    /// <summary>The most samples per channel in one piece.</summary>
    public const int MostFrames = 20 * 256;

    private const int FileHeader = 8, MostChannels = 8;

    /// <summary>
    /// Sixteen rows of eight errors, one row per scale. Halves must round away from zero: row 0 is
    /// 1, -1, 3, -3, 5, -5, 7, -7, where the default rounding would turn 2.5 into 2.
    /// </summary>
    private static readonly int[] s_errors = [.. Enumerable.Range(0, 16).SelectMany(scale => new[] { 0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }
        .Select(step => (int)Math.Round(Math.Round(Math.Pow(scale + 1, 2.75)) * step, MidpointRounding.AwayFromZero)))];

    private readonly ReadOnlyMemory<byte> m_file;
    private int m_at = FileHeader;

    /// <exception cref="InvalidDataException">The bytes are no such file.</exception>
    public QoaDecoder(ReadOnlyMemory<byte> file)
    {
        m_file = file;
        if (file.Length < FileHeader + 8 || !file.Span.StartsWith("qoaf"u8))
            throw new InvalidDataException("This is no QOA file");
        Length = BinaryPrimitives.ReadInt32BigEndian(file.Span[4..]);
        Channels = file.Span[FileHeader];
        // The four bytes read here begin with the channel count, which the mask removes.
        Rate = BinaryPrimitives.ReadInt32BigEndian(file.Span[FileHeader..]) & 0xFFFFFF;
        if (Channels is 0 or > MostChannels || Rate == 0)
            throw new InvalidDataException("This QOA file is damaged");
    }

    public int Channels { get; }
    public int Rate { get; }

    /// <summary>Samples per channel.</summary>
    public int Length { get; }

    public void Rewind() => m_at = FileHeader;

    /// <summary>Decodes the next piece, its channels interleaved. Returns the number of samples per channel, 0 at the end.</summary>
    public int Read(Span<short> samples)
    {
        var file = m_file.Span;
        if (m_at + 8 > file.Length)
            return 0;
        int frames = BinaryPrimitives.ReadUInt16BigEndian(file[(m_at + 4)..]), size = BinaryPrimitives.ReadUInt16BigEndian(file[(m_at + 6)..]);
        var slices = (frames + 19) / 20;
        // The size must match exactly, e.g. 4136 bytes for 5120 stereo frames, which keeps Unpack
        // inside the file. A mismatch also returns 0 and leaves m_at in place, so later calls
        // return 0 until Rewind.
        if (file[m_at] != Channels || frames > MostFrames || size != 8 + Channels * (16 + 8 * slices) || m_at + size > file.Length)
            return 0;
        for (var channel = 0; channel < Channels; channel++)
            Unpack(file[m_at..], channel, frames, samples);
        m_at += size;
        return frames;
    }

    private void Unpack(ReadOnlySpan<byte> piece, int channel, int frames, Span<short> samples)
    {
        var state = piece[(8 + 16 * channel)..];
        int h0 = Int16(state, 0), h1 = Int16(state, 1), h2 = Int16(state, 2), h3 = Int16(state, 3);
        int w0 = Int16(state, 4), w1 = Int16(state, 5), w2 = Int16(state, 6), w3 = Int16(state, 7);
        var slices = piece[(8 + 16 * Channels)..];
        for (var start = 0; start < frames; start += 20)
        {
            // Slices alternate between channels: in stereo, frame 20 of channel 1 starts at byte
            // 24.
            var slice = BinaryPrimitives.ReadUInt64BigEndian(slices[((start / 20 * Channels + channel) * 8)..]);
            ReadOnlySpan<int> errors = s_errors.AsSpan((int)(slice >> 60) * 8, 8);
            for (var i = start; i < Math.Min(start + 20, frames); i++)
            {
                // After the 4 scale bits come twenty 3-bit codes; the mask drops the bits above
                // the current one.
                var error = errors[(int)(slice >> 57) & 7];
                slice <<= 3;
                var sample = Math.Clamp(((h0 * w0 + h1 * w1 + h2 * w2 + h3 * w3) >> 13) + error, short.MinValue, short.MaxValue);
                samples[i * Channels + channel] = (short)sample;
                // Weights adapt by the signs of the samples just used, so this must precede the
                // history shift.
                var turn = error >> 4;
                w0 += h0 < 0 ? -turn : turn;
                w1 += h1 < 0 ? -turn : turn;
                w2 += h2 < 0 ? -turn : turn;
                w3 += h3 < 0 ? -turn : turn;
                (h0, h1, h2, h3) = (h1, h2, h3, sample);
            }
        }
    }

    private static int Int16(ReadOnlySpan<byte> bytes, int index) => BinaryPrimitives.ReadInt16BigEndian(bytes[(index * 2)..]);
}
