using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>A column of the product list that holds one or more products.</summary>
public sealed class ProductListElement : Component
{
    private ProductInfo[] m_slots = [];
    private int m_width = 200, m_slotIndex;

    public int Width => m_width;

    /// <summary>True for a special product, which may be widened to fill the page.</summary>
    public bool IsSpecial { get; set; }

    public bool HavUsableSlot => m_slotIndex < m_slots.Length;

    public void AddProduct(Store.Product product)
    {
        var slot = m_slots[m_slotIndex++];
        slot.Node.SetActive(true);
        slot.SetProduct(product);
    }

    public void Widen(int by)
    {
        m_width += by;
        Node.Get<Widget>()?.Width += by;
        foreach (var slot in m_slots)
            slot.Node.Get<Widget>()?.Width += by;
    }

    protected override void OnCreate()
    {
        foreach (var slot in m_slots)
            slot.Node.SetActive(false);
    }
}
