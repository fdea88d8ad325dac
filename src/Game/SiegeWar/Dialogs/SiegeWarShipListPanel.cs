using OVMod.Engine.Ui;
using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>The player's ships in a war; an entry without one is a free place.</summary>
public sealed class SiegeWarShipListPanel : Panel
{
    private Node? m_sample;

    /// <summary>Gives the entries the keys 1, 2, 3 and so on.</summary>
    private bool m_hasKeys;
    private readonly List<SiegeWarShipListElement> m_elementList = [];

    /// <summary>Fills the list. Its rows are reused, since the tutorial may be pointing at one.</summary>
    public void UpdateList(IReadOnlyList<OwnedShip?>? ship, Action<OwnedShip?>? onSelect, Action<OwnedShip>? onDeploy = null, SiegeWarShipInfo.ActiveDeployBtn? activeDeploy = null)
    {
        ClearList();
        foreach (var (index, one) in (ship ?? []).Index())
        {
            var row = m_elementList.Find(row => !row.IsFullColumn) ?? AddRow(index);
            row.AddColumn(one, onSelect, onDeploy, activeDeploy)?.SetKey(m_hasKeys && index < 9 ? Key.D1 + index : Key.None);
            row.Reveal(true);
        }
    }

    public void ClearList() => m_elementList.ForEach(row => row.Clear());

    public void UpdateSelect(OwnedShip? ship) => m_elementList.ForEach(row => row.UpdateSelect(ship));

    private SiegeWarShipListElement AddRow(int index)
    {
        m_elementList.Add(m_sample!.Clone(Node, Utils.Format("ShipInfo{0:00}", index)).Get<SiegeWarShipListElement>()!);
        return m_elementList[^1];
    }
}
