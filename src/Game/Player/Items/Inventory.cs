namespace OVMod.Instance;

/// <summary>
/// A player's things of one kind, by id. They are listed in the order of their arrival, except that a new one takes the
/// place of the one removed last.
/// </summary>
public abstract class Inventory<T> where T : Asset
{
    protected Player? m_owner;
    protected readonly SlotMap<T> m_table = new();

    /// <summary>Whether the inventory has changed since the last <see cref="UpdateConfirm"/>.</summary>
    public bool IsUpdated { get; protected set; }

    public int Count => m_table.Count;

    public virtual void Initialize(Player player)
    {
        m_owner = player;
        foreach (var element in m_table)
            element.Reset();
        m_table.Clear();
    }

    public virtual bool Add(T? element)
    {
        if (string.IsNullOrEmpty(element?.Id) || !m_table.TryAdd(element.Id, element))
            return false;
        return IsUpdated = true;
    }

    public virtual bool Remove(string? id)
    {
        if (string.IsNullOrEmpty(id) || !m_table.Remove(id))
            return false;
        return IsUpdated = true;
    }

    public virtual void Remove(string[] ids)
    {
        foreach (var id in ids)
            IsUpdated |= m_table.Remove(id);
    }

    public virtual void UpdateConfirm() => IsUpdated = false;

    public T? Find(string? id) => string.IsNullOrEmpty(id) ? null : m_table.Find(id);

    public T? FindWithRef(string refId)
    {
        foreach (var element in m_table)
            if (element is Refered refered && refered.RefId == refId)
                return element;
        return null;
    }

    public uint CountWithRef(string refId)
    {
        var count = 0u;
        foreach (var element in m_table)
            if (element is Refered refered && refered.RefId == refId)
                count += element.Count;
        return count;
    }

    public List<T> GetList() => [.. m_table];

    public T? GetFirstElement()
    {
        foreach (var element in m_table)
            return element;
        return null;
    }

    public bool HasNewInstance()
    {
        foreach (var element in m_table)
            if (element.IsNew)
                return true;
        return false;
    }

    /// <summary>A number that tells one set of new things from another.</summary>
    public int SumOfNew()
    {
        var sum = 0;
        foreach (var element in m_table)
            if (element.IsNew)
                sum += element.Id.GetHashCode(StringComparison.Ordinal);
        return sum;
    }

    /// <summary>Marks a thing as seen, or all things without an id. Returns whether the thing was new; always true for all.</summary>
    public bool ClearNewInstanceFlags(string? id)
    {
        if (string.IsNullOrEmpty(id))
        {
            foreach (var each in m_table)
                each.IsNew = false;
            return true;
        }
        if (Find(id) is not { } element)
            return false;
        var wasNew = element.IsNew;
        element.IsNew = false;
        return wasNew;
    }

    public IEnumerator<KeyValuePair<string, T>> GetEnumerator() => m_table.Select(static element => KeyValuePair.Create(element.Id, element)).GetEnumerator();
}
