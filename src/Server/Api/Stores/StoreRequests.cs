/*
 * Sells the products of a text sheet and enforces their limits for each player. List and Purchase
 * both combine the shared s_products with the player's PurchaseState, and both use IsOver to see
 * whether a limit's period has passed. List only shows the counters as they stand today, while
 * Purchase stores the start of a new period. Decals that the player already owns are refused.
 */
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Stores;

/// <summary>How many of each limited product a player has bought in the current period.</summary>
[Stored("PurchaseState")]
public sealed class PurchaseState
{
    public sealed class Purchases
    {
        /// <summary>
        /// Purchases since Begun, not in total, when the product's limit has a period.
        /// </summary>
        public uint Count;

        /// <summary>The time of the last purchase.</summary>
        public DateTime Last;

        /// <summary>The day on which the period began.</summary>
        public DateOnly Begun;
    }

    public Dictionary<string, Purchases> Products = [];
}

/// <summary>Requests for the products of "content/server/products.txt".</summary>
public static class StoreRequests
{
    /// <summary>One mileage point for every 10 cash points spent.</summary>
    private const uint CashForMileage = 10;

    /// <summary>
    /// The list is built once and serves all players, so a player's counters must not be written
    /// into its entries. A period other than "day" or "month" means that the limit never starts
    /// again. The column "mark" supplies both the hot sign and the discount.
    /// </summary>
    private static readonly List<PRODUCT_INFO> s_products = ServerContent.Sheet("products.txt").ConvertAll(line => new PRODUCT_INFO
    {
        ProductRefId = line["id"],
        Category = line["category"],
        Article = line["article"],
        szName = "PRODUCT_" + line["id"],
        Comment = "PRODUCT_" + line["id"] + "_NOTE",
        Image = "store-" + line["picture"],
        Count = line.Number("count"),
        PaymentValue = line.Number("price"),
        PaymentType = (byte)Enum.Parse<EPOINT_TYPE>(line["currency"]),
        PurchaseMax = line.Number("limit"),
        PurchaseLimitType = (byte)(line["period"] switch
        {
            "day" => EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_DAILY,
            "month" => EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_MONTHLY,
            _ => EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_NONE,
        }),
        PurchaseLimitValue = 1,
        PurchaseInterval = line.Number("pause"),
        IsHot = line["mark"] == "hot" ? (byte)1 : (byte)0,
        IsSpecial = line["card"] == "large" ? (byte)1 : (byte)0,
        DiscountRate = (byte)line.Number("mark"),
    });

    [Request<ANS_PRODUCTLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_ProductList)]
    public static byte[] List(Call call)
    {
        var state = call.My<PurchaseState>();
        return Answer.Of(default(ANS_PRODUCTLIST), s_products.Select((product, index) =>
        {
            product.Alignment = (uint)index;
            if (IsOwnedDecal(call, product))
                product.PurchasedCount = product.PurchaseMax;
            // A product without a purchase record is sent without purchase times.
            if (!state.Products.TryGetValue(product.ProductRefId, out var bought))
                return product;
            (product.PurchasedCount, product.PurchasedTime, product.RefreshTime) = (bought.Count, ServerClock.Text(bought.Last), Text(bought.Begun));
            // The stored count stays as it is; it is only shown as 0 until the next purchase
            // begins the new period.
            if (IsOver((EPURCHASE_LIMIT_TYPE)product.PurchaseLimitType, bought.Begun, call.Today))
                product.PurchasedCount = 0;
            return product;
        }).ToList());
    }

    /// <summary>Sells a product. The answer is 1 when a new period of the product's limit has begun.</summary>
    [Request<ANS_PRODUCTPURCHASE>(EHttpVer.POST, HttpNetworkManager.Cmd_PurchaseProduct)]
    public static byte[] Purchase(Call call)
    {
        var id = call.Read<REQ_PRODUCTPURCHASE>().ProductRefId;
        var product = s_products.Find(p => p.ProductRefId == id);
        // Find returns a default value for an unknown id, so the comparison of ids is what refuses
        // it.
        Refusal.Unless(product.ProductRefId == id && !IsOwnedDecal(call, product));
        var products = call.My<PurchaseState>().Products;
        if (!products.TryGetValue(id, out var bought))
            products.Add(id, bought = new PurchaseState.Purchases());

        // The pause is counted in minutes. A new record has the earliest possible date as Last, so
        // a first purchase does not wait. A clock that was set back counts as 0 minutes.
        var passed = Math.Max(0, (call.Now - bought.Last).TotalMinutes);
        // A new record has no first day yet and so begins a period even when the product has no
        // periodic limit.
        var isNew = bought.Begun == default || IsOver((EPURCHASE_LIMIT_TYPE)product.PurchaseLimitType, bought.Begun, call.Today);
        // Last is kept, so the pause between two purchases also holds across the start of a new
        // period.
        if (isNew)
            (bought.Count, bought.Begun) = (0, call.Today);
        // A PurchaseMax of 0 means no limit. With a limit of 3, the third purchase finds a count
        // of 2 and passes, and the fourth is refused.
        Refusal.Unless(passed >= product.PurchaseInterval && (product.PurchaseMax == 0 || bought.Count < product.PurchaseMax));
        bought.Count++;
        bought.Last = call.Now;

        var delivery = new Delivery(call);
        var price = (uint)product.PaymentValue;
        delivery.Pay((EPOINT_TYPE)product.PaymentType, price);
        // Only cash purchases earn mileage, and the remainder is dropped: a price of 95 gives 9
        // points.
        if (product.PaymentType == (byte)EPOINT_TYPE.CASH_POINTS)
            delivery.Give(nameof(EPOINT_TYPE.MILEAGE), price / CashForMileage);
        delivery.GiveChosen(product.Article, product.Count);
        return Answer.Of(
            new ANS_PRODUCTPURCHASE
            {
                ProductRefId = id,
                PurchasedTime = ServerClock.Text(bought.Last),
                RefreshTime = Text(bought.Begun),
                PurchasedCount = bought.Count,
                Rtn = isNew ? DEF.SUCCESS_WITHINFO : DEF.SUCCESS,
            },
            delivery.Lists);
    }

    /// <summary>Of each decal a captain has one, wherever it came from: another would be paid for nothing.</summary>
    private static bool IsOwnedDecal(Call call, in PRODUCT_INFO product)
    {
        // A lambda cannot capture an "in" parameter, so the article is copied first.
        var article = product.Article;
        return call.My<DecalState>().All.Exists(decal => decal.RefId == article);
    }

    private static string Text(DateOnly day) => ServerClock.Text(day.ToDateTime(default));

    /// <summary>
    /// Periods follow the calendar, not the time passed: a monthly limit used on the last day of a
    /// month is free again the next day. Counting months as year * 12 + month also works across
    /// years: December 2023 gives 24288 and January 2024 gives 24289.
    /// </summary>
    private static bool IsOver(EPURCHASE_LIMIT_TYPE period, DateOnly begun, DateOnly today) => period switch
    {
        EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_DAILY => today > begun,
        EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_MONTHLY => (today.Year * 12) + today.Month > (begun.Year * 12) + begun.Month,
        _ => false,
    };
}
