using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Some cards with products of a category that have a purchase limit. Those that can be bought now come first.</summary>
public sealed class ProductShelf : Component
{
    private string m_category = "";
    private Node? m_emptyGuide;

    protected override void OnCreate() => Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, () => ServerCall.Quietly(UpdateList));

    protected override void OnStart()
    {
        Fill();
        m_emptyGuide.Reveal(false);
        UpdateList();
    }

    /// <summary>Fetches the products again, because the limits may have changed, or the last request may have failed.</summary>
    private void UpdateList() => Manager.GetSystem<Store>()?.UpdateList(_ =>
    {
        if (this.Alive())
            Fill();
    }, "LIST_REFUSED");

    private void Fill()
    {
        var products = (Manager.GetSystem<Store>()?.GetCategory(m_category).ProductList ?? [])
            .Where(product => product.PurchaseLimitMax > 0).OrderBy(product => !product.IsPurchasable).ToList();
        foreach (var (at, card) in Node.GetAllBelow<ProductInfo>(inactiveToo: true).Index())
        {
            card.Node.SetActive(at < products.Count);
            if (at < products.Count)
                card.SetProduct(products[at]);
        }
        m_emptyGuide.Reveal(products.Count == 0);
    }
}
