/*
 * Lays out the wars in rows cloned from a sample. UpdateList destroys the old rows first, so
 * UpdateSelect has to be called after it to mark a war.
 */
using OVMod.Data;

namespace OVMod.UI.SiegeWar;

/// <summary>The wars that can be looked at.</summary>
public sealed class SiegeWarMapListPanel : Panel
{
    private Node? m_sample;
    private readonly List<SiegeWarMapListElement> m_elementList = [];

    public void UpdateList(IEnumerable<Siegewar> siegewar, Action<Siegewar> onSelect)
    {
        ClearList();
        foreach (var (index, war) in siegewar.Index())
        {
            // With three cells to a row, the wars at 0, 3 and 6 each start one, named War00, War03
            // and War06.
            if (m_elementList is [] or [.., { IsFullColumn: true }])
            {
                var row = m_sample!.Clone(Node, Utils.Format("War{0:00}", index));
                row.SetActive(true);
                m_elementList.Add(row.Get<SiegeWarMapListElement>()!);
            }
            m_elementList[^1].AddColumn(war, onSelect);
        }
    }

    public void ClearList()
    {
        m_elementList.ForEach(row => row.Node.Destroy());
        m_elementList.Clear();
    }

    public void UpdateSelect(Siegewar war) => m_elementList.ForEach(row => row.UpdateSelect(war));
}
