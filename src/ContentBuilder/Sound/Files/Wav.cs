/*
 * Puts a 44-byte RIFF header before 16-bit samples and interleaves the channels; the first channel
 * sets the length, so no other may be shorter.
 */
namespace OVMod.ContentBuilder.Sound;

internal static class Wav
{
    public static byte[] Encode(short[][] channels, int rate)
    {
        int count = channels.Length, length = channels[0].Length, size = length * count * 2;
        var stream = new MemoryStream(size + 44);
        using var file = new BinaryWriter(stream);
        file.Write("RIFF"u8);
        // Counts the bytes after this field: 4 for WAVE, 24 for the format, 8 for the data header,
        // then the samples.
        file.Write(36 + size);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)count);
        file.Write(rate);
        file.Write(rate * count * 2);
        file.Write((short)(count * 2));
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(size);
        for (var i = 0; i < length; i++)
            foreach (var channel in channels)
                file.Write(channel[i]);
        return stream.ToArray();
    }
}
