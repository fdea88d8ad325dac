using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The card of a product: its content, its price and how often it can still be bought.</summary>
public sealed class ProductInfo : Component
{
    private ManagedUITexture? m_iconTexture;

    /// <summary>Describes the product's content when clicked.</summary>
    private ArticleInfo? m_articleInfo;
    private Label? m_labelName, m_labelComment, m_limitLabel, m_countLabel;
    private Cost? m_priceInfo;
    private Node? m_freeObject, m_soldOutObject;

    /// <summary>The buy button. It is dimmed while the product is sold out, and says so when it is pressed.</summary>
    private Node? m_purchaseButton;

    /// <summary>Says on a product that is sold out when its next day begins.</summary>
    private DayEnd? m_dayEnd;
    private ProgressBar? m_slider;
    private Label? m_labelHot, m_labelDiscountRate;

    /// <summary>True while the card counts down to the next possible purchase.</summary>
    private bool m_needCooling;
    private long m_shownSecond;

    public Store.Product? Product { get; private set; }

    public void SetProduct(Store.Product product)
    {
        Product = product;
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        if (Product is not { } product)
            return;
        if (product.Image.Length > 0)
            m_iconTexture.OrNull()?.SetTexture("store", product.Image);
        if (m_articleInfo.Alive() && ArticleTable.Instance.Find(product.Article) is { } article)
            m_articleInfo.SetArticle(article, product.Count);
        m_labelName.PrintOrHide(product.Name);
        m_labelComment.PrintOrHide(product.Comment);
        var isSoldOut = product.PurchaseLimitMax > 0 && product.PurchasedCount >= product.PurchaseLimitMax && !product.IsPurchasable;
        m_soldOutObject.Reveal(isSoldOut);
        if (m_purchaseButton.OrNull()?.Get<Widget>() is { } button)
            button.Tint = isSoldOut ? new Color(0.45f, 0.45f, 0.45f) : Color.White;
        var isFree = product.PaymentType == EPOINT_TYPE.FREE;
        m_priceInfo.Reveal(!isFree);
        if (!isFree)
            m_priceInfo.OrNull()?.SetCost(product.PaymentValue, product.PaymentType);
        m_freeObject.Reveal(isFree);
        m_countLabel.PrintOrHide(product.Count > 1 ? Utils.Format("{0:n0}", product.Count) : "");
        m_labelHot.Reveal(product.PLProduct.isHot);
        m_labelDiscountRate.PrintOrHide(product.PLProduct.discountRate != 0 ? Utils.Format("{0}%▼", product.PLProduct.discountRate) : "");
        m_needCooling = UpdateLimit(product);
        m_dayEnd.Reveal(!m_needCooling && product is { PurchaseLimitType: EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_DAILY, PurchaseLimitValue: 1 });
    }

    protected override void OnCreate()
    {
        Bus.Listen<Store.Product>(Message.STORE_UPDATE_PRODUCT_INFO, OnProductChanged);
        Bus.Listen(Message.SYSTEM_NEW_DAY, UpdateInfo);
    }

    protected override void OnUpdate()
    {
        if (!m_needCooling || m_shownSecond == UCTime.NowDateTime2UnixTimestamp() || Product is not { } product)
            return;
        m_shownSecond = UCTime.NowDateTime2UnixTimestamp();
        m_needCooling = UpdateLimit(product);
    }

    private void OnProductChanged(Store.Product changed)
    {
        if (changed.Id == Product?.Id)
            UpdateInfo();
    }

    /// <summary>Shows the time until the next possible purchase, or else the purchases left. Returns true while the time runs.</summary>
    private bool UpdateLimit(Store.Product product)
    {
        uint count = product.PurchasedCount, most = product.PurchaseLimitMax, left = most - Math.Min(count, most);
        if (product.PurchaseInterval > 0 && product.LastPurchasedTime.Length > 0)
        {
            // The server's time of the purchase may be slightly ahead of the game's clock.
            var interval = product.PurchaseInterval * 60d;
            var seconds = Math.Min(interval, (UCTime.Parse(product.LastPurchasedTime).AddMinutes(product.PurchaseInterval) - UCTime.Now).TotalSeconds);
            // A product that is sold out returns with the next day, unless its interval ends even later.
            if (seconds > (most > 0 && left == 0 ? UCTime.CalcRemainedSecondsToMidnight() : 0))
            {
                m_limitLabel.PrintOrHide(TextTable.Localization("WAITING_TIME_FOR_PURCHASE") + TextTable.MakeTimeText(seconds));
                m_slider.Fill((float)(seconds / interval));
                return true;
            }
        }
        if (product.PurchaseLimitType == EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_NONE && (int)most <= 0)
        {
            m_limitLabel.PrintOrHide("");
            return false;
        }
        m_limitLabel.PrintOrHide(product.PurchaseLimitType switch
        {
            EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_DAILY when product.PurchaseLimitValue > 1 =>
                TextTable.Format("STORE_PURCHASE_LIMIT_PER_DAYS", product.PurchaseLimitValue, count, most, left),
            EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_DAILY => TextTable.Format("STORE_PURCHASE_LIMIT_PER_DAY", count, most, left),
            EPURCHASE_LIMIT_TYPE.PURCHASE_LIMIT_MONTHLY => TextTable.Format("STORE_PURCHASE_LIMIT_PER_MONTH", count, most, left),
            _ => TextTable.Format("STORE_PURCHASE_LIMIT_PER_ACCOUNT", count, most, left),
        });
        m_slider.Fill(most > 0 ? 1 - (float)count / most : 1);
        return false;
    }
}
