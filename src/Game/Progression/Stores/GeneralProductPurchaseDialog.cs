namespace OVMod.UI;

/// <summary>Asks once more before an offer of the market is bought.</summary>
public class GeneralProductPurchaseDialog : Dialog
{
    private GeneralProductInfo? m_productInfo;
    private CGeneralProduct? m_product;
    private Action? m_purchasedCallback;

    /// <summary>The callback buys; it runs only when the player can pay.</summary>
    public void SetProduct(CGeneralProduct product, Action callback)
    {
        (m_product, m_purchasedCallback) = (product, callback);
        m_productInfo.OrNull()?.SetProduct(product, null);
    }

    public void OnPurchase()
    {
        if (m_product is not { } product || IsClosing)
            return;
        if (PlayerManager.LocalPlayer?.HaveAsset(product.paymentType, product.paymentValue) != true)
        {
            DialogManager.Message("NOT_ENOUGH_" + product.paymentType);
            return;
        }
        Close();
        m_purchasedCallback?.Invoke();
    }
}
