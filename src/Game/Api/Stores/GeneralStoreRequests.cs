/*
 * Lists, renews and sells the offers of the black market. The list and the reset answers both end
 * in UpdateGeneralStore, which hands the refresh data and the new offers to the GeneralStore
 * system. A reset also brings new point totals, and a purchase applies its reward but leaves the
 * offer list as it is.
 */
using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

// The black market, whose offers change by themselves.
public partial class HttpNetworkManager
{
    /// <summary>
    /// Shared by two calls: POST loads the offers and DELETE replaces them, so the verb must stay
    /// different.
    /// </summary>
    public const string Cmd_GeneralProductList = "generalproductlist";
    public const string Cmd_PurchaseGeneralProduct = "purchasegeneralproduct";

    public bool ReqGeneralProductList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_GeneralProductList,
        (idx, token) => new REQ_GENERALPRODUCTLIST { UserIdx = idx, szToken = token }, AnsGeneralProductList, ReceiveCall);

    /// <summary>Requests new offers at once: with <paramref name="bCash"/> 1 for crystals, with 0 for a watched video.</summary>
    public bool ReqGeneralProductReset(byte bCash, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_GeneralProductList,
        (idx, token) => new REQ_GENERALPRODUCTRESET { UserIdx = idx, szToken = token, bCash = bCash }, AnsGeneralProductReset, ReceiveCall);

    public bool ReqGeneralProductPurchase(CGeneralProduct product, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PurchaseGeneralProduct,
        (idx, token) => new REQ_GENERALPRODUCTPURCHASE { UserIdx = idx, szToken = token, ProductId = product.id },
        AnsGeneralProductPurchase, ReceiveCall);

    private static void UpdateGeneralStore(uint refreshLeftTime, uint refreshCount, List<GENERALPRODUCT_INFO> products)
    {
        // Without a GeneralStore system there is nothing to refresh, and the offers are dropped.
        if (Manager.GetSystem<GeneralStore>() is not { } store)
            return;
        // The count is set first, so that OnUpdateList already runs with the new value.
        store.ImmRefreshCount = refreshCount;
        store.OnUpdateList(refreshLeftTime, products.ConvertAll(info => new CGeneralProduct(info)));
    }

    private static IRecv AnsGeneralProductList(byte[] data) => Decode(data, (ANS_GENERALPRODUCTLIST ans, List<GENERALPRODUCT_INFO> products) =>
        UpdateGeneralStore(ans.RefreshLeftTime, ans.RefreshCount, products));

    private static IRecv AnsGeneralProductReset(byte[] data) => Decode(data, (ANS_GENERALPRODUCTRESET ans, List<POINT_INFO> points, List<GENERALPRODUCT_INFO> products) =>
    {
        // The points are applied even if no store exists, since only UpdateGeneralStore depends on
        // it.
        Apply(points);
        UpdateGeneralStore(ans.RefreshLeftTime, ans.RefreshCount, products);
    });

    private static IRecv AnsGeneralProductPurchase(byte[] data) => Decode(data, (ANS_GENERALPRODUCTPURCHASE ans, SAsset reward) =>
    {
        Apply(reward);
        // The product id comes from the answer, so the receiver learns which offer was bought
        // without keeping the request.
        return SGeneralProductPurchaseRecv.Create(ans.Rtn, ans.ProductId, reward);
    });
}
