namespace OVMod.Engine.Rendering;

/// <summary>A list that is filled anew for each picture and keeps its room.</summary>
public sealed class Batch<T>(int room = 16)
{
    private T[] _items = new T[room];

    public int Count { get; private set; }
    public ref T this[int index] => ref _items[index];
    public Span<T> Span => _items.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>One more item, as the last picture left it: the caller writes every field.</summary>
    public ref T Add()
    {
        if (Count == _items.Length)
            Array.Resize(ref _items, Count * 2);
        return ref _items[Count++];
    }

    public void Add(in T item) => Add() = item;

    /// <summary>Room for several items in a row; gives the number of the first.</summary>
    public int Reserve(int count)
    {
        int first = Count;
        if (first + count > _items.Length)
            Array.Resize(ref _items, Math.Max(_items.Length * 2, first + count));
        Count += count;
        return first;
    }
}
