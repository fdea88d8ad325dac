using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>A column of the product list that holds one or more products.</summary>
public sealed class ProductListElement : Component
{
    private ProductInfo[] m_slots = [];
    private int m_width = 200, m_growth, m_slotIndex;

    public int Width => m_width + m_growth;

    /// <summary>True for a special product, which may be widened to fill the page.</summary>
    public bool IsSpecial { get; set; }

    public bool HavUsableSlot => m_slotIndex < m_slots.Length;

    public void AddProduct(Store.Product product)
    {
        var slot = m_slots[m_slotIndex++];
        slot.Node.SetActive(true);
        slot.SetProduct(product);
    }

    /// <summary>Makes the column wider than its template by this much.</summary>
    public void Widen(int by)
    {
        var more = by - m_growth;
        m_growth = by;
        Node.Get<Widget>()?.Width += more;
        foreach (var slot in m_slots)
            slot.Node.Get<Widget>()?.Width += more;
    }

    protected override void OnCreate()
    {
        foreach (var slot in m_slots)
            slot.Node.SetActive(false);
    }
}
