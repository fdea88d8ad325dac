/*
 * Keeps the player's units and adds to the general inventory what only units need. Add prepares an
 * accepted unit through UpdateReference, and removals tell the screens by message. The other
 * methods scan m_table on each call and keep no counts or indexes, so their results follow the
 * units' current state.
 */
namespace OVMod.Instance;

public sealed class CharacterInventory : Inventory<Character>
{
    public override bool Add(Character? element)
    {
        if (!base.Add(element))
            return false;
        // Runs only for a unit that the base class has accepted.
        element!.UpdateReference();
        return true;
    }

    public override bool Remove(string? id)
    {
        if (!base.Remove(id))
            return false;
        Bus.Send(Message.UPDATE_CHARACTER_LIST);
        return true;
    }

    public override void Remove(string[] ids)
    {
        // One message follows the whole batch, whereas the single Remove sends its message only
        // after a success.
        base.Remove(ids);
        Bus.Send(Message.UPDATE_CHARACTER_LIST);
    }

    public Character? GetFirstCharacter() => GetFirstElement();

    /// <summary>Sends one message for all units that are stronger now, because each message redraws every card.</summary>
    public void FollowDurability()
    {
        var isStronger = false;
        // The operator |= calls FollowDurability on each unit even after one has returned true; a
        // short-circuiting || would skip the rest.
        foreach (var unit in m_table)
            isStronger |= unit.FollowDurability();
        if (isStronger)
            Bus.Send(Message.UPDATE_CHARACTER_STATUS);
    }

    /// <summary>
    /// Returns 0 when there are no units.
    /// </summary>
    public uint GetMaxCharacterLevel()
    {
        var level = 0u;
        foreach (var unit in m_table)
            level = Math.Max(level, unit.Level);
        return level;
    }

    public bool IsAlreadyEquipped(Item item) => item.IsEquipped;

    /// <summary>How many units belong to no team.</summary>
    public int GetAvailableCount()
    {
        var count = 0;
        foreach (var unit in m_table)
            if (!unit.IsAssignedTeam)
                count++;
        return count;
    }

    public bool HasNewInstance(string vocation)
    {
        foreach (var unit in m_table)
            if (unit.IsNew && unit.Reference?.Vocation == vocation)
                return true;
        return false;
    }

    /// <summary>
    /// Returns the first match in table order; a unit without a table row cannot match.
    /// </summary>
    public Character? FindWithGroup(string group)
    {
        foreach (var unit in m_table)
            if (unit.Reference?.Group == group)
                return unit;
        return null;
    }

    /// <summary>
    /// Idle units have destination 0, so without this test an id of 0 would list them all.
    /// </summary>
    public List<Character> GetExploreList(uint battlePointId) =>
        battlePointId == 0 ? [] : [.. m_table.Where(unit => unit.ExpDestination == battlePointId)];

    /// <summary>The units aboard a battleship in the order of their seats.</summary>
    public List<Character> GetShipUnitList(string shipRef) =>
        [.. m_table.Where(unit => unit.isShip && unit.ShipRef == shipRef).OrderBy(unit => unit.ShipPos)];

    /// <summary>
    /// Takes the units off this ship and puts their seats back to 0.
    /// </summary>
    public void InitShipUnit(string shipRef)
    {
        foreach (var unit in m_table)
        {
            if (unit.ShipRef != shipRef)
                continue;
            unit.ShipRef = null;
            unit.ShipPos = 0;
        }
    }

    public void SetShipUnit(string unitId, string shipRef, uint shipPos)
    {
        // An unknown id is ignored. A unit from another ship simply moves, since both values are
        // overwritten.
        if (Find(unitId) is not { } unit)
            return;
        unit.ShipRef = shipRef;
        unit.ShipPos = shipPos;
    }
}
