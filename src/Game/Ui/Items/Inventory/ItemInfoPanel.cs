using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows an item and the buttons for what can be done with it. Equipping needs a target unit.</summary>
public partial class ItemInfoPanel : Panel
{
    private ItemInstanceInfo? m_itemInfo;
    private TechniqueSlot? m_additionalTechniqueSlot;

    /// <summary>Who wears the item, or what it sells for.</summary>
    private Label? m_statusLabel;

    /// <summary>Shown for an item that has stats.</summary>
    private Node? m_statGroup;

    /// <summary>Tells where items are equipped. Shown for a wearable item while the panel has no target unit.</summary>
    private Node? m_equipGuide;

    /// <summary>Parts the buttons from the values. Another player's item has no buttons.</summary>
    private Node? m_buttonLine;

    private Button? m_equipButton, m_unequipButton, m_promoteButton, m_upgradeButton, m_disassembleButton, m_useButton, m_infoButton, m_sellButton;

    /// <summary>Each covers one of the buttons while the player has not unlocked what it does.</summary>
    private Node? m_lockSell, m_lockDisassemble, m_lockUpgrade, m_lockPromote;

    private Instance.Item? m_item;
    private Data.Item? m_dbItem;
    private Instance.Character? m_character;

    /// <summary>Called after the server has accepted the request.</summary>
    public Action? OnEquipCallback, OnUnequipCallback, SellCallback;

    /// <summary>Called with the id of a unit that was built from the item.</summary>
    public Action<string>? CombineCallback { private get; set; }

    /// <summary>The unit's slot that the item is shown for; null outside a unit's page.</summary>
    public string? Slot { get; private set; }

    public void SetTargetCharacter(Instance.Character? unit, string? slot) => (m_character, Slot) = (unit, slot);

    public void SetSlot(string? slot) => Slot = slot;

    public void SetItem(Instance.Item? item)
    {
        (m_item, m_dbItem) = (item, item?.Reference);
        UpdateStatus();
        UpdateFunctions();
    }

    public void SetDBItem(Data.Item? item)
    {
        (m_item, m_dbItem) = (null, item);
        UpdateStatus();
        UpdateFunctions();
    }

    /// <summary>Empties the panel.</summary>
    public void OnSelectedItem() => SetItem(null);

    public void UpdateStatus()
    {
        m_itemInfo.OrNull()?.SetItem(m_item);
        if (m_item is null)
            m_itemInfo.OrNull()?.SetDBItem(m_dbItem);
        var technique = TechniqueTable.Instance.Find(m_dbItem?.Technique ?? "", m_item?.Upgrade ?? 0);
        m_additionalTechniqueSlot.Reveal(technique is not null);
        m_additionalTechniqueSlot.OrNull()?.SetTechnique(technique, m_dbItem, m_item?.Wearer ?? m_character);
        m_statGroup.Reveal(technique is null && m_dbItem?.BaseStatList(0) is { Count: > 0 });
        m_statusLabel.Print(m_item switch
        {
            { Wearer: { } wearer } => TextTable.Format("ITEM_WORN_BY", wearer.Name),
            { Reference.SellPrice: > 0 and var price } => TextTable.Format("ITEM_SELLS_FOR", price),
            _ => "",
        });
    }

    /// <summary>Shows the buttons that apply to the item.</summary>
    public void UpdateFunctions()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        foreach (var button in player.UpdateFunctions(m_character, m_item, m_infoButton, m_useButton, m_equipButton, m_unequipButton,
                     m_promoteButton, m_upgradeButton, m_disassembleButton))
            button.Node.SetActive(button != m_disassembleButton || m_item is { IsEquipped: false });
        m_equipButton.ShowReadiness(m_item is null || m_character is null || m_character.IsEquipable(m_item));
        m_useButton.Allow(m_item is not null && UseOf(m_item) is not null);
        m_promoteButton.ShowReadiness(m_item?.Upgrade >= m_item?.MaxUpgradeStep);
        m_sellButton.Reveal(m_item is { IsEquipped: false } && m_item.Owner == player);
        m_equipGuide.Reveal(m_character is null && m_item is { IsEquipped: false } && m_item.Owner == player && m_dbItem?.IsWearable() == true);
        m_buttonLine.Reveal(m_item?.Owner == player);
        m_lockSell.Reveal(!player.IsUnlockUnitSellSystem);
        m_lockDisassemble.Reveal(!player.IsUnlockDisassembleSystem);
        m_lockUpgrade.Reveal(!player.IsUnlockUpgradeSystem);
        m_lockPromote.Reveal(!player.IsUnlockPromoteSystem);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, Refresh);
        Bus.Listen(Message.UPDATE_ITEM_LIST, Refresh);
    }

    private void Refresh()
    {
        if (m_item is { Count: > 0 })
            SetItem(m_item);
    }
}
