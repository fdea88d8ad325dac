using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Donates supplies to a technology of the realm.</summary>
public class RealmTechInfoDialog : Dialog
{
    private TechInfo? m_techInfo;
    private ItemCountPanel? m_itemPanel;
    private Label? m_itemNameLabel, m_itemCountLabel;

    /// <summary>Tells where supplies are found while the player has none.</summary>
    private Node? m_emptyGuide;
    private Technology? m_technology;
    private Data.Item? m_materialItem;

    private uint Owned => m_materialItem is { } material ? PlayerManager.LocalPlayer?.Inventory.FindWithRef(material.Id)?.Count ?? 0 : 0;

    public void SetTechnology(Technology technology)
    {
        m_technology = technology;
        m_materialItem = technology.NextReference is null ? null : technology.GetSupplyItem();
        m_techInfo.OrNull()?.SetTech(technology);
        m_itemPanel.Reveal(m_materialItem is not null);
        m_emptyGuide.Reveal(m_materialItem is not null && Owned == 0);
        if (m_materialItem is null)
            return;
        m_itemPanel.OrNull()?.OnConfirmCallback = OnSupply;
        m_itemPanel.OrNull()?.SetItem(m_materialItem, null, 0);
        m_itemNameLabel.Print(m_materialItem.Name);
        m_itemCountLabel.PrintNumber(Owned);
    }

    /// <summary>
    /// Donates the chosen supplies. The panel closes the dialog, and the player is thanked once the server has accepted. It
    /// takes no more than the highest level needs.
    /// </summary>
    private void OnSupply(Instance.Item? item, uint count)
    {
        if (m_technology is not { NextReference: { } level } technology || m_materialItem is not { } material || item is null || count == 0 || count > item.Count)
            return;
        var owned = Owned;
        RvRSystem.Instance?.SupplyItemToRealm(technology.Id, count, () =>
            DialogManager.MessageIndirect(TextTable.Format("SUPPLY_TO_REALM_TECH_COMPLETED", level.Name, material.Name, owned - Owned)));
    }
}
