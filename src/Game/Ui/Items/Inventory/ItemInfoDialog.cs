namespace OVMod.UI;

/// <summary>One item with its stats, alone or compared with the one that it would replace. While a unit's page is open, the buttons equip that unit.</summary>
public class ItemInfoDialog : Dialog
{
    public const string Template = "COMMON_ITEM_INFO_DIALOG", TechniqueTemplate = "COMMON_ITEM_TECH_INFO_DIALOG";

    private ItemInfoPanel? m_itemInfoPanel;
    private StatList? m_singleStatList;
    private ComparedStatList? m_comparedStatList;
    private ItemInstanceInfo? m_otherItemInfo;
    private Instance.Item? m_instance, m_otherInstance;
    private Data.Item? m_dbItem;

    /// <summary>Called after the item was sold from this dialog. The dialog is closing by then.</summary>
    public Action? SellCallback { private get; set; }

    public static ItemInfoDialog? Show(Instance.Item item, Instance.Item? otherInstance, string? slot)
    {
        var dialog = DialogManager.Open<ItemInfoDialog>(item.IsTechnique ? TechniqueTemplate : Template);
        dialog?.SetSlot(slot);
        dialog?.SetInstance(item, otherInstance);
        return dialog;
    }

    /// <summary>Shows an item of a list, compared with the item that the unit wears in the same slot.</summary>
    /// <param name="techniqueSlot">The slot that the player has chosen for a technique</param>
    public static ItemInfoDialog? ShowFor(Instance.Character? unit, Instance.Item? item, string? techniqueSlot = null)
    {
        if (item is not { Reference: { } row })
            return null;
        var slot = row.Parts == "TECHNIQUE" ? techniqueSlot : row.Parts;
        return Show(item, !item.IsEquipped && slot is not null && unit?.GetEquippedItem(slot) is { IsVirtualItem: false } worn ? worn : null, slot);
    }

    public void SetInstance(Instance.Item item, Instance.Item? otherInstance)
    {
        (m_instance, m_otherInstance, m_dbItem) = (item, otherInstance, item.Reference);
        item.UpdateReference();
        otherInstance?.UpdateReference();
        if (item.Owner == PlayerManager.LocalPlayer)
            PlayerManager.LocalPlayer?.ClearNewItemFlag(item);
        UpdateStatus();
    }

    public void SetDBItem(Data.Item? item)
    {
        (m_instance, m_otherInstance, m_dbItem) = (null, null, item);
        UpdateStatus();
    }

    public void SetSlot(string? slot) => m_itemInfoPanel.OrNull()?.SetSlot(slot);

    public virtual void UpdateStatus()
    {
        if (m_instance is null)
            m_itemInfoPanel.OrNull()?.SetDBItem(m_dbItem);
        else
            m_itemInfoPanel.OrNull()?.SetItem(m_instance);
        m_singleStatList.Reveal(m_otherInstance is null);
        m_comparedStatList.Reveal(m_otherInstance is not null);
        m_otherItemInfo.Reveal(m_otherInstance is not null);
        if (m_otherInstance is not { } other)
        {
            m_singleStatList.OrNull()?.SetStatList(m_instance?.FinalStatList ?? m_dbItem?.BaseStatList(0), m_instance?.DefaultStatList);
            return;
        }
        m_comparedStatList.OrNull()?.SetStatList(other.FinalStatList, other.DefaultStatList);
        m_comparedStatList.OrNull()?.SetCompareStatList(m_instance?.FinalStatList, m_instance?.DefaultStatList);
        m_otherItemInfo.OrNull()?.SetItem(other);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<string>(Message.UPDATE_ITEM_STATUS, OnPointedUpdateStatus);
        if (m_itemInfoPanel.OrNull() is not { } panel)
            return;
        panel.SetParent(this);
        panel.SetTargetCharacter(CharacterInfoDialog.Current, null);
        panel.OnEquipCallback = panel.OnUnequipCallback = Close;
        panel.SellCallback = () =>
        {
            Close();
            SellCallback?.Invoke();
        };
    }

    private void OnPointedUpdateStatus(string id)
    {
        if (m_instance is { } item && item.Id == id)
            SetInstance(item, null);
    }
}
