using System.Text;

namespace OVMod.Network;

/// <summary>
/// Reads records from one received message. What the message is too short for reads as zeros, and
/// <see cref="IsShort"/> remembers it: a decoder that sees it set applies nothing and reports a failure.
/// </summary>
public sealed class CPacketReader
{
    private readonly byte[] m_bytes;
    private readonly int m_size;
    private int m_offset;

    public CPacketReader(byte[]? Buff)
        : this(Buff, Buff?.Length ?? 0)
    {
    }

    /// <summary>Reads only the first <paramref name="Size"/> bytes: pooled storage is longer than its message.</summary>
    public CPacketReader(byte[]? Buff, int Size)
    {
        m_bytes = Buff ?? [];
        m_size = Math.Clamp(Size, 0, m_bytes.Length);
    }

    public bool IsShort { get; private set; }

    public int Left => m_size - m_offset;

    public T Read<T>()
        where T : struct
    {
        var size = RecordLayout<T>.Size;
        if (size > Left)
        {
            IsShort = true;
            return Empty<T>.Record;
        }

        var record = RecordLayout<T>.Read(m_bytes, m_offset);
        m_offset += size;
        return record;
    }

    public List<T> ReadList<T>(int Size)
        where T : struct
    {
        var list = new List<T>(Math.Max(Size, 1));
        for (var i = 0; i < Size; i++)
            list.Add(Read<T>());
        return list;
    }

    public T[]? ReadArray<T>(int Size)
        where T : struct
    {
        if (Size <= 0)
            return null;
        var array = new T[Size];
        for (var i = 0; i < Size; i++)
            array[i] = Read<T>();
        return array;
    }

    public string ReadUnicode(int len)
    {
        var size = Math.Min(2 * Math.Max(len, 0), Left & ~1);
        if (size < 2 * len)
            IsShort = true;
        var text = Encoding.Unicode.GetString(m_bytes, m_offset, size);
        m_offset += size;
        return text;
    }

    /// <summary>The raw bytes that follow a record, as many as that record says.</summary>
    public byte[] ReadBytes(int len)
    {
        var size = Math.Clamp(len, 0, Left);
        if (size < len)
            IsShort = true;
        m_offset += size;
        return m_bytes[(m_offset - size)..m_offset];
    }

    public SUnitInfo Read_UNIT_INFO()
    {
        var unit = Read<UNIT_INFO>();
        return new SUnitInfo { UnitInfo = unit, EquipInfo = ReadList<EQUIP_INFO>(unit.EquipInfoNum) };
    }

    public List<SUnitInfo> Read_UNIT_INFO(int Size)
    {
        var list = new List<SUnitInfo>(Math.Max(Size, 1));
        for (var i = 0; i < Size; i++)
            list.Add(Read_UNIT_INFO());
        return list;
    }

    public SUnitInfo Read_UNIT_ITEM_INFO(out List<ITEM_INFO> ItemInfo)
    {
        var unit = Read_UNIT_INFO();
        ItemInfo = ReadList<ITEM_INFO>(unit.UnitInfo.EquipInfoNum);
        return unit;
    }

    /// <summary>The record of zeros and empty texts, made once per type.</summary>
    private static class Empty<T>
        where T : struct
    {
        public static readonly T Record = RecordLayout<T>.Read(new byte[RecordLayout<T>.Size], 0);
    }
}
