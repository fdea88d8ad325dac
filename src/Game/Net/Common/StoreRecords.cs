/*
 * Turns store records into objects that the game can keep and change. Each initialiser copies one
 * value while the object is built, so nothing stays linked to the record afterwards. Both types
 * are classes: code that holds the same product shares one object and sees a change made to it in
 * place.
 */
namespace Common;

/// <summary>An offer of the general store.</summary>
public sealed class CGeneralProduct(in GENERALPRODUCT_INFO info)
{
    public string article = info.ArticleRefId;
    public uint count = info.Count;
    public string id = info.RefId;
    /// <summary>
    /// The cast does not check the number. One that the enum does not name is kept as it is and
    /// throws nothing, so code that switches on it has to allow for that.
    /// </summary>
    public EPOINT_TYPE paymentType = (EPOINT_TYPE)info.PaymentType;
    public double paymentValue = info.PaymentValue;
    public bool purchased = info.Purchased != 0;
    public bool isHot = info.IsHot != 0;
    public byte discountRate = info.DiscountRate;
}

/// <summary>A product of the store. The two times and the count are rewritten after a purchase.</summary>
public sealed class SProduct(in PRODUCT_INFO info)
{
    public string productRefId { get; set; } = info.ProductRefId;
    public string category { get; set; } = info.Category;
    public string article { get; set; } = info.Article;
    public string name { get; set; } = info.szName;
    public string comment { get; set; } = info.Comment;
    public string image { get; set; } = info.Image;
    public string iap_aos { get; set; } = info.Iap_aos;
    public string iap_ios { get; set; } = info.Iap_ios;
    /// <summary>
    /// Both times stay as the text that came in; nothing here parses or checks them.
    /// </summary>
    public string purchasedTime { get; set; } = info.PurchasedTime;
    public string refreshTime { get; set; } = info.RefreshTime;
    public uint purchasedCount { get; set; } = info.PurchasedCount;
    public uint alignment { get; set; } = info.Alignment;
    public uint count { get; set; } = info.Count;
    public double paymentValue { get; set; } = info.PaymentValue;
    public uint purchaseInterval { get; set; } = info.PurchaseInterval;
    public uint purchaseLimitValue { get; set; } = info.PurchaseLimitValue;
    public uint purchaseMax { get; set; } = info.PurchaseMax;
    public bool isSpecial { get; set; } = info.IsSpecial != 0;
    public EPOINT_TYPE paymentType { get; set; } = (EPOINT_TYPE)info.PaymentType;
    public EPURCHASE_LIMIT_TYPE purchaseLimitType { get; set; } = (EPURCHASE_LIMIT_TYPE)info.PurchaseLimitType;
    public bool isHot { get; set; } = info.IsHot != 0;
    public byte discountRate { get; set; } = info.DiscountRate;
}
