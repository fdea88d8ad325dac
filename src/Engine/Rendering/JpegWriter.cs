using System.Buffers.Binary;
using System.Numerics;

namespace OVMod.Engine;

/// <summary>
/// Writes baseline JPEG data of the highest quality: full colour resolution, and frequencies rounded to whole numbers only.
/// The Huffman codes have two lengths, which suits such data nearly as well as a table of its own.
/// The package that could do this names no licence.
/// </summary>
internal sealed class JpegWriter
{
    private const int Side = 8, ShortBits = 4, LongBits = 10, ShortCodes = 12;
    private const byte EndOfBlock = 0x00, SixteenZeros = 0xF0;

    /// <summary>The places of a block by rising frequency, in diagonals that change their direction.</summary>
    private static readonly int[] s_order = [.. Enumerable.Range(0, Side * Side).OrderBy(Diagonal).ThenBy(at => Diagonal(at) % 2 == 0 ? at % Side : at / Side)];

    private static readonly float[] s_waves = [.. Enumerable.Range(0, Side * Side)
        .Select(at => MathF.Cos((2 * (at % Side) + 1) * (at / Side) * MathF.PI / 16) * (at < Side ? MathF.Sqrt(.125f) : .5f))];

    /// <summary>The sizes of a block's first value, and the marks of the others: zeros before it, and its size. The most frequent ones come first.</summary>
    private static readonly byte[] s_sizes = [.. Enumerable.Range(0, ShortCodes).Select(size => (byte)size)], s_marks = Marks();

    private readonly List<byte> m_file = [];
    private readonly float[] m_block = new float[Side * Side], m_half = new float[Side * Side];
    private uint m_bits;
    private int m_count;

    /// <param name="picture">Red, green and blue of each pixel</param>
    public static byte[] Write(ReadOnlySpan<byte> picture, int width, int height)
    {
        var writer = new JpegWriter();
        writer.WriteHead(width, height);
        Span<int> before = [0, 0, 0];
        for (var top = 0; top < height; top += Side)
            for (var left = 0; left < width; left += Side)
                for (var part = 0; part < before.Length; part++)
                {
                    writer.Take(picture, width, height, left, top, part);
                    before[part] = writer.WriteBlock(before[part]);
                }
        writer.Put(0x7F, 7); // fills the last byte
        return [.. writer.m_file, 0xFF, 0xD9];
    }

    private static int Diagonal(int at) => at / Side + at % Side;

    private static byte[] Marks()
    {
        byte[] frequent = [EndOfBlock, 0x01, 0x02, 0x03, 0x04, 0x05, 0x06, 0x07, 0x08, 0x11, 0x12, 0x21];
        var all = Enumerable.Range(0, 16).SelectMany(zeros => Enumerable.Range(1, 10).Select(size => (byte)(zeros << 4 | size)));
        return [.. frequent, .. all.Append(SixteenZeros).Except(frequent)];
    }

    private void WriteHead(int width, int height)
    {
        m_file.AddRange([0xFF, 0xD8]);
        Segment(0xE0, [.. "JFIF\0"u8, 1, 1, 0, 0, 1, 0, 1, 0, 0]);
        Segment(0xDB, [0, .. Enumerable.Repeat((byte)1, Side * Side)]);
        Segment(0xC0, [8, (byte)(height >> 8), (byte)height, (byte)(width >> 8), (byte)width, 3, 1, 0x11, 0, 2, 0x11, 0, 3, 0x11, 0]);
        Codes(0x00, s_sizes);
        Codes(0x10, s_marks);
        Segment(0xDA, [3, 1, 0, 2, 0, 3, 0, 0, 63, 0]);
    }

    private void Codes(byte kind, byte[] signs)
    {
        var counts = new byte[16];
        (counts[ShortBits - 1], counts[LongBits - 1]) = (ShortCodes, (byte)(signs.Length - ShortCodes));
        Segment(0xC4, [kind, .. counts, .. signs]);
    }

    private void Segment(byte kind, ReadOnlySpan<byte> content)
    {
        Span<byte> size = stackalloc byte[2];
        BinaryPrimitives.WriteUInt16BigEndian(size, (ushort)(content.Length + 2));
        m_file.AddRange([0xFF, kind, .. size, .. content]);
    }

    /// <summary>Reads the brightness, the blue or the red part of a block. The picture's last row and column go on beyond its edge.</summary>
    private void Take(ReadOnlySpan<byte> picture, int width, int height, int left, int top, int part)
    {
        for (var at = 0; at < m_block.Length; at++)
        {
            var pixel = picture[(3 * (Math.Min(top + at / Side, height - 1) * width + Math.Min(left + at % Side, width - 1)))..];
            m_block[at] = part switch
            {
                0 => .299f * pixel[0] + .587f * pixel[1] + .114f * pixel[2] - 128,
                1 => -.168736f * pixel[0] - .331264f * pixel[1] + .5f * pixel[2],
                _ => .5f * pixel[0] - .418688f * pixel[1] - .081312f * pixel[2],
            };
        }
        Transform(m_block, m_half);
        Transform(m_half, m_block);
    }

    /// <summary>Turns the rows into frequencies and writes them as columns, so that the second call does the columns.</summary>
    private static void Transform(float[] from, float[] to)
    {
        for (var row = 0; row < Side; row++)
            for (var wave = 0; wave < Side; wave++)
            {
                var sum = 0f;
                for (var x = 0; x < Side; x++)
                    sum += from[row * Side + x] * s_waves[wave * Side + x];
                to[wave * Side + row] = sum;
            }
    }

    /// <summary>Writes the block. Its first value is written as the difference to that of the block before, and returned.</summary>
    private int WriteBlock(int before)
    {
        var first = (int)MathF.Round(m_block[0]);
        Put(s_sizes, 0, first - before);
        var zeros = 0;
        foreach (var at in s_order.AsSpan(1))
        {
            var value = (int)MathF.Round(m_block[at]);
            if (value == 0)
            {
                zeros++;
                continue;
            }
            for (; zeros > 15; zeros -= 16)
                Put(s_marks, SixteenZeros, 0);
            Put(s_marks, zeros << 4, value);
            zeros = 0;
        }
        if (zeros > 0)
            Put(s_marks, EndOfBlock, 0);
        return first;
    }

    /// <summary>Writes the code of a sign with the value's size, and then the value, of which negative ones are one less.</summary>
    private void Put(byte[] signs, int sign, int value)
    {
        var size = 32 - BitOperations.LeadingZeroCount((uint)Math.Abs(value));
        var at = Array.IndexOf(signs, (byte)(sign | size));
        if (at < ShortCodes)
            Put(at, ShortBits);
        else
            Put((ShortCodes << LongBits - ShortBits) + at - ShortCodes, LongBits);
        Put(value < 0 ? value - 1 : value, size);
    }

    private void Put(int value, int bits)
    {
        m_bits = m_bits << bits | (uint)value & (1u << bits) - 1;
        for (m_count += bits; m_count >= 8; m_count -= 8)
        {
            var full = (byte)(m_bits >> m_count - 8);
            m_file.Add(full);
            if (full == 0xFF)
                m_file.Add(0); // else it would begin a segment
        }
    }
}
