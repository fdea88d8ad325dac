using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Some cards with products of a category that have a purchase limit. Those that can be bought now come first.</summary>
public sealed class ProductShelf : Component
{
    private string m_category = "";
    private Node? m_emptyGuide;

    protected override void OnStart()
    {
        var products = (Manager.GetSystem<Store>()?.GetCategory(m_category)?.ProductList ?? [])
            .Where(product => product.PurchaseLimitMax > 0).OrderBy(product => !product.IsPurchasable).ToList();
        foreach (var (at, card) in Node.GetAllBelow<ProductInfo>().Index())
        {
            card.Node.SetActive(at < products.Count);
            if (at < products.Count)
                card.SetProduct(products[at]);
        }
        m_emptyGuide.Reveal(products.Count == 0);
    }
}
