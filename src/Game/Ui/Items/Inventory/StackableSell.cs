using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Asks how many items of a stack to sell or select.</summary>
public class StackableSell : Dialog
{
    public delegate void onSaleCount(Node? slot, uint count);

    public onSaleCount? OnSaleCountCallback;

    private ItemCountPanel? m_itemCountPanel;
    private Node? m_selectSlot;

    /// <param name="slot">Passed back to <see cref="OnSaleCountCallback"/></param>
    public void SetItem(Item? item, Node? slot, uint startCount)
    {
        m_selectSlot = slot;
        m_itemCountPanel.OrNull()?.SetItem(item?.Reference, item, startCount);
    }

    public void OnSaleCountConfirm()
    {
        if (m_itemCountPanel.Alive())
            OnSaleCountCallback?.Invoke(m_selectSlot, m_itemCountPanel.GetCurrentValue());
        Close();
    }
}
