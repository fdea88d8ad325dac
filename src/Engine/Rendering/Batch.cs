namespace OVMod.Engine.Rendering;

/// <summary>A list that is filled anew for each picture and keeps its room.</summary>
public sealed class Batch<T>(int room = 16)
{
    private T[] m_items = new T[room];

    public int Count { get; private set; }
    public ref T this[int index] => ref m_items[index];
    public Span<T> Span => m_items.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>One more item, as the last picture left it: the caller writes every field.</summary>
    public ref T Add()
    {
        if (Count == m_items.Length)
            Array.Resize(ref m_items, Count * 2);
        return ref m_items[Count++];
    }

    public void Add(in T item) => Add() = item;

    /// <summary>Room for several items in a row; gives the number of the first.</summary>
    public int Reserve(int count)
    {
        var first = Count;
        if (first + count > m_items.Length)
            Array.Resize(ref m_items, Math.Max(m_items.Length * 2, first + count));
        Count += count;
        return first;
    }
}
