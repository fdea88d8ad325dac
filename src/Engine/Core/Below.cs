namespace OVMod.Engine;

/// <summary>
/// All components of a kind on an object and below, in tree order, for a foreach. They are collected when the loop starts,
/// in a list that is used again, so the loop may change the tree and allocates nothing.
/// </summary>
public readonly ref struct Below<T>(Node? node, bool inactiveToo) where T : class
{
    public Enumerator GetEnumerator() => new(node, inactiveToo);

    public T[] ToArray()
    {
        using var found = GetEnumerator();
        return found.ToArray();
    }

    public ref struct Enumerator
    {
        // One list for each loop that runs inside another.
        private static readonly Stack<List<T>> s_lists = new();

        private readonly List<T> m_found;
        private int m_index = -1;

        internal Enumerator(Node? node, bool inactiveToo)
        {
            m_found = s_lists.TryPop(out var list) ? list : [];
            node?.GetAllBelow(m_found, inactiveToo);
        }

        public readonly T Current => m_found[m_index];

        public bool MoveNext() => ++m_index < m_found.Count;

        public readonly void Dispose()
        {
            m_found.Clear();
            s_lists.Push(m_found);
        }

        internal readonly T[] ToArray() => [.. m_found];
    }
}
