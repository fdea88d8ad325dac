using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Asks once more before a product is bought.</summary>
public partial class PurchaseDialog : Dialog
{
    /// <summary>After a purchase.</summary>
    public Action? OnPurchaseCall;

    /// <summary>The player lacks cash points.</summary>
    public Action? OnLakeOfCashCall;

    /// <summary>The player does not want to go to the currency store.</summary>
    public Action? OnCashMoveCancelCall;

    /// <summary>Forced: a shortage of cash points offers the currency store.</summary>
    public void SetProduct(Store.Product product, bool forcedPurchase) => NotBuilt.Yet();
}
