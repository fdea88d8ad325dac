using OVMod.Engine.Ui;
using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>The player's ships in a war; an entry without one is a free place.</summary>
public sealed class SiegeWarShipListPanel : Panel
{
    private Node? m_sample;

    /// <summary>The first entries answer to the keys 1, 2, 3.</summary>
    private bool m_hasKeys;
    private readonly List<SiegeWarShipInfo> m_elementList = [];

    public IEnumerable<SiegeWarShipInfo> Entries => m_elementList.Where(entry => entry.Node.ActiveSelf);

    public void UpdateList(IReadOnlyList<OwnedShip?>? ship, Action<OwnedShip?>? onSelect, Action<OwnedShip>? onDeploy = null, Func<OwnedShip, bool>? activeDeploy = null)
    {
        ship ??= [];
        while (m_elementList.Count < ship.Count)
            m_elementList.Add(m_sample!.Clone(Node, Utils.Format("ShipInfo{0:00}", m_elementList.Count)).Get<SiegeWarShipInfo>()!);
        foreach (var (at, entry) in m_elementList.Index())
        {
            entry.Node.SetActive(at < ship.Count);
            entry.SetKey(m_hasKeys && at < 9 ? Key.D1 + at : Key.None);
            if (at < ship.Count)
                entry.SetShip(ship[at], onSelect, onDeploy, activeDeploy);
        }
    }

    public void ClearList() => UpdateList(null, null);

    public void UpdateSelect(OwnedShip? ship) => m_elementList.ForEach(entry => entry.UpdateSelect(ship is not null && entry.Ship?.Id == ship.Id));
}
