namespace OVMod.UI;

/// <summary>Asks for confirmation before the player buys an offer of the market.</summary>
public class GeneralProductPurchaseDialog : Dialog
{
    private GeneralProductInfo? m_productInfo;
    private CGeneralProduct? m_product;
    private Action? m_purchasedCallback;

    /// <summary>Sets the offer and the callback that buys it. The callback runs only when the player can pay.</summary>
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
