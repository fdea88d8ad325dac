using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One item with its stats, alone or compared with the one that it would replace. While a unit's page is open, the buttons equip that unit.</summary>
public class ItemInfoDialog : Dialog
{
    public const string Template = "COMMON_ITEM_INFO_DIALOG", TechniqueTemplate = "COMMON_ITEM_TECH_INFO_DIALOG";

    private ItemInfoPanel? m_itemInfoPanel;
    private StatList? m_singleStatList;
    private ComparedStatList? m_comparedStatList;
    private ItemInstanceInfo? m_otherItemInfo;

    /// <summary>What becomes of the unit's set, that a technique replaces its like, or that items of this kind are not all alike.</summary>
    private Label? m_noteLabel;

    private Instance.Item? m_instance, m_otherInstance;
    private Data.Item? m_dbItem;

    /// <summary>The unit whose page is open.</summary>
    private Instance.Character? m_character;

    /// <summary>Called after the item was sold from this dialog. The dialog is closing by then.</summary>
    public Action? SellCallback { private get; set; }

    public static ItemInfoDialog? Show(Instance.Item item, Instance.Item? otherInstance, string? slot)
    {
        var dialog = DialogManager.Open<ItemInfoDialog>(item.IsTechnique ? TechniqueTemplate : Template);
        dialog?.SetSlot(slot);
        dialog?.SetInstance(item, otherInstance);
        return dialog;
    }

    /// <summary>Shows an item of a list, compared with the item that the unit wears in a slot.</summary>
    public static ItemInfoDialog? ShowFor(Instance.Character? unit, Instance.Item? item, string? slot) => item is null ? null
        : Show(item, !item.IsEquipped && slot is not null && unit?.GetEquippedItem(slot) is { IsVirtualItem: false } worn ? worn : null, null);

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
        m_otherItemInfo.OrNull()?.SetItem(m_otherInstance);
        var change = OfferedChange;
        m_noteLabel.PrintSetNote(m_character, change, change?.Item is null ? "ITEM_OFF_BREAKS_SET" : "ITEM_BREAKS_SET", "ITEM_COMPLETES_SET", OtherNote);
        if (m_otherInstance is null)
            m_singleStatList.OrNull()?.SetStatList(m_instance?.FinalStatList ?? m_dbItem?.BaseStatList(0), m_instance?.DefaultStatList);
        else
        {
            m_comparedStatList.OrNull()?.SetStatList(m_otherInstance.FinalStatList, m_otherInstance.DefaultStatList);
            m_comparedStatList.OrNull()?.SetCompareStatList(m_instance?.FinalStatList, m_instance?.DefaultStatList);
        }
    }

    /// <summary>What "Equip" or "Take off" would change for the unit whose page is open; null when it has neither button.</summary>
    private Instance.Character.Change? OfferedChange => m_instance is not { IsTechnique: false, Reference: { } row } item || m_character is not { } unit ? null
        : item.Wearer == unit ? new() { Slot = item.EquippedSlot }
        : !item.IsEquipped && unit.IsEquipable(item) ? new() { Slot = row.Parts, Item = item }
        : null;

    private string? OtherNote =>
        m_instance is { IsTechnique: true, IsEquipped: false } item && m_character is { } unit
            && unit.IsEquipable(item) && unit.FindSlotByTechniqueGroup(item.Reference!.SetId) is not null ? TextTable.Localization("TECHNIQUE_ONLY_ONCE")
        : m_instance is null && Data.StatsLookupTable.Instance.Find(m_dbItem?.Id) is { Variation: > 1 } ? TextTable.Localization("ITEM_VARIES")
        : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_character = CharacterInfoDialog.Current;
        Bus.Listen<string>(Message.UPDATE_ITEM_STATUS, OnPointedUpdateStatus);
        if (m_itemInfoPanel.OrNull() is not { } panel)
            return;
        panel.SetParent(this);
        panel.SetTargetCharacter(m_character, null);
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
