/*
 * Hands each product of a list to the ProductInfo that OnCreate looked up.
 */
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The card of a product in a list.</summary>
public sealed class ProductListSlot : Slot<Store.Product>
{
    private ProductInfo? m_productInfo;

    /// <summary>
    /// Null leaves the card's former product in place, and the given count is not used.
    /// </summary>
    public override bool SetInstance(Store.Product? data, uint count)
    {
        base.SetInstance(data, 0);
        if (data is not null)
            m_productInfo.OrNull()?.SetProduct(data);
        return true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_productInfo = Get<ProductInfo>();
    }
}
