using System.Text;

namespace OVMod.Network;

/// <summary>Puts one outgoing message together, record by record.</summary>
public sealed class CPacketWriter
{
    private byte[] m_bytes = [];
    private int m_offset;
    private bool m_written;

    /// <summary>Exactly the bytes written; null when nothing was written.</summary>
    public byte[]? Buff
    {
        get
        {
            if (!m_written)
                return null;
            if (m_bytes.Length != m_offset)
                Array.Resize(ref m_bytes, m_offset);
            return m_bytes;
        }
    }

    public int Size => m_offset;

    public int Write<T>(T Obj)
        where T : struct
    {
        var size = RecordLayout<T>.Size;
        var start = Grow(size);
        RecordLayout<T>.Write(ref Obj, m_bytes, start);
        return size;
    }

    /// <summary>Writes records one after another. Their count must be in the record before them.</summary>
    public int WriteList<T>(IEnumerable<T>? list)
        where T : struct => list?.Sum(Write) ?? 0;

    /// <summary>UTF-16 units without length or end.</summary>
    public int WriteString(string Obj)
    {
        var size = Obj.Length * 2;
        if (size == 0)
            return 0;
        var start = Grow(size);
        Encoding.Unicode.GetBytes(Obj, m_bytes.AsSpan(start));
        return size;
    }

    public int Combine(byte[] arr)
    {
        var start = Grow(arr.Length);
        arr.CopyTo(m_bytes, start);
        return arr.Length;
    }

    public int Write_UNIT_INFO(SUnitInfo Info) => Write(Info.UnitInfo) + WriteList(Info.EquipInfo);

    public int Write_UNIT_ITEM_INFO(SUnitInfo Unit, List<ITEM_INFO>? ItemInfo) => Write_UNIT_INFO(Unit) + WriteList(ItemInfo);

    private int Grow(int size)
    {
        var start = m_offset;
        m_offset += size;
        m_written = true;
        if (m_bytes.Length < m_offset)
            Array.Resize(ref m_bytes, Math.Max(m_offset, start == 0 ? 0 : m_bytes.Length * 2));
        return start;
    }
}
