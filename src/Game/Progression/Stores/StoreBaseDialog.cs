using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>What all store screens share: categories, what the player owns, products to buy.</summary>
public abstract class StoreBaseDialog : Dialog
{
    public sealed class CategoryInfo
    {
        public string m_category = "";
        public Toggle? m_toggle;
    }

    /// <summary>Shown at first; whoever opens a store may name another one.</summary>
    protected string m_categoryType = "";
    protected Store.Category? m_category;
    protected readonly List<Store.Product> m_productList = [];

    private CategoryInfo[] m_categoryInfo = [];

    /// <summary>The day on which the products came.</summary>
    private DateTime m_day = UCTime.Now.Date;

    /// <summary>The category on which the next store opens that is made.</summary>
    public static string Category { get; set; } = "";

    /// <summary>Shows a category; its tab follows.</summary>
    public virtual void SetCategory(string category)
    {
        m_categoryType = category;
        Array.Find(m_categoryInfo, tab => tab.m_category == category)?.m_toggle.OrNull()?.Set(true, quietly: true);
        m_category = Manager.GetSystem<Store>()?.GetCategory(category);
        OnUpdatePoints();
        UpdateList(m_category?.ProductList ?? []);
    }

    public void OnToggleCategory(object? go)
    {
        if (Toggle.Current is { Value: true } && go is Node pressed
            && Array.Find(m_categoryInfo, tab => tab.m_toggle.OrNull()?.Node.Name == pressed.Name) is { } chosen)
            SetCategory(chosen.m_category);
    }

    /// <summary>The button of a product's card.</summary>
    public void OnPurchase(object? go)
    {
        if ((go as Node)?.GetAbove<ProductInfo>() is not { Product: { } product })
            return;
        if (product.IsPurchasable)
            DialogManager.Open<PurchaseDialog>("PURCHASE_DIALOG")?.SetProduct(product, false);
        else
            DialogManager.Notice("CAN_NOT_PURCHASE_NOW");
    }

    /// <summary>Takes over the products of the category that was chosen.</summary>
    protected virtual void UpdateList(IReadOnlyList<Store.Product> productList)
    {
        m_productList.Clear();
        m_productList.AddRange(productList);
    }

    protected virtual void OnUpdatePoints() { }

    protected virtual void OnPurchased() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Category.Length > 0)
            (m_categoryType, Category) = (Category, "");
        Bus.Listen(Message.UPDATE_ASSETS, OnUpdatePoints);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_categoryInfo.Length == 0 || Array.Find(m_categoryInfo, tab => tab.m_category == m_categoryType)?.m_toggle is { Value: true })
        {
            if (m_categoryType.Length > 0)
                SetCategory(m_categoryType);
        }
        else
        {
            Array.Find(m_categoryInfo, tab => tab.m_category == m_categoryType)?.m_toggle.OrNull()?.Set(true);
        }
        OnUpdatePoints();
    }

    /// <summary>A store that stays open overnight asks again, because daily limits have begun anew.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_category is null || UCTime.Now.Date == m_day)
            return;
        m_day = UCTime.Now.Date;
        RefreshProducts();
    }

    /// <summary>Draws the cards anew after their products have changed.</summary>
    protected virtual void UpdateCards() { }

    /// <summary>For a store that shows the products that are known: limits may have begun anew since they came.</summary>
    protected void RefreshProducts()
    {
        var wasEmpty = m_category is not { ProductList.Count: > 0 };
        Manager.GetSystem<Store>()?.UpdateList(isTold =>
        {
            if (!isTold || !this.Alive())
                return;
            if (wasEmpty)
                SetCategory(m_categoryType);
            UpdateCards();
        }, wasEmpty ? "LIST_REFUSED" : null);
    }
}
