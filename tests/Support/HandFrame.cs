using System.Text;

namespace OVMod.Tests.Support;

/// <summary>A frame of the TCP link, created without the game's own encoder.</summary>
public static class HandFrame
{
    public static byte[] Of(int number, string payload) => Of(number, Encoding.ASCII.GetBytes(payload));

    public static byte[] Of(int number, byte[] payload)
    {
        var size = payload.Length + 12;
        return [.. new HandBytes().U8(0xEE).U16(size).U8(size >> 16).U16(Checksum(payload)).U16(0).U32(number).Done, .. payload];
    }

    /// <summary>The checksum, computed bit by bit and without a table.</summary>
    private static int Checksum(byte[] bytes)
    {
        var crc = 0xFFFF;
        foreach (var b in bytes)
        {
            var entry = ((crc ^ b) & 0xFF) << 8;
            for (var bit = 0; bit < 8; bit++)
                entry = (entry << 1 ^ (entry >> 15 & 1) * 0x1021) & 0xFFFF;
            crc = crc >> 8 ^ entry;
        }

        return crc;
    }
}
