using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Asks how many items of a stack to sell or select.</summary>
public class StackableSell : Dialog
{
    public delegate void onSaleCount(Node? slot, uint count);

    public onSaleCount? OnSaleCountCallback;

    private ItemCountPanel? m_itemCountPanel;
    private Button? m_okButton;
    private Node? m_selectSlot;

    /// <param name="slot">Passed back to <see cref="OnSaleCountCallback"/></param>
    public void SetItem(Item? item, Node? slot, uint startCount)
    {
        m_selectSlot = slot;
        m_itemCountPanel.OrNull()?.OnUpdateCount = (_, count) => Allow(count, isByHand: true);
        m_itemCountPanel.OrNull()?.SetItem(item?.Reference, item, startCount);
        Allow(startCount, isByHand: false);

        // A count of 0 takes back an earlier choice, and otherwise means nothing.
        void Allow(uint count, bool isByHand)
        {
            m_okButton.Allow(count > 0 || startCount > 0);
            m_okButton.AllowKey(isByHand);
        }
    }

    public void OnSaleCountConfirm()
    {
        if (m_itemCountPanel.Alive())
            OnSaleCountCallback?.Invoke(m_selectSlot, m_itemCountPanel.GetCurrentValue());
        Close();
    }
}
