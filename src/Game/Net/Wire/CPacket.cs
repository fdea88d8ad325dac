namespace OVMod.Network;

/// <summary>Converts one record to bytes and back.</summary>
public static class CPacket
{
    /// <summary>First byte of every frame of the real-time link.</summary>
    public const byte TCP_PACKET_HEADER_VER = 0xEE;

    public static byte[] PacketToBytes<T>(T Obj)
        where T : struct
    {
        var buff = new byte[RecordLayout<T>.Size];
        RecordLayout<T>.Write(ref Obj, buff, 0);
        return buff;
    }

    public static T BytesToStruct<T>(byte[] Buff)
        where T : struct => RecordLayout<T>.Read(Buff, 0);
}
