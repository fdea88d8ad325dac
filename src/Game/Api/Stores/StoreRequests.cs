/*
 * Handles store products, rewarded videos and coupon codes. A Req method passes Ask a record
 * builder and the matching Ans handler, which decodes the answer, updates the local player and in
 * most cases returns a result for the caller's callback. Both video calls end with an
 * AD_WATCH_LIST message, so that listeners read the counters afresh. The coupon handler changes no
 * player data; it only shows why a code was refused.
 */
using HttpRecvData;
using OVMod.UI;

namespace OVMod.Network;

// The store, rewarded videos and coupons.
public partial class HttpNetworkManager
{
    public const string Cmd_ProductList = "productlist";
    public const string Cmd_PurchaseProduct = "purchaseproduct";
    public const string Cmd_Couponserial = "register/couponserial";
    public const string Cmd_Adreward = "watchad/reward";
    public const string Cmd_AdList = "watchad/list";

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

    /// <summary>
    /// Nothing is stored here: the products go straight into the result.
    /// </summary>
    private static IRecv AnsProductList(byte[] data) => Decode(data, (ANS_PRODUCTLIST ans, List<PRODUCT_INFO> products) => SProductListRecv.Create(ans.Rtn, products));

    private static IRecv AnsProductPurchase(byte[] data) => Decode(data, (ANS_PRODUCTPURCHASE ans, SAsset reward) =>
    {
        // The reward is applied before the result is built, so whoever gets the result finds the
        // player already up to date.
        Apply(reward);
        // "Success with information" means that this purchase has started a new limit period.
        var refreshTime = ans.Rtn == SUCCESS_WITHINFO ? ans.PurchasedTime : ans.RefreshTime;
        // In a new limit period the purchase time is passed twice, as the time of purchase and as
        // the refresh time.
        return SProductPurchaseRecv.Create(ans.Rtn, ans.ProductRefId, ans.PurchasedCount, ans.PurchasedTime, refreshTime, reward);
    });

    private static IRecv AnsRecvWatchadReward(byte[] data) => Decode(data, (ANS_RECVWATCHADREWARD ans, SAsset reward) =>
    {
        // Assets and counters change inside one group, and the list message follows only when both
        // are done.
        InGroup((player, group) =>
        {
            player.UpdateAssets(reward, group);
            player.UpdateAdInfo((EWATCHAD_TYPE)ans.Type, ans.Count, ans.MaxCount, ans.Time, ans.RewardTime, ans.Reward);
        });
        Bus.Send(Message.AD_WATCH_LIST);
        return SAssetRecv.Create(ans.Rtn, reward);
    });

    private static IRecv AnsRecvWatchadList(byte[] data) => Decode(data, (ANS_WATCHADLIST _, List<WATCHAD_INFO> list) =>
    {
        // The list has no reward value, so 0 is passed where the reward answer passes its Reward.
        // With no local player the loop changes nothing.
        foreach (var info in list)
            Local?.UpdateAdInfo((EWATCHAD_TYPE)info.Type, info.Count, info.MaxCount, info.Time, info.RewardTime, 0);
        // Sent once after the whole loop, so listeners never see a half-updated list; an empty
        // list sends it too.
        Bus.Send(Message.AD_WATCH_LIST);
    });

    /// <summary>
    /// Uses DecodeAny because the handler has to see refused answers as well.
    /// </summary>
    private static IRecv AnsRegisterCouponSerial(byte[] data) => DecodeAny(data, (ANS_REGISTERCOUPONSERIAL ans) =>
    {
        // Code 2003 gives COUPON_USED_SERIAL and a notice; 2005 gives null, and no notice is shown
        // here.
        if (CouponRefusal(ans.Rtn) is { } notice)
            DialogManager.Notice(notice);
    });

    /// <summary>The text id that says what is wrong with a gift code; null for any other reason.</summary>
    public static string? CouponRefusal(ushort code) => code switch
    {
        2000 => "COUPON_INVALID",
        2001 => "COUPON_REDUNDANT_SERIAL",
        >= 2002 and <= 2004 => "COUPON_USED_SERIAL",
        _ => null,
    };
}
