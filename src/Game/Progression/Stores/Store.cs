using System.Globalization;
using HttpRecvData;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>The products that the server sells for the game's currencies, by category.</summary>
public sealed partial class Store : Base
{
    /// <summary>Seconds for which a fetched list is used again.</summary>
    private const double SecondsValid = 1;

    private readonly OrderedDictionary<string, Category> m_categoryTable = [];

    /// <summary>The first product of each id.</summary>
    private readonly Dictionary<string, Product> m_productTable = [];
    private DateTime m_updateTime;

    public bool IsValidList => (UCTime.Now - m_updateTime).TotalSeconds < SecondsValid && UCTime.IsToday(m_updateTime);

    /// <summary>True until the day's products have been fetched.</summary>
    public bool IsEmpty => m_productTable.Count == 0 || !UCTime.IsToday(m_updateTime);

    public override void Reset()
    {
        m_categoryTable.Clear();
        m_productTable.Clear();
        m_updateTime = UCTime.Now.AddDays(-1);
    }

    /// <summary>Fetches the products. Always calls back; with false when they could not be fetched.</summary>
    /// <param name="refusalText">The text shown after a refusal; null shows none</param>
    public void UpdateList(Action<bool>? callback, string? refusalText = null)
    {
        if (IsValidList)
        {
            callback?.Invoke(true);
            return;
        }
        Logger.Trace("Store session is expired.");
        ServerCall.Load<SProductListRecv>((http, answer) => http.ReqProductList(answer), answer =>
        {
            foreach (var info in answer.Info ?? [])
                m_productTable.TryAdd(info.ProductRefId, GetCategory(info.Category).Add(new SProduct(info)));
            m_updateTime = UCTime.Now;
            Logger.Trace("Count of Product : " + m_productTable.Count);
            callback?.Invoke(true);
        }, () => callback?.Invoke(false), refusalText);
    }

    /// <summary>The category of a name. An unknown one is added and empty.</summary>
    public Category GetCategory(string categoryName)
    {
        if (!m_categoryTable.TryGetValue(categoryName, out var category))
            m_categoryTable.Add(categoryName, category = new Category(categoryName));
        return category;
    }

    /// <summary>The product of an id, in any category.</summary>
    public Product? Find(string id) => m_categoryTable.Values.Select(category => category.Find(id)).FirstOrDefault(product => product is not null);

    /// <summary>Buys a product. Calls back with the reward, or with null after a refusal.</summary>
    public void Purchase(Product product, Action<SAsset?>? callback) =>
        ServerCall.Send<SProductPurchaseRecv>((http, answer) => http.ReqProductPurchase(product.PLProduct, answer), answer =>
        {
            product.Update(answer.ProductRefId, answer.PurchasedTime, answer.RefreshTime, answer.PurchasedCount);
            Bus.Send(Message.STORE_UPDATE_PRODUCT_INFO, product);
            callback?.Invoke(answer.DataAsset);
        }, () => callback?.Invoke(null), "IAP_ERROR");

    /// <summary>True when the player meets a condition for a purchase.</summary>
    public static bool CheckConditions(string? parameter, string value)
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return false;
        if (parameter == "Stage")
            return PlayRecordManager.IsCompleted(value);
        var units = player.CharacterInventory.GetList();
        long? has = parameter switch
        {
            "LEVEL" => player.Level,
            "UNIT" => units.Count,
            "UNIT_LEVEL" => units.Select(unit => unit.Level).DefaultIfEmpty().Max(),
            "UNIT_GRADE" => units.Select(unit => unit.Reference?.Grade ?? 0).DefaultIfEmpty().Max(),
            _ => null,
        };
        return int.TryParse(value, CultureInfo.InvariantCulture, out var needed) && has >= needed;
    }

    public sealed class Category(string type)
    {
        public string CategoryType { get; } = type;

        /// <summary>The products in the order of display.</summary>
        public List<Product> ProductList { get; } = [];

        public Product? Find(string id) => ProductList.Find(product => product.Id == id);

        /// <summary>Adds or updates a product. An existing object is kept, because a screen may show it.</summary>
        public Product Add(SProduct record)
        {
            if (Find(record.productRefId) is { } known)
            {
                known.Update(record);
                return known;
            }
            var product = new Product(record);
            ProductList.Add(product);
            ProductList.Sort((a, b) => a.Alignment.CompareTo(b.Alignment));
            return product;
        }

        public void Clear() => ProductList.Clear();
    }
}
