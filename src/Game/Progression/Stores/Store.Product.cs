/*
 * Wraps one server record of a product and adds a readable name and the check whether it can be
 * bought now. The store's category creates the object once and hands newer records to Update, so
 * screens keep the same object while the record behind it changes. After a purchase, the longer
 * Update writes the server's answer into the held record. Most properties read straight through to
 * that record; Name is stored, so both updates end with UpdateReference.
 */
using OVMod.Data;

namespace OVMod.SubSystem;

public sealed partial class Store
{
    /// <summary>A product, and how often the player has bought it in its current period.</summary>
    public sealed class Product
    {
        public Product(SProduct record)
        {
            PLProduct = record;
            UpdateReference();
        }

        public SProduct PLProduct { get; private set; }

        public string Name { get; private set; } = "";

        public string Id => PLProduct.productRefId;

        public string Category => PLProduct.category;

        public string Article => PLProduct.article;

        public string Comment => PLProduct.comment.Length > 0 ? TextTable.Localization(PLProduct.comment) : "";

        public string Image => PLProduct.image;

        public string LastPurchasedTime => PLProduct.purchasedTime;

        public string LastRefreshTime => PLProduct.refreshTime;

        public uint PurchasedCount => PLProduct.purchasedCount;

        public uint Alignment => PLProduct.alignment;

        public uint Count => PLProduct.count;

        public double PaymentValue => PLProduct.paymentValue;

        public EPOINT_TYPE PaymentType => PLProduct.paymentType;

        public uint PurchaseInterval => PLProduct.purchaseInterval;

        public uint PurchaseLimitValue => PLProduct.purchaseLimitValue;

        public uint PurchaseLimitMax => PLProduct.purchaseMax;

        public EPURCHASE_LIMIT_TYPE PurchaseLimitType => PLProduct.purchaseLimitType;

        public bool IsSpecialType => PLProduct.isSpecial;

        /// <summary>True when the interval and the limit allow a purchase now.</summary>
        public bool IsPurchasable
        {
            get
            {
                // The interval since the last purchase must have passed first, even for a product
                // without a limit.
                if (!UCTime.IsOverMinutes(LastPurchasedTime, PurchaseInterval))
                    return false;
                // A maximum of 0 means no limit. With a maximum of 3, a count of 2 passes here,
                // while a count of 3 goes on to the switch.
                if ((int)PurchaseLimitMax < 1 || PurchasedCount < PurchaseLimitMax)
                    return true;
                // The limit is used up, so only a new period allows a purchase. The daily type
                // takes its number of days from PurchaseLimitValue; the monthly type ignores that
                // value.
                return PurchaseLimitType switch
                {
                    EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_NONE => false,
                    EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_DAILY => UCTime.IsOverDays(LastRefreshTime, PurchaseLimitValue),
                    EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_MONTHLY => UCTime.IsOverMonth(LastRefreshTime),
                    _ => true,
                };
            }
        }

        public void Update(SProduct record)
        {
            PLProduct = record;
            UpdateReference();
        }

        /// <summary>Takes over the values that the server sends after a purchase.</summary>
        public void Update(string productRefId, string purchasedTime, string refreshTime, uint purchasedCount)
        {
            if (productRefId == Id)
            {
                PLProduct.purchasedTime = purchasedTime;
                // An empty refresh time keeps the old one, from which IsPurchasable measures the
                // period.
                if (refreshTime.Length > 0)
                    PLProduct.refreshTime = refreshTime;
                PLProduct.purchasedCount = purchasedCount;
            }
            UpdateReference();
        }

        /// <summary>Reads the article again. A product without a name has the name of its article.</summary>
        public void UpdateReference()
        {
            // When there is neither a name nor a known article, Name keeps its earlier value,
            // which is empty at first.
            if (PLProduct.name.Length > 0)
                Name = TextTable.Localization(PLProduct.name);
            else if (ArticleTable.Instance.Find(Article) is { } article)
                Name = article.Name;
        }

        public override bool Equals(object? other) => other is Product product && product.Id.Equals(Id, StringComparison.OrdinalIgnoreCase);

        /// <summary>
        /// Must ignore case just as Equals does, or equal products could land in different hash
        /// buckets.
        /// </summary>
        public override int GetHashCode() => StringComparer.OrdinalIgnoreCase.GetHashCode(Id);
    }
}
