namespace OVMod.Network;

/// <summary>Growing storage with a write position. The bytes after the position are left over from earlier use.</summary>
public sealed class CBuffer
{
    private const int _MEM_BYTE_ALIGN = 4;

    private byte[] m_bytes = [];
    private int m_offset;

    public CBuffer(int BuffSize) => Reserve(BuffSize);

    public byte[] Buff
    {
        get => m_bytes;
        set => m_bytes = value;
    }

    public int BuffSize => m_bytes.Length;

    public int Free => BuffSize - m_offset;

    public int Offset
    {
        get => m_offset;
        set => m_offset = value;
    }

    public void Reserve(int BuffSize)
    {
        if (BuffSize <= m_bytes.Length)
            return;
        Array.Resize(ref m_bytes, (BuffSize + _MEM_BYTE_ALIGN - 1) / _MEM_BYTE_ALIGN * _MEM_BYTE_ALIGN);
    }

    /// <summary>Makes room for so many bytes more; growing at least doubles the storage.</summary>
    public void Expand(int BuffSize)
    {
        if (Free < BuffSize)
            Reserve(BuffSize + (2 * this.BuffSize));
    }

    public void Clear() => m_offset = 0;

    /// <summary>Appends bytes behind the position.</summary>
    public void Add(ReadOnlySpan<byte> bytes)
    {
        Expand(bytes.Length);
        bytes.CopyTo(m_bytes.AsSpan(m_offset));
        m_offset += bytes.Length;
    }

    /// <summary>Drops bytes from the front and moves up the rest.</summary>
    public void Drop(int count)
    {
        m_offset -= count;
        Buffer.BlockCopy(m_bytes, count, m_bytes, 0, m_offset);
    }
}
