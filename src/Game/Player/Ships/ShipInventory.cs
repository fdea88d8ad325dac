namespace OVMod.Instance;

/// <summary>A player's battleships, by model. There is at most one of each, and none can be removed.</summary>
public sealed class ShipInventory : Inventory<Ship>
{
    public override bool Add(Ship? element)
    {
        if (!base.Add(element))
            return false;
        element!.UpdateReference();
        return true;
    }

    public override bool Remove(string? id) => true;

    public override void Remove(string[] ids) { }

    public Ship? FindWithGroup(uint grade)
    {
        foreach (var ship in m_table)
            if (ship.Reference.GradeIndex == grade)
                return ship;
        return null;
    }
}
