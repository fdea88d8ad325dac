namespace Encryption;

/// <summary>
/// The checksum of frames. It equals no common CRC-16: the table is made for shifting left, but the update shifts right.
/// Leave it so, since both ends of the link must agree.
/// </summary>
public static class CCRC
{
    private static readonly ushort[] s_table = Table();

    public static ushort CRC16(byte[] Data, int Size) => CRC16(Data, 0, Size);

    public static ushort CRC16(byte[] Data, int Idx, int Size)
    {
        ushort crc = 0xFFFF;
        foreach (var b in Data.AsSpan(Idx, Size))
            crc = (ushort)(crc >> 8 ^ s_table[(crc ^ b) & 0xFF]);
        return crc;
    }

    private static ushort[] Table()
    {
        var table = new ushort[256];
        for (var i = 0; i < table.Length; i++)
        {
            var rest = i << 8;
            for (var bit = 0; bit < 8; bit++)
                rest = (rest & 0x8000) != 0 ? rest << 1 ^ 0x1021 : rest << 1;
            table[i] = (ushort)rest;
        }

        return table;
    }
}
