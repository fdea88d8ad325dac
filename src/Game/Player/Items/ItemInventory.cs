/*
 * Adds to the general inventory what stacks need: filtered lists, marks of new things by kind, and
 * counts that can shrink. A stack that a call here brings down to zero leaves the table. Consume
 * and Update take it out of m_table directly and leave IsUpdated as it is, while Remove goes
 * through the base class, which sets it.
 */
namespace OVMod.Instance;

public sealed class ItemInventory : Inventory<Item>
{
    public delegate bool delegateFilterCallback(Item item);

    /// <summary>The items that can be listed, without unknown kinds and empty stacks.</summary>
    public List<Item> GetList(bool withoutEquipped, delegateFilterCallback? callback)
    {
        var list = new List<Item>();
        foreach (var item in m_table)
        {
            if (withoutEquipped && item.IsEquipped)
                continue;
            // Tested before the callback, which can therefore count on a Reference.
            if (item.Reference is not { } reference)
            {
                Logger.Error("Invalid item reference - id: " + item.RefId);
                continue;
            }
            // Add does not look at the count, so an empty stack can be in the table. Kinds that
            // don't stack are listed whatever their count.
            if (reference.IsStackable && item.Count == 0)
                continue;
            if (callback is null || callback(item))
                list.Add(item);
        }
        return list;
    }

    public void Remove(List<CPack> itemList)
    {
        // From a stack of 5, a pack of 2 leaves 3, and a pack of 5 or more removes the item.
        // Unknown ids are passed over.
        foreach (var pack in itemList)
            if (Find(pack.id) is { } item && !item.Decrease(pack.count))
                Remove(pack.id);
    }

    public bool HasNewItemInstance(string? category, string? type, string? parts)
    {
        foreach (var item in m_table)
            if (IsNewOf(item, category, type, parts))
                return true;
        return false;
    }

    public bool ClearNewInstanceFlags(string? category, string? type, string? parts)
    {
        var cleared = false;
        foreach (var item in m_table)
        {
            if (!IsNewOf(item, category, type, parts))
                continue;
            item.IsNew = false;
            cleared = true;
        }
        return cleared;
    }

    /// <summary>
    /// The result tells whether the item was found, not whether the stack was large enough: taking
    /// 5 from a stack of 3 removes it and returns true.
    /// </summary>
    public bool Consume(string id, uint count)
    {
        if (Find(id) is not { } item)
            return false;
        if (!item.Decrease(count))
            m_table.Remove(id);
        return true;
    }

    public bool Consume(in USEITEM_INFO info) => Consume(info.Idx, info.Amount);

    public void Consume(List<CPack> packList)
    {
        foreach (var pack in packList)
            Consume(pack.id, pack.count);
    }

    /// <summary>Sets the count that the server has sent; 0 removes the item.</summary>
    public bool Update(string id, uint count)
    {
        // An unknown id is not added.
        if (Find(id) is not { } item)
            return false;
        item.Count = count;
        if (count == 0)
            m_table.Remove(id);
        return true;
    }

    public bool Update(in USEITEM_INFO info) => Update(info.Idx, info.Amount);

    private static bool IsNewOf(Item item, string? category, string? type, string? parts)
    {
        if (!item.IsNew)
            return false;
        var reference = item.Reference;
        // A null or empty filter lets everything pass. An item without a Reference fails any
        // filter that is given.
        return (string.IsNullOrEmpty(category) || reference?.Category == category)
            && (string.IsNullOrEmpty(type) || reference?.Type == type)
            && (string.IsNullOrEmpty(parts) || reference?.Parts == parts);
    }
}
