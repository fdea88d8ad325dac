using System.Text;

namespace OVMod.Tests.Support;

/// <summary>Creates the bytes of a message by hand. So an error in the game's own codec is found, even if reader and writer both have it.</summary>
public sealed class HandBytes
{
    private readonly MemoryStream m_bytes = new();

    public HandBytes Raw(params byte[] bytes)
    {
        m_bytes.Write(bytes);
        return this;
    }

    public HandBytes U8(int value) => Raw((byte)value);
    public HandBytes U16(int value) => Raw((byte)value, (byte)(value >> 8));
    public HandBytes U32(long value) => U16((int)(value & 0xFFFF)).U16((int)(value >> 16 & 0xFFFF));
    public HandBytes U64(ulong value) => U32((long)(value & 0xFFFFFFFF)).U32((long)(value >> 32));
    public HandBytes F32(params float[] values) => Raw([.. values.SelectMany(BitConverter.GetBytes)]);

    public HandBytes Text(string text, int size)
    {
        var field = new byte[size];
        Encoding.UTF8.GetBytes(text).CopyTo(field, 0);
        return Raw(field);
    }

    public HandBytes Wide(string text)
    {
        foreach (var unit in text)
            U16(unit);
        return this;
    }

    public byte[] Done => m_bytes.ToArray();
}
