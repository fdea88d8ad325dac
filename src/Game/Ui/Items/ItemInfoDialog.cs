/*
 * Wraps an ItemInfoPanel in a dialog for one item. Show opens it and passes the item to
 * SetInstance, which hands it to the panel; SetDBItem fills the panel from a catalogue row
 * instead. OnCreate ties the panel's actions to Close.
 */
namespace OVMod.UI;

/// <summary>One item by itself.</summary>
public partial class ItemInfoDialog : Dialog
{
    private ItemInfoPanel? m_itemInfoPanel;
    private Instance.Item? m_instance;

    public static ItemInfoDialog? Show(Instance.Item item, Instance.Item? otherInstance, string? slot)
    {
        var dialog = DialogManager.Open<ItemInfoDialog>("COMMON_ITEM_INFO_DIALOG");
        dialog?.SetInstance(item, otherInstance);
        return dialog;
    }

    public void SetInstance(Instance.Item item, Instance.Item? otherInstance)
    {
        m_instance = item;
        // The new mark is cleared just for items the local player owns, so viewing another owner's
        // item leaves it alone.
        if (item.Owner == PlayerManager.LocalPlayer)
            PlayerManager.LocalPlayer?.ClearNewItemFlag(item);
        m_itemInfoPanel.OrNull()?.SetItem(item);
    }

    public void SetDBItem(Data.Item? item) => m_itemInfoPanel.OrNull()?.SetDBItem(item);

    /// <summary>The unit that the item would go to.</summary>
    public void SetTargetCharacter(Instance.Character? unit, string? slot)
    {
        m_itemInfoPanel.OrNull()?.SetTargetCharacter(unit, slot);
        // The item is set again after the target so that the panel takes it in with the new unit
        // in place.
        if (m_instance is not null)
            m_itemInfoPanel.OrNull()?.SetItem(m_instance);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!m_itemInfoPanel.Alive())
            return;
        m_itemInfoPanel.SetParent(this);
        // The panel runs these after a successful answer, so a refused request leaves the dialog
        // open.
        m_itemInfoPanel.OnEquipCallback = m_itemInfoPanel.OnUnequipCallback = m_itemInfoPanel.SellCallback = Close;
    }
}
