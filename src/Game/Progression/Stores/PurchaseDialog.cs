using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Asks for confirmation before the player buys a product.</summary>
public class PurchaseDialog : Dialog
{
    /// <summary>Called once after the answer to the purchase.</summary>
    public Action? OnPurchaseCall;

    /// <summary>Called when the player has too few cash points.</summary>
    public Action? OnLakeOfCashCall;

    /// <summary>Called when the player declines to go to the currency store.</summary>
    public Action? OnCashMoveCancelCall;

    private ProductInfo? m_productInfo;
    private Store.Product? m_product;
    private bool m_forcedPurchase, m_isBuying;

    /// <summary>Offers energy for crystals. If the player closes that offer without buying, the free one is shown.</summary>
    /// <param name="isWanted">Asked when the offer is ready; by default it is wanted</param>
    public static void OfferEnergy(Func<bool>? isWanted = null)
    {
        // The products' limits may have changed since they were fetched.
        if (Manager.GetSystem<Store>() is { } store)
            store.UpdateList(isTold =>
            {
                if (isWanted?.Invoke() != false)
                    Offer(isTold);
            }, Find("ENERGY_TICKET_PRODUCT_ID") is null ? "LIST_REFUSED" : null);
    }

    private static void Offer(bool isTold)
    {
        if (Find("ENERGY_TICKET_PRODUCT_ID") is not { IsPurchasable: true } product)
        {
            if (isTold)
                DialogManager.Notice("CAN_NOT_PURCHASE_NOW");
            return;
        }
        if (OpenUnlessAsking() is not { } dialog)
            return;
        dialog.SetProduct(product, true);
        dialog.OnCloseCallback += OfferFree;
        dialog.OnPurchaseCall += () => dialog.OnCloseCallback -= OfferFree;
        dialog.OnLakeOfCashCall += () => dialog.OnCloseCallback -= OfferFree;
        dialog.OnCashMoveCancelCall += OfferFree;

        static void OfferFree()
        {
            if (Find("ENERGY_TICKET_PRODUCT_ID_FREE") is { } free)
                OpenUnlessAsking()?.SetProduct(free, false);
        }
    }

    /// <summary>For offers that come by themselves: null while the player is being asked about another product.</summary>
    private static PurchaseDialog? OpenUnlessAsking() => DialogManager.Instance.OrNull()?.GetDialog("PURCHASE_DIALOG") is { Node.IsActive: true }
        ? null
        : DialogManager.Open<PurchaseDialog>("PURCHASE_DIALOG");

    private static Store.Product? Find(string constant) =>
        Configure.Instance.GetString(constant, "") is { Length: > 0 } id ? Manager.GetSystem<Store>()?.Find(id) : null;

    /// <summary>Sets the product. With <paramref name="forcedPurchase"/>, a player with too few cash points is offered the currency store.</summary>
    public void SetProduct(Store.Product product, bool forcedPurchase)
    {
        (m_product, m_forcedPurchase) = (product, forcedPurchase);
        m_productInfo.OrNull()?.SetProduct(product);
    }

    public void OnPurchase()
    {
        if (m_isBuying || m_product is not { } product)
            return;
        if (!product.IsPurchasable)
        {
            DialogManager.Notice("CAN_NOT_PURCHASE_NOW");
            return;
        }
        if (!CheckPaymentable(product))
            Close();
        else if (product.PaymentType != EPOINT_TYPE.FREE)
            Buy();
        else if (GoogleMobileAdsManager.IsValidInstance && GoogleMobileAdsManager.Instance!.IsLoaded())
            GoogleMobileAdsManager.Instance.ShowRewardBasedVideo(Buy, null);

        void Buy()
        {
            m_isBuying = true;
            ThirdPartyManager.Instance?.Event(SystemEvent.item_purchase_try);
            Manager.GetSystem<Store>()?.Purchase(product, OnAnswer);
        }
    }

    /// <summary>True when the player can pay. Otherwise shows which currency is missing.</summary>
    public bool CheckPaymentable(Store.Product product)
    {
        if (PlayerManager.LocalPlayer?.HaveAsset(product.PaymentType, product.PaymentValue) == true)
            return true;
        if (product.PaymentType != EPOINT_TYPE.CASH_POINTS || !m_forcedPurchase)
        {
            DialogManager.Message("NOT_ENOUGH_" + product.PaymentType);
            return false;
        }
        OnLakeOfCashCall?.Invoke();
        var declined = OnCashMoveCancelCall;
        DialogManager.OptionalMessage("CASH_PURCHASE_QUESTION", () => MainStoreDialog.Open(EPOINT_TYPE.CASH_POINTS, null), () => declined?.Invoke())?.LeadOn();
        return false;
    }

    /// <summary>Closes the dialog and shows the reward. The close callbacks then run when the reward dialog closes.</summary>
    private void OnAnswer(SAsset? reward)
    {
        m_isBuying = false;
        var purchased = OnPurchaseCall;
        OnPurchaseCall = null;
        purchased?.Invoke();
        var closed = OnCloseCallback;
        if (reward is not null)
            OnCloseCallback = null;
        if (this.Alive())
            Close();
        if (reward is not { } got)
            return;
        RewardDialog.Open(m_product?.Name ?? "", got)?.AddCloseCallback(closed);
        ThirdPartyManager.Instance?.Event(SystemEvent.item_purchase_complete);
    }
}
