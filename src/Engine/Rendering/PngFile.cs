using System.Buffers.Binary;
using System.IO.Compression;
using StbImageSharp;

namespace OVMod.Engine;

/// <summary>Writes pictures as PNG files. The package that could do this names no licence.</summary>
public static class PngFile
{
    private const int MostPixels = 1 << 25;

    /// <summary>8 bits a channel, colour with alpha, the usual compression and filters, not interlaced.</summary>
    private static readonly byte[] s_format = [8, 6, 0, 0, 0];

    /// <summary>The checksum of each single byte.</summary>
    private static readonly uint[] s_sums = [.. Enumerable.Range(0, 256).Select(static value =>
    {
        var sum = (uint)value;
        for (var bit = 0; bit < 8; bit++)
            sum = (sum & 1) == 0 ? sum >> 1 : 0xEDB88320 ^ sum >> 1;
        return sum;
    })];

    /// <summary>The picture of a PNG or JPEG file as a PNG; null when it is damaged or very large.</summary>
    public static byte[]? From(byte[] file)
    {
        if (file is [0x89, (byte)'P', (byte)'N', (byte)'G', ..])
            return file;
        try
        {
            if (Texture.FromFile("", file) is not { } size || (long)size.Width * size.Height > MostPixels)
                return null;
            var picture = ImageResult.FromMemory(file, ColorComponents.RedGreenBlueAlpha);
            return Write(picture.Data, picture.Width, picture.Height);
        }
        catch (Exception e) when (e is InvalidOperationException or IndexOutOfRangeException or ArgumentException)
        {
            return null;
        }
    }

    private static byte[] Write(byte[] pixels, int width, int height)
    {
        var head = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(head, width);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), height);
        s_format.CopyTo(head, 8);

        using var packed = new MemoryStream();
        using (var packer = new ZLibStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            for (var row = 0; row < height; row++)
            {
                packer.WriteByte(0); // the row is not filtered
                packer.Write(pixels, row * width * 4, width * 4);
            }

        using var file = new MemoryStream();
        file.Write([0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n']);
        Add("IHDR"u8, head);
        Add("IDAT"u8, packed.ToArray());
        Add("IEND"u8, []);
        return file.ToArray();

        void Add(ReadOnlySpan<byte> kind, byte[] data)
        {
            Span<byte> number = stackalloc byte[4];
            BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
            file.Write(number);
            file.Write(kind);
            file.Write(data);
            BinaryPrimitives.WriteUInt32BigEndian(number, ~Sum(Sum(uint.MaxValue, kind), data));
            file.Write(number);
        }
    }

    private static uint Sum(uint sum, ReadOnlySpan<byte> data)
    {
        foreach (var value in data)
            sum = s_sums[(byte)(sum ^ value)] ^ sum >> 8;
        return sum;
    }
}
