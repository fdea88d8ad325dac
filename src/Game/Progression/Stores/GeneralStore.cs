using HttpRecvData;
using OVMod.Data;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>The market. Its offers change at fixed times, and each can be bought once.</summary>
public sealed class GeneralStore : Base
{
    private readonly OrderedDictionary<string, CGeneralProduct> m_productTable = [];

    /// <summary>True when the offers have been fetched since the player signed in.</summary>
    public bool IsPrepared { get; set; }

    public DateTime NextRefreshTime { get; set; }

    /// <summary>The number of refreshes that the player has paid for. The price rises with it.</summary>
    public uint ImmRefreshCount { get; set; }

    public List<CGeneralProduct> ProductList => [.. m_productTable.Values];

    public double RefreshCost => Prices.MarketRefresh(ImmRefreshCount);

    public override void Reset()
    {
        IsPrepared = false;
        ImmRefreshCount = 0;
        m_productTable.Clear();
    }

    /// <summary>Fetches the offers if they are out of date. Calls back with false after a refusal.</summary>
    public void UpdateList(Action<bool>? callback)
    {
        if (IsPrepared && NextRefreshTime > UCTime.Now)
            callback?.Invoke(true);
        else
            ServerCall.Load((http, answer) => http.ReqGeneralProductList(answer), () => callback?.Invoke(true), () => callback?.Invoke(false), refusalText: null);
    }

    /// <summary>Asks for new offers at once. <paramref name="bCash"/> is 1 to pay and 0 after a watched clip.</summary>
    public void Refresh(byte bCash, Action<bool>? callback) =>
        ServerCall.Send((http, answer) => http.ReqGeneralProductReset(bCash, answer), () => callback?.Invoke(true), () => callback?.Invoke(false));

    /// <summary>Asks for confirmation, buys an offer and shows the reward. Calls back when the reward dialog closes.</summary>
    public void Purchase(CGeneralProduct product, Action? callback) =>
        DialogManager.Open<GeneralProductPurchaseDialog>("GENERAL_STORE_PURCHASE_DIALOG")?.SetProduct(product, () =>
        {
            if (!m_productTable.ContainsKey(product.id))
            {
                DialogManager.Notice("GENERAL_STORE_REFRESH_COMPLETED"); // while the player was asked
                return;
            }
            ServerCall.Send<SGeneralProductPurchaseRecv>((http, answer) => http.ReqGeneralProductPurchase(product, answer),
                answer => OnPurchased(answer, callback), refusalText: "IAP_ERROR");
            Tell(SystemEvent.hidden_item_purchase_try);
        });

    public void OnUpdateList(uint nextUpdateTime, List<CGeneralProduct> productList)
    {
        IsPrepared = true;
        m_productTable.Clear();
        foreach (var product in productList)
            m_productTable.TryAdd(product.id, product);
        NextRefreshTime = UCTime.AfterSeconds(nextUpdateTime);
    }

    private void OnPurchased(SGeneralProductPurchaseRecv answer, Action? callback)
    {
        // New offers may have arrived during the request.
        if (!m_productTable.TryGetValue(answer.ProductId, out var product))
            return;
        product.purchased = true;
        if (RewardDialog.Open(ArticleTable.Instance.Find(product.article)?.Name ?? "", answer.DataAsset) is { } dialog && callback is not null)
            dialog.AddCloseCallback(callback);
        Tell(SystemEvent.hidden_item_purchase_complete);
    }

    private static void Tell(SystemEvent systemEvent)
    {
        if (ThirdPartyManager.IsValidInstance)
            ThirdPartyManager.Instance!.Event(systemEvent);
    }
}
