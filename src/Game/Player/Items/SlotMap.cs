/*
 * Keeps the values in a list of slots, with a dictionary from key to slot number and a stack of
 * freed slots. Removing a value empties its slot without moving the others, so the recorded
 * numbers stay valid, and loops skip the gaps. The three collections have to change together.
 */
using System.Collections;

namespace OVMod.Instance;

/// <summary>Values by a text key, in the order in which they were added. A new value takes the place of the one removed last.</summary>
public sealed class SlotMap<T> : IEnumerable<T>
    where T : class
{
    private readonly List<T?> m_slots = [];
    private readonly Dictionary<string, int> m_places = [];
    private readonly Stack<int> m_free = [];

    public int Count => m_places.Count;

    public T? Find(string key) => m_places.TryGetValue(key, out var place) ? m_slots[place] : null;

    public bool TryAdd(string key, T value)
    {
        if (m_places.ContainsKey(key))
            return false;
        // After adding a, b and c, removing a and then b frees slots 0 and 1. The next value goes
        // into 1, the one after it into 0, and a third into the new slot 3.
        if (!m_free.TryPop(out var place))
        {
            place = m_slots.Count;
            m_slots.Add(null);
        }
        m_slots[place] = value;
        m_places.Add(key, place);
        return true;
    }

    public bool Remove(string key)
    {
        if (!m_places.Remove(key, out var place))
            return false;
        m_slots[place] = null;
        m_free.Push(place);
        return true;
    }

    public void Clear()
    {
        m_slots.Clear();
        m_places.Clear();
        m_free.Clear();
    }

    public Enumerator GetEnumerator() => new(m_slots);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>A struct, so that a loop over the values allocates nothing.</summary>
    public struct Enumerator(List<T?> slots) : IEnumerator<T>
    {
        private int m_place = -1;

        public readonly T Current => slots[m_place]!;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            // Values may be removed during a loop, as their slots are just skipped. One added
            // meanwhile is met only if its slot lies ahead.
            while (++m_place < slots.Count)
                if (slots[m_place] is not null)
                    return true;
            return false;
        }

        public void Reset() => m_place = -1;

        public readonly void Dispose() { }
    }
}
