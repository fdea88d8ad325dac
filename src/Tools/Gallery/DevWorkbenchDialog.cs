using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>For testers: the panels that upgrade and promote an item, side by side, on the weapon of the last unit of the team.</summary>
public sealed class DevWorkbenchDialog : Dialog
{
    private ItemInstanceInfo? m_itemInfo;
    private ConsumePanel<Item>[] m_panels = [];

    protected override void OnStart()
    {
        base.OnStart();
        if (PlayerManager.LocalPlayer?.ActiveTeam?.GetList() is not [.., var unit] || unit.GetEquippedItem("WEAPON") is not { } weapon)
            return;
        m_itemInfo.OrNull()?.SetItem(weapon);
        foreach (var panel in m_panels)
            panel.SetSource(weapon);
    }
}
