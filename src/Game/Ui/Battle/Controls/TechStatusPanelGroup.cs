/*
 * Passes the unit, the lock and the cool time setting on to the technique buttons, so that callers
 * treat them as one.
 */
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The buttons for all techniques of the fighting unit.</summary>
public class TechStatusPanelGroup : Panel
{
    private TechStatusPanel[] m_itemTechPanelArray = [];
    private TechStatusPanel? m_itemWeaponTechPanel, m_itemUltimateTechPanel;

    /// <summary>
    /// Built anew on each use. OfType drops the null entries, so a template may leave out the
    /// weapon or ultimate button.
    /// </summary>
    private IEnumerable<TechStatusPanel> Panels =>
        ((TechStatusPanel?[])[.. m_itemTechPanelArray, m_itemWeaponTechPanel, m_itemUltimateTechPanel]).OfType<TechStatusPanel>();

    public bool IgnoreCoolTime
    {
        set
        {
            foreach (var panel in Panels)
                panel.IgnoreCoolTime = value;
        }
    }

    public void SetCharacter(Player? player, Character? unit)
    {
        foreach (var panel in Panels)
            panel.SetCharacter(player, unit);
    }

    public void LockControl(bool isLock)
    {
        foreach (var panel in Panels)
            panel.LockControl(isLock);
    }
}
