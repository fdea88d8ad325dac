using OVMod.Instance;

namespace OVMod.UI;

/// <summary>All techniques of the fighting unit.</summary>
public class TechStatusPanelGroup : Panel
{
    private TechStatusPanel[] m_itemTechPanelArray = [];

    public bool IgnoreCoolTime
    {
        set
        {
            foreach (var panel in m_itemTechPanelArray)
                panel.IgnoreCoolTime = value;
        }
    }

    public void SetCharacter(Player? player, Character? unit)
    {
        foreach (var panel in m_itemTechPanelArray)
            panel.SetCharacter(player, unit);
    }

    public void LockControl(bool isLock)
    {
        foreach (var panel in m_itemTechPanelArray)
            panel.LockControl(isLock);
    }
}
