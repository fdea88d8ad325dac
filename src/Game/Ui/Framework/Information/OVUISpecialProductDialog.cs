using System.Globalization;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows a special offer.</summary>
public class OVUISpecialProductDialog : StoreBaseDialog
{
    private const string Shown = "SPECIAL_PRODUCT", Form = "yyyy-MM-dd HH:mm:ss";

    private OVUIURLImage? m_productImage;
    private Store.Product? m_limitedProduct;

    /// <summary>Whether the offer may be shown. It is false during the hour of the day in which the offer was last shown.</summary>
    public static bool IsAvailable =>
        !DateTime.TryParseExact(Prefs.GetString(Prefs.Type.Server, Shown), Form, CultureInfo.InvariantCulture, DateTimeStyles.None, out var last) || last.Hour != UCTime.Now.Hour;

    public bool UpdateProduct()
    {
        if (m_productList.Count == 0)
            return false;
        m_limitedProduct = m_productList[0];
        m_productList.RemoveAt(0);
        return true;
    }

    /// <summary>The offer is only shown.</summary>
    public void OnSelectedBuy() { }

    protected override void UpdateList(IReadOnlyList<Store.Product> products) { }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateProduct();
        m_productImage.OrNull()?.UpdateImage();
        Prefs.SetString(Prefs.Type.Server, Shown, UCTime.Now.ToString(Form, CultureInfo.InvariantCulture));
    }
}
