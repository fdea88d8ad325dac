/*
 * Fills a fixed set of cells with wars, in order. SetColumnCount is also the index of the next
 * free cell; the list panel checks IsFullColumn and begins another row before it adds more.
 */
using OVMod.Data;

namespace OVMod.UI.SiegeWar;

/// <summary>A row of the list of wars.</summary>
public sealed class SiegeWarMapListElement : Component
{
    private SiegeWarMapInfo[] m_slot = [];

    /// <summary>The cells filled so far.</summary>
    public uint SetColumnCount { get; private set; }

    public int ColumnCount => m_slot.Length;

    /// <summary>
    /// A row without cells counts as full from the start, since 0 &gt;= 0.
    /// </summary>
    public bool IsFullColumn => SetColumnCount >= ColumnCount;

    public void Clear()
    {
        // The cells are only hidden and keep their war until AddColumn overwrites it.
        SetColumnCount = 0;
        foreach (var cell in m_slot)
            cell.Reveal(false);
    }

    public void AddColumn(Siegewar war, Action<Siegewar> onSelect)
    {
        if (IsFullColumn)
        {
            Logger.Warning(ColumnCount == 0 ? "SiegeWarShipListElement slot" : "SiegeWarShipListElement ColumnCount");
            return;
        }
        var cell = m_slot[SetColumnCount++];
        cell.Reveal(true);
        cell.SetData(war, onSelect);
        cell.UpdateInfo();
    }

    public void UpdateSelect(Siegewar war)
    {
        foreach (var cell in m_slot)
            cell.UpdateSelect(cell.War?.Id == war.Id);
    }

    protected override void OnCreate() => Clear();
}
