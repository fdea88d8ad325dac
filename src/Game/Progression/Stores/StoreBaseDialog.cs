using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The base of all store screens, with categories, the player's balance and products.</summary>
public abstract class StoreBaseDialog : Dialog
{
    public sealed class CategoryInfo
    {
        public string m_category = "";
        public Toggle? m_toggle;
    }

    /// <summary>The category shown first, unless <see cref="Category"/> names another one.</summary>
    protected string m_categoryType = "";
    protected Store.Category? m_category;
    protected readonly List<Store.Product> m_productList = [];

    private CategoryInfo[] m_categoryInfo = [];

    /// <summary>The category at which the next store dialog opens.</summary>
    public static string Category { get; set; } = "";

    /// <summary>Shows a category and selects its tab.</summary>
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

    /// <summary>Called by the button of a product's card.</summary>
    public void OnPurchase(object? go)
    {
        if ((go as Node)?.GetAbove<ProductInfo>() is not { Product: { } product })
            return;
        if (product.IsPurchasable)
            DialogManager.Open<PurchaseDialog>("PURCHASE_DIALOG")?.SetProduct(product, false);
        else
            DialogManager.Notice("CAN_NOT_PURCHASE_NOW");
    }

    /// <summary>Shows the products of the chosen category.</summary>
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
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, () => ServerCall.Quietly(RefreshProducts)); // the daily limits start again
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

    /// <summary>Updates the cards after their products have changed.</summary>
    protected virtual void UpdateCards() { }

    /// <summary>Fetches the products if that failed when the lobby opened, since the shop would stay empty, and those of a new day.</summary>
    protected void FetchMissing()
    {
        if (Manager.GetSystem<Store>() is { IsEmpty: true })
            RefreshProducts();
    }

    /// <summary>Fetches the products again, because their limits have been reset.</summary>
    private void RefreshProducts()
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
