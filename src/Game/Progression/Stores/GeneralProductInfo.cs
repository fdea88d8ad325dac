/*
 * Shows one offer with its article, price and discount, and passes it to a callback when the
 * player presses the purchase button; the purchase itself is up to that callback. The offer is
 * held by reference, so a change to it, such as purchased becoming true, shows only after another
 * UpdateInfo.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>An offer of the market.</summary>
public sealed class GeneralProductInfo : Component
{
    private ArticleInfo? m_articleInfo;
    private Node? m_soldOutObject;
    private Button? m_purchaseButton;
    private Cost? m_costInfo;
    private Label? m_labelDiscountRate;
    private CGeneralProduct? m_product;
    private Action<CGeneralProduct>? m_selectCallback;

    public CGeneralProduct? Product => m_product;

    public void SetProduct(CGeneralProduct product, Action<CGeneralProduct>? selectCallback)
    {
        (m_product, m_selectCallback) = (product, selectCallback);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        if (m_product is not { } product)
            return;
        m_articleInfo.OrNull()?.SetArticle(product.article, product.count);
        m_soldOutObject.Reveal(product.purchased);
        m_purchaseButton.Allow(!product.purchased);
        m_costInfo.OrNull()?.SetCost(product.paymentValue, product.paymentType);
        // The rest concerns the discount label alone, so anything else has to be shown above this
        // return.
        if (!m_labelDiscountRate.Alive())
            return;
        m_labelDiscountRate.Text = Utils.Format("{0}%▼", product.discountRate);
        m_labelDiscountRate.Node.SetActive(product.discountRate != 0);
    }

    public void OnPurchase()
    {
        if (m_product is not null)
            m_selectCallback?.Invoke(m_product);
    }
}
