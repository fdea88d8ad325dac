namespace OVMod.Network;

/// <summary>Growing storage with a write position. The bytes after the position are left over from earlier use.</summary>
public sealed class CBuffer
{
    private const int _MEM_BYTE_ALIGN = 4;

    private byte[] m_Buff = [];
    private int m_Offset;

    public CBuffer(int BuffSize) => Reserve(BuffSize);

    public byte[] Buff
    {
        get => m_Buff;
        set => m_Buff = value;
    }

    public int BuffSize => m_Buff.Length;

    public int Free => BuffSize - m_Offset;

    public int Offset
    {
        get => m_Offset;
        set => m_Offset = value;
    }

    public void Reserve(int BuffSize)
    {
        if (BuffSize <= m_Buff.Length)
            return;
        Array.Resize(ref m_Buff, (BuffSize + _MEM_BYTE_ALIGN - 1) / _MEM_BYTE_ALIGN * _MEM_BYTE_ALIGN);
    }

    /// <summary>Makes room for so many bytes more; growing at least doubles the storage.</summary>
    public void Expand(int BuffSize)
    {
        if (Free < BuffSize)
            Reserve(BuffSize + (2 * this.BuffSize));
    }

    public void Clear() => m_Offset = 0;

    /// <summary>Appends bytes behind the position.</summary>
    public void Add(ReadOnlySpan<byte> bytes)
    {
        Expand(bytes.Length);
        bytes.CopyTo(m_Buff.AsSpan(m_Offset));
        m_Offset += bytes.Length;
    }

    /// <summary>Drops bytes from the front and moves up the rest.</summary>
    public void Drop(int count)
    {
        m_Offset -= count;
        Buffer.BlockCopy(m_Buff, count, m_Buff, 0, m_Offset);
    }
}
