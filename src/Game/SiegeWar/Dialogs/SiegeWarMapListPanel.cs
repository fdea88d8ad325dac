using OVMod.Data;

namespace OVMod.UI.SiegeWar;

/// <summary>The wars that can be looked at.</summary>
public sealed class SiegeWarMapListPanel : Panel
{
    private Node? m_sample;
    private readonly List<SiegeWarMapInfo> m_elementList = [];

    public void UpdateList(IEnumerable<Siegewar> siegewar, Action<Siegewar> onSelect)
    {
        m_elementList.ForEach(element => element.Node.Destroy());
        m_elementList.Clear();
        foreach (var war in siegewar)
        {
            var node = m_sample!.Clone(Node, Utils.Format("War{0}", war.Id));
            node.SetActive(true);
            m_elementList.Add(node.Get<SiegeWarMapInfo>()!);
            m_elementList[^1].SetData(war, onSelect);
        }
    }

    /// <summary>A war that stands alone needs no mark.</summary>
    public void UpdateSelect(Siegewar war) => m_elementList.ForEach(element => element.UpdateSelect(m_elementList.Count > 1 && element.War?.Id == war.Id));
}
