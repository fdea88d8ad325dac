using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>A general-store offer, paid in game currency.</summary>
public struct GENERALPRODUCT_INFO
{
    [Text(REF_ID_SIZE)] public string RefId, ArticleRefId;
    public uint Count, PaymentValue;
    // EPOINT_TYPE
    public byte PaymentType, Purchased, IsHot, DiscountRate;
}

/// <summary>A store product with its texts, price and purchase limits.</summary>
public struct PRODUCT_INFO
{
    [Text(REF_ID_SIZE)] public string ProductRefId, Category, Article, szName, Comment, Image, Iap_aos;
    [Text(REF_ID_SIZE)] public string Iap_ios;
    [Text(TIME_SIZE)] public string PurchasedTime, RefreshTime;
    public uint PurchasedCount, Alignment, Count;
    public double PaymentValue;
    // minutes between two purchases
    public uint PurchaseInterval;
    // length of a daily limit period in days
    public uint PurchaseLimitValue;
    // purchases in a period, 0 for any number
    public uint PurchaseMax;
    public byte IsSpecial;
    // EPOINT_TYPE
    public byte PaymentType;
    // EPURCHASE_LIMIT_TYPE
    public byte PurchaseLimitType, IsHot, DiscountRate;
}
