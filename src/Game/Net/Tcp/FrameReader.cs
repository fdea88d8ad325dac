using Encryption;

namespace OVMod.Network;

/// <summary>Splits the byte stream of a connection into messages and checks them.</summary>
public sealed class FrameReader
{
    public const int HeaderSize = 12;

    /// <summary>The largest real message, a chat line of 65,535 units, takes about half of this.</summary>
    public const int LargestFrame = 256 * 1024;

    private uint m_recvSeq;

    /// <summary>Append received bytes here, then call <see cref="Take"/>.</summary>
    public CBuffer Buffer { get; } = new(2 * CTcp.SOCKET_BUFF_SIZE);

    /// <summary>Passes on each complete message. Returns false when a message is damaged or the receiver returns false.</summary>
    public bool Take(Func<byte[], int, bool> receive)
    {
        while (Buffer.Offset >= HeaderSize)
        {
            var header = CPacket.BytesToStruct<TCP_HEADER>(Buffer.Buff);
            if (header.Ver != CPacket.TCP_PACKET_HEADER_VER || header.Size is <= HeaderSize or > LargestFrame)
                return false;
            if (Buffer.Offset < header.Size)
                return true;

            var size = (int)header.Size - HeaderSize;
            Buffer.Drop(HeaderSize);
            if (CCRC.CRC16(Buffer.Buff, size) != header.Crc || ++m_recvSeq != header.Seq)
                return false;
            if (!receive(Buffer.Buff, size))
                return false;
            Buffer.Drop(size);
        }

        return true;
    }

    /// <summary>Appends a message with its header to a buffer.</summary>
    public static void Append(CBuffer buffer, byte[] data, int size, uint seq)
    {
        var header = new TCP_HEADER
        {
            Ver = CPacket.TCP_PACKET_HEADER_VER,
            Size = (uint)(size + HeaderSize),
            Crc = CCRC.CRC16(data, size),
            Seq = seq,
        };
        buffer.Expand(size + HeaderSize);
        RecordLayout<TCP_HEADER>.Write(ref header, buffer.Buff, buffer.Offset);
        buffer.Offset += HeaderSize;
        buffer.Add(data.AsSpan(0, size));
    }
}
