/*
 * Hands one owned item to the card and the count panel of its cell, and bars worn items from
 * selection.
 */
namespace OVMod.UI;

/// <summary>The slot of one owned item in a list row.</summary>
public class ItemInstanceSlot : Slot<Instance.Item>
{
    private ItemInstanceInfo? m_itemInfo;

    public override bool IsSelectable => m_data is { IsEquipped: false };

    public override bool SetInstance(Instance.Item? data, uint count)
    {
        // The needed count goes only to the card; m_count stays 0.
        base.SetInstance(data, 0);
        if (data is null)
            return false;
        m_itemInfo ??= Get<ItemInstanceInfo>();
        m_itemInfo?.SetItem(data, null, count);
        Get<ItemCountPanel>()?.SetItem(data.Reference, data, 0);
        return true;
    }
}
