using OVMod.Data;

namespace OVMod.Instance;

/// <summary>How many places some articles take in the inventory and in the hangar. The game and its server reckon with the same rule.</summary>
public readonly record struct Places(long Items, long Units)
{
    /// <summary>Each unit, and each item that does not stack, needs a place. A stack needs one only when it is new.</summary>
    public static Places For(IEnumerable<(string Article, uint Amount)> things, Predicate<string> hasStack)
    {
        long items = 0, units = 0;
        var stacks = new HashSet<string>();
        foreach (var (id, amount) in things)
        {
            if (ArticleTable.Instance.Find(id) is { IsCharacter: true })
                units += amount;
            else if (ItemTable.Instance.Find(id) is not { } item || amount == 0)
                continue;
            else if (!item.IsStackable)
                items += amount;
            else if (!hasStack(id) && stacks.Add(id))
                items++;
        }
        return new Places(items, units);
    }

    /// <summary>True when there is room. What needs no place always fits, also into an inventory that is too full.</summary>
    public bool FitItems(long owned, uint room) => Items == 0 || owned + Items <= room;

    public bool FitUnits(long owned, uint room) => Units == 0 || owned + Units <= room;
}
