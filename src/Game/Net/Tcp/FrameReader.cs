using Encryption;

namespace OVMod.Network;

/// <summary>Cuts the stream of one connection back into its messages and checks them.</summary>
public sealed class FrameReader
{
    public const int HeaderSize = 12;

    /// <summary>The largest real message, a chat line of 65,535 units, takes about half of this.</summary>
    public const int LargestFrame = 256 * 1024;

    private uint m_RecvSeq;

    /// <summary>Received bytes go behind its position.</summary>
    public CBuffer Buffer { get; } = new(2 * CTcp.SOCKET_BUFF_SIZE);

    /// <summary>Hands on every whole message; false when one is wrong or the receiver has had enough.</summary>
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
            if (CCRC.CRC16(Buffer.Buff, size) != header.Crc || ++m_RecvSeq != header.Seq)
                return false;
            if (!receive(Buffer.Buff, size))
                return false;
            Buffer.Drop(size);
        }

        return true;
    }

    /// <summary>Puts a message behind a buffer's position, with its header in front.</summary>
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
