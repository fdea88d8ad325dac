using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

// The black market, whose offers change by themselves.
public partial class HttpNetworkManager
{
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
        if (Manager.GetSystem<GeneralStore>() is not { } store)
            return;
        store.ImmRefreshCount = refreshCount;
        store.OnUpdateList(refreshLeftTime, products.ConvertAll(info => new CGeneralProduct(info)));
    }

    private static IRecv AnsGeneralProductList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_GENERALPRODUCTLIST>();
        var products = reader.ReadList<GENERALPRODUCT_INFO>(ans.ProductInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            UpdateGeneralStore(ans.RefreshLeftTime, ans.RefreshCount, products);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsGeneralProductReset(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_GENERALPRODUCTRESET>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var products = reader.ReadList<GENERALPRODUCT_INFO>(ans.ProductInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Apply(points);
            UpdateGeneralStore(ans.RefreshLeftTime, ans.RefreshCount, products);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsGeneralProductPurchase(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_GENERALPRODUCTPURCHASE>();
        var reward = ReadReward(reader, 0, 0, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Apply(reward);
        return SGeneralProductPurchaseRecv.Create(ans.Rtn, ans.ProductId, reward);
    }
}
