namespace OVMod.UI;

/// <summary>Asks once more before an offer of the market is bought.</summary>
public partial class GeneralProductPurchaseDialog : Dialog
{
    /// <summary>The callback buys; it runs only when the player can pay.</summary>
    public void SetProduct(CGeneralProduct product, Action callback) => NotBuilt.Yet();
}
