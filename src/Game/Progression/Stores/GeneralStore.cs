using HttpRecvData;
using OVMod.Data;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>The market whose offers change by themselves. Each offer can be bought once.</summary>
public sealed class GeneralStore : Base
{
    private readonly OrderedDictionary<string, CGeneralProduct> m_productTable = [];

    /// <summary>Offers have come since the player entered the game.</summary>
    public bool IsPrepared { get; set; }

    public DateTime NextRefreshTime { get; set; }

    /// <summary>Refreshes paid for; they make the next one dearer.</summary>
    public uint ImmRefreshCount { get; set; }

    public List<CGeneralProduct> ProductList => [.. m_productTable.Values];

    public double RefreshCost => Configure.Instance.GetInteger("GENERAL_STORE_REFRESH_COST", 25)
        + (Configure.Instance.GetInteger("GENERAL_STORE_REFRESH_COST_PER_COUNT", 10) * (double)ImmRefreshCount);

    public override void Reset()
    {
        IsPrepared = false;
        ImmRefreshCount = 0;
        m_productTable.Clear();
    }

    /// <summary>Brings the offers up to date; calls back with true when they are.</summary>
    public void UpdateList(Action<bool>? callback)
    {
        if (IsPrepared && NextRefreshTime > UCTime.Now)
            callback?.Invoke(true);
        else
            ServerCall.Load((http, answer) => http.ReqGeneralProductList(answer), () => callback?.Invoke(true), () => callback?.Invoke(false), refusalText: null);
    }

    /// <summary>New offers at once: paid for with 1, earned by a watched video with 0.</summary>
    public void Refresh(byte bCash, Action<bool>? callback) =>
        ServerCall.Send((http, answer) => http.ReqGeneralProductReset(bCash, answer), () => callback?.Invoke(true), () => callback?.Invoke(false));

    /// <summary>Asks the player, buys, and shows what came; calls back when the player has seen it.</summary>
    public void Purchase(CGeneralProduct product, Action? callback) =>
        DialogManager.Open<GeneralProductPurchaseDialog>("GENERAL_STORE_PURCHASE_DIALOG")?.SetProduct(product, () =>
        {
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
        // The offers may have been replaced meanwhile.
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
