using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>A row of a list of the player's ships.</summary>
public sealed class SiegeWarShipListElement : Component
{
    private SiegeWarShipInfo[] m_slot = [];

    /// <summary>The entries filled so far.</summary>
    public uint SetColumnCount { get; private set; }

    public int ColumnCount => m_slot.Length;

    public bool IsFullColumn => SetColumnCount >= ColumnCount;

    /// <summary>Hides the row, which is filled again from its first entry.</summary>
    public void Clear()
    {
        SetColumnCount = 0;
        Node.SetActive(false);
    }

    /// <summary>Fills the next entry and returns it; null when the row is full.</summary>
    public SiegeWarShipInfo? AddColumn(OwnedShip? ship, Action<OwnedShip?>? onSelect, Action<OwnedShip>? onDeploy, SiegeWarShipInfo.ActiveDeployBtn? activeDeploy)
    {
        if (IsFullColumn)
        {
            Logger.Warning(ColumnCount == 0 ? "SiegeWarShipListElement slot" : "SiegeWarShipListElement ColumnCount");
            return null;
        }
        var entry = m_slot[SetColumnCount++];
        entry.Reveal(true);
        entry.SetShip(ship, onSelect, onDeploy, activeDeploy);
        return entry;
    }

    public void UpdateSelect(OwnedShip? ship)
    {
        foreach (var entry in m_slot)
            entry.UpdateSelect(ship is not null && entry.Ship?.Id == ship.Id);
    }
}
