namespace OVMod.Server.Api.Player;

[Stored("Bag")]
public sealed class Bag
{
    public List<ITEM_INFO> Items = [];

    /// <summary>The index of an item. Refuses the request when the player does not have it.</summary>
    public int At(string idx)
    {
        var at = Items.FindIndex(i => i.Idx == idx);
        Refusal.Unless(at >= 0, DEF.DB_NODATA);
        return at;
    }

    /// <summary>Takes so many of an item away and returns what was taken. Refuses the request when there are too few.</summary>
    public USEITEM_INFO Take(string idx, uint amount)
    {
        var at = At(idx);
        var item = Items[at];
        Refusal.Unless(amount > 0);
        Refusal.Unless(item.Amount >= amount, DEF.NOTENOUGH_ITEMS);
        item.Amount -= amount;
        if (item.Amount == 0)
            Items.RemoveAt(at);
        else
            Items[at] = item;
        return new USEITEM_INFO { Idx = idx, ItemRefId = item.ItemRefId, Amount = item.Amount };
    }

    /// <summary>Takes items of one kind, from as many entries as needed. Refuses the request when there are too few.</summary>
    public List<USEITEM_INFO> TakeKind(string refId, uint amount)
    {
        var left = new List<USEITEM_INFO>();
        foreach (var item in Items.Where(i => i.ItemRefId == refId).ToList())
        {
            if (amount == 0)
                break;
            var part = Math.Min(amount, item.Amount);
            left.Add(Take(item.Idx, part));
            amount -= part;
        }

        Refusal.Unless(amount == 0, DEF.NOTENOUGH_ITEMS);
        return left;
    }
}
