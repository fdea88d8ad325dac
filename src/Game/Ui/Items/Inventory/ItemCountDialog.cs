namespace OVMod.UI;

/// <summary>A dialog around one quantity picker, which closes it on confirmation.</summary>
public sealed class ItemCountDialog : Dialog
{
    private ItemCountPanel? m_itemCountPanel;

    public void SetItem(Instance.Item item)
    {
        m_itemCountPanel.OrNull()?.SetParent(this);
        m_itemCountPanel.OrNull()?.SetItem(item.Reference, item, 0);
    }
}
