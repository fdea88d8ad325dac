/*
 * Fills two item panels, one for the worn item and one for the spare. SetInstance stores both
 * instances and hands their table rows to SetDBItem, which redraws both sides through UpdateStatus
 * and Fill. OnCreate ties the panels to this dialog and to the unit whose page is open.
 */
namespace OVMod.UI;

/// <summary>A worn item and a spare one side by side, each with its actions, for the unit whose page is open.</summary>
public class ItemCompareDialog : Dialog
{
    private ItemInfoPanel? m_equipItemInfoPanel, m_inventoryitemInfoPanel;
    private Instance.Item? m_equipInstance, m_inventoryinstance;
    private Data.Item? m_dbEquipItem, m_dbInventoryItem;

    public void SetInstance(Instance.Item? inventoryItem, Instance.Item? equipItem)
    {
        (m_inventoryinstance, m_equipInstance) = (inventoryItem, equipItem);
        if (inventoryItem is not null)
            PlayerManager.LocalPlayer?.ClearNewItemFlag(inventoryItem);
        // Comes after the instances are stored, because SetDBItem redraws at once and Fill reads
        // them.
        SetDBItem(inventoryItem?.Reference, equipItem?.Reference);
    }

    public void SetDBItem(Data.Item? dbInventoryItem, Data.Item? dbEquipItem)
    {
        (m_dbInventoryItem, m_dbEquipItem) = (dbInventoryItem, dbEquipItem);
        UpdateStatus();
    }

    public virtual void UpdateStatus()
    {
        Fill(m_equipItemInfoPanel, m_equipInstance, m_dbEquipItem);
        Fill(m_inventoryitemInfoPanel, m_inventoryinstance, m_dbInventoryItem);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var panel in (ReadOnlySpan<ItemInfoPanel?>)[m_equipItemInfoPanel, m_inventoryitemInfoPanel])
        {
            panel?.SetParent(this);
            panel?.SetTargetCharacter(CharacterInfoDialog.Current, null);
        }
        // Only the spare's panel closes the dialog after equipping.
        m_inventoryitemInfoPanel?.OnEquipCallback = Close;
    }

    /// <summary>
    /// An instance wins over its row. With neither, the panel gets a null row, which clears that
    /// side.
    /// </summary>
    private static void Fill(ItemInfoPanel? panel, Instance.Item? item, Data.Item? row)
    {
        if (item is null)
            panel.OrNull()?.SetDBItem(row);
        else
            panel.OrNull()?.SetItem(item);
    }
}
