using HttpRecvData;
using OVMod.UI;

namespace OVMod.Network;

// The store, rewarded videos and coupons.
public partial class HttpNetworkManager
{
    public bool ReqProductList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_ProductList,
        (idx, token) => new REQ_PRODUCTLIST { UserIdx = idx, szToken = token }, AnsProductList, ReceiveCall);

    public bool ReqProductPurchase(SProduct product, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PurchaseProduct,
        (idx, token) => new REQ_PRODUCTPURCHASE { UserIdx = idx, szToken = token, ProductRefId = product.productRefId },
        AnsProductPurchase, ReceiveCall);

    /// <summary>Claims a video's reward, or buys it with crystals. With <paramref name="bWatch"/> 0 it only loads the counters.</summary>
    public bool ReqRecvWatchadReward(EWATCHAD_TYPE Type, byte bCash, byte bWatch, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Adreward,
        (idx, token) => new REQ_RECVWATCHADREWARD { UserIdx = idx, szToken = token, Type = (byte)Type, bCash = bCash, bWatch = bWatch },
        AnsRecvWatchadReward, ReceiveCall);

    public bool ReqRecvWatchadList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_AdList,
        (idx, token) => new REQ_WATCHADLIST { UserIdx = idx, szToken = token }, AnsRecvWatchadList, ReceiveCall);

    public bool ReqRegisterCouponSerial(string szSerial, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Couponserial,
        (idx, token) => new REQ_REGISTERCOUPONSERIAL { UserIdx = idx, szToken = token, szSerial = szSerial },
        AnsRegisterCouponSerial, ReceiveCall);

    private static IRecv AnsProductList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PRODUCTLIST>();
        var products = reader.ReadList<PRODUCT_INFO>(ans.ProductInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SProductListRecv.Create(ans.Rtn, products);
    }

    private static IRecv AnsProductPurchase(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PRODUCTPURCHASE>();
        var reward = ReadReward(reader, 0, 0, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Apply(reward);
        // "Success with information" means that this purchase has started a new limit period.
        var refreshTime = ans.Rtn == SUCCESS_WITHINFO ? ans.PurchasedTime : ans.RefreshTime;
        return SProductPurchaseRecv.Create(ans.Rtn, ans.ProductRefId, ans.PurchasedCount, ans.PurchasedTime, refreshTime, reward);
    }

    private static IRecv AnsRecvWatchadReward(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RECVWATCHADREWARD>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            InGroup((player, group) =>
            {
                player.UpdateAssets(reward, group);
                player.UpdateAdInfo((EWATCHAD_TYPE)ans.Type, ans.Count, ans.MaxCount, ans.Time, ans.RewardTime, ans.Reward);
            });
            Bus.Send(Message.AD_WATCH_LIST);
        }
        return SAssetRecv.Create(ans.Rtn, reward);
    }

    private static IRecv AnsRecvWatchadList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_WATCHADLIST>();
        if (reader.IsShort || !IsSuccess(ans.Rtn))
            return Cut(ans.Rtn);
        var list = reader.ReadList<WATCHAD_INFO>(ans.InfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        foreach (var info in list)
            Local?.UpdateAdInfo((EWATCHAD_TYPE)info.Type, info.Count, info.MaxCount, info.Time, info.RewardTime, 0);
        Bus.Send(Message.AD_WATCH_LIST);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsRegisterCouponSerial(byte[] data)
    {
        if (!Read<ANS_REGISTERCOUPONSERIAL>(data, out var ans))
            return Cut(ans.Rtn);
        var notice = ans.Rtn switch
        {
            2000 => "COUPON_INVALID",
            2001 => "COUPON_REDUNDANT_SERIAL",
            >= 2002 and <= 2004 => "COUPON_USED_SERIAL",
            _ => null,
        };
        if (notice is not null)
            DialogManager.Notice(notice);
        return SRecv.Create(ans.Rtn);
    }
}
