namespace OVMod.Network;

/// <summary>The 12 bytes in front of every message: version byte and size of the frame, checksum, running number.</summary>
public struct TCP_HEADER
{
    public uint VerAndSize;
    public ushort Crc, Protocol;
    public uint Seq;

    public byte Ver
    {
        readonly get => (byte)VerAndSize;
        set => VerAndSize = (VerAndSize & 0xFFFFFF00) | value;
    }

    public uint Size
    {
        readonly get => VerAndSize >> 8;
        set => VerAndSize = value << 8 | Ver;
    }
}
