namespace OVMod.Engine.Rendering;

/// <summary>A list that is filled anew for each picture and keeps its memory.</summary>
public sealed class Batch<T>(int room = 16)
{
    private T[] m_items = new T[room];

    public int Count { get; private set; }
    public ref T this[int index] => ref m_items[index];
    public Span<T> Span => m_items.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Adds an item. It still has the values of an earlier picture, so the caller must write every field.</summary>
    public ref T Add()
    {
        if (Count == m_items.Length)
            Array.Resize(ref m_items, Count * 2);
        return ref m_items[Count++];
    }

    public void Add(in T item) => Add() = item;

    /// <summary>Adds several items; returns the index of the first.</summary>
    public int Reserve(int count)
    {
        var first = Count;
        if (first + count > m_items.Length)
            Array.Resize(ref m_items, Math.Max(m_items.Length * 2, first + count));
        Count += count;
        return first;
    }
}
