/*
 * Keeps a set of random offers for each player and replaces it at fixed hours of the day. List,
 * Refresh and Purchase all get the set through Current, which draws a new one when the stored one
 * has run out. Refresh replaces the set early but leaves its end time alone. Purchase finds an
 * offer by the id it got when it was drawn, so an offer that has been replaced can no longer be
 * bought.
 */
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Stores;

/// <summary>
/// A player's current offers, each of which can be bought once, until when they are valid, and the number of paid refreshes
/// meanwhile.
/// </summary>
[Stored("OfferState")]
public sealed class OfferState
{
    public List<GENERALPRODUCT_INFO> Offers = [];
    public DateTime Until;
    public uint Refreshes;
}

/// <summary>Requests for the black market. Its offers are drawn from "content/server/offers.txt".</summary>
public static class GeneralStoreRequests
{
    private const int OffersAtOnce = 8;
    private const int HoursBetween = 4;

    private static readonly List<Dictionary<string, string>> s_wares = ServerContent.Sheet("offers.txt");

    [Request<ANS_GENERALPRODUCTLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_GeneralProductList)]
    public static byte[] List(Call call)
    {
        var state = Current(call);
        return Answer.Of(new ANS_GENERALPRODUCTLIST { RefreshLeftTime = Left(call, state), RefreshCount = state.Refreshes }, state.Offers);
    }

    /// <summary>Draws new offers before the old ones expire, for crystals or for a watched video.</summary>
    [Request<ANS_GENERALPRODUCTRESET>(EHttpVer.DELETE, HttpNetworkManager.Cmd_GeneralProductList)]
    public static byte[] Refresh(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_GENERAL_STORE");
        var isPaid = call.Read<REQ_GENERALPRODUCTRESET>().bCash != 0;
        // Current comes before the limit check, because it sets Refreshes back to 0 when the old
        // offers have expired.
        var state = Current(call);
        List<POINT_INFO> points = [];
        if (isPaid)
        {
            Refusal.Unless(state.Refreshes < Settings.Number("GENERAL_STORE_MAX_REFRESH", 10));
            // The price depends on the refreshes paid for so far, so the first one is priced with
            // 0. The count may only go up afterwards.
            points = call.My<Wallet>().Pay(EPOINT_TYPE.CASH_POINTS, Prices.MarketRefresh(state.Refreshes));
            state.Refreshes++;
        }
        else
        {
            // Videos have their own daily limit and pause in AdState and do not add to Refreshes.
            AdState.Current(call).Watch(EWATCHAD_TYPE.WATCHAD_TYPE_RESETGENERALPRODUCT, call.Now);
        }

        state.Offers = Draw(call);
        return Answer.Of(new ANS_GENERALPRODUCTRESET { RefreshLeftTime = Left(call, state), RefreshCount = state.Refreshes }, points, state.Offers);
    }

    [Request<ANS_GENERALPRODUCTPURCHASE>(EHttpVer.POST, HttpNetworkManager.Cmd_PurchaseGeneralProduct)]
    public static byte[] Purchase(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_GENERAL_STORE");
        var id = call.Read<REQ_GENERALPRODUCTPURCHASE>().ProductId;
        var state = Current(call);
        var at = state.Offers.FindIndex(o => o.RefId == id);
        Refusal.Unless(at >= 0, DEF.DB_NODATA);
        Refusal.Unless(state.Offers[at].Purchased == 0);
        var offer = state.Offers[at];
        var delivery = new Delivery(call);
        delivery.Pay((EPOINT_TYPE)offer.PaymentType, offer.PaymentValue);
        delivery.GiveChosen(offer.ArticleRefId, offer.Count);
        // The expression makes a changed copy, which has to go back into the list for the offer to
        // count as bought.
        state.Offers[at] = offer with { Purchased = 1 };
        return Answer.Of(new ANS_GENERALPRODUCTPURCHASE { ProductId = id }, delivery.Lists);
    }

    private static OfferState Current(Call call)
    {
        var state = call.My<OfferState>();
        if (state.Until > call.Now)
            return state;
        state.Offers = Draw(call);
        state.Refreshes = 0;
        // The end is the next multiple of 4 hours: at 13:20, (13 / 4 + 1) * 4 gives 16:00. From
        // 20:00 on it gives 24, which is midnight of the next day.
        state.Until = call.Now.Date.AddHours((call.Now.Hour / HoursBetween + 1) * HoursBetween);
        return state;
    }

    /// <summary>
    /// Rounding up keeps the game from asking for new offers before the old ones have expired.
    /// </summary>
    private static uint Left(Call call, OfferState state) => (uint)Math.Ceiling(Math.Max(0, (state.Until - call.Now).TotalSeconds));

    private static List<GENERALPRODUCT_INFO> Draw(Call call)
    {
        var level = call.My<Profile>().Lev;
        var wares = s_wares.FindAll(w => w.Number("level") <= level);
        var offers = new List<GENERALPRODUCT_INFO>();
        // A player whose level allows fewer than 8 wares gets a shorter list.
        while (offers.Count < OffersAtOnce && wares.Count > 0)
        {
            var ware = WeightedDraw.Draw(wares, w => (int)w.Number("chance"));
            // No ware appears twice in a set. FindAll made a new list, so the shared s_wares stays
            // whole.
            wares.Remove(ware);
            var count = (uint)Dice.Now.Next((int)ware.Number("min"), (int)ware.Number("max") + 1);
            // About every third offer has a discount.
            var discount = (uint)Math.Max(0, Dice.Now.Next(-6, 4)) * 10;
            // Draws of 1, 2 and 3 become 10, 20 and 30 percent; 0 and below mean no discount.
            // Three pieces at 7 with 20 percent off cost 21 * 80 / 100 = 16, as the division
            // rounds down. The minimum of 1 keeps a cheap offer from becoming free.
            offers.Add(new GENERALPRODUCT_INFO
            {
                RefId = Ids.New(call),
                ArticleRefId = ware["article"],
                Count = count,
                PaymentValue = Math.Max(1, ware.Number("price") * count * (100 - discount) / 100),
                PaymentType = (byte)Enum.Parse<EPOINT_TYPE>(ware["currency"]),
                DiscountRate = (byte)discount,
                IsHot = discount == 30 ? (byte)1 : (byte)0,
            });
        }

        return offers;
    }
}
