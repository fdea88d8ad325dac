/*
 * Redeems a code once for each player: Register checks that it is known, unused and still valid,
 * notes it in CouponState and mails its articles.
 */
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.Stores;

[Stored("CouponState")]
public sealed class CouponState
{
    public List<string> Used = [];
}

/// <summary>Requests for the codes of "content/server/coupons.txt". Their articles come by mail.</summary>
public static class CouponRequests
{
    private const ushort Unknown = 2000;
    private const ushort UsedBefore = 2001;
    private const ushort Expired = 2002;

    [Request<ANS_REGISTERCOUPONSERIAL>(EHttpVer.POST, HttpNetworkManager.Cmd_Couponserial)]
    public static byte[] Register(Call call)
    {
        var serial = call.Read<REQ_REGISTERCOUPONSERIAL>().szSerial.Trim();
        // A code can have several lines, one for each article. Case is ignored here, so the first
        // line's spelling is what gets stored and compared as used.
        var gifts = ServerContent.Sheet("coupons.txt").FindAll(line => line["code"].Equals(serial, StringComparison.OrdinalIgnoreCase));
        Refusal.Unless(gifts.Count > 0, Unknown);
        var used = call.My<CouponState>().Used;
        Refusal.Unless(!used.Contains(gifts[0]["code"]), UsedBefore);
        // An empty date means no expiry; otherwise the code works until the last second of that
        // day.
        Refusal.Unless(gifts[0]["until"].Length == 0 || ServerClock.Parse(gifts[0]["until"] + " 23:59:59") >= call.Server.Clock.SystemTime, Expired);
        used.Add(gifts[0]["code"]);
        foreach (var gift in gifts)
            Mailbox.Post(call, Mailbox.Write(call, "MAIL_COUPON", gift["article"], gift.Number("amount")));
        return Answer.Of(default(ANS_REGISTERCOUPONSERIAL));
    }
}
