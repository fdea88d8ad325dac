using System.Collections;

namespace OVMod.Collections.Generic;

/// <summary>A stack of components that also allows removal from its middle. Enumerates from the top down.</summary>
public sealed class AdjustableStack<T> : IEnumerable<T> where T : Component
{
    private readonly List<T?> m_items = [];

    public int Count => m_items.Count;

    public void Push(T? item) => m_items.Add(item);

    public T? Pop()
    {
        var top = Peek();
        if (m_items.Count > 0)
            m_items.RemoveAt(m_items.Count - 1);
        return top;
    }

    public T? Peek() => m_items.Count > 0 ? m_items[^1] : null;

    /// <summary>Removes an item by reference, not by equality.</summary>
    public bool Remove(T item)
    {
        for (var i = 0; i < m_items.Count; i++)
        {
            if (!ReferenceEquals(m_items[i], item))
                continue;
            m_items.RemoveAt(i);
            return true;
        }
        return false;
    }

    /// <summary>Finds the lowest item whose object has this name, and removes it unless it has been destroyed.</summary>
    public T? Remove(string name)
    {
        var found = m_items.Find(item => item?.Node.Name == name);
        if (found.Alive())
            Remove(found);
        return found;
    }

    public void Clear() => m_items.Clear();

    public IEnumerator<T> GetEnumerator()
    {
        for (var i = m_items.Count - 1; i >= 0; i--)
            if (i < m_items.Count && m_items[i] is { } item)
                yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
