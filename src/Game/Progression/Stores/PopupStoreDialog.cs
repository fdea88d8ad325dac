/*
 * Shows the products handed to Open on a fixed set of cards. Open stores them in the dialog, and
 * OnPrepareToOpen places them, so the fields must be set before it runs. The choice to hide the
 * popup is saved per product type as a date, which Open compares with today.
 */
using System.Globalization;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Offers up to three products. The player can hide it until the next day.</summary>
public class PopupStoreDialog : StoreBaseDialog
{
    private const string DateForm = "yyyy-MM-dd";

    private IReadOnlyList<Store.Product>? m_offered;
    private string m_offeredType = "";
    private ProductInfo[] m_productInfoArray = [];
    private float m_xPos = 208;

    public static void Open(string productType, IReadOnlyList<Store.Product> productList)
    {
        // A saved date of today stops the popup. An older date, or text that is not in DateForm,
        // lets it open.
        var stopped = Prefs.GetString(Prefs.Type.StorePopup, productType);
        if (DateTime.TryParseExact(stopped, DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) && UCTime.IsToday(date))
            return;
        if (DialogManager.Open<PopupStoreDialog>("POPUP_STORE_DIALOG") is { } dialog)
            (dialog.m_offered, dialog.m_offeredType) = (productList, productType);
    }

    public void OnSelectedStopViewing()
    {
        if (Toggle.Current is not { } toggle || m_offeredType.Length == 0)
            return;
        if (toggle.Value)
            Prefs.SetString(Prefs.Type.StorePopup, m_offeredType, UCTime.Now.ToString(DateForm, CultureInfo.InvariantCulture));
        else
            Prefs.Delete(Prefs.Type.StorePopup, m_offeredType);
    }

    /// <summary>Places the cards. The first of three products is in the middle.</summary>
    public void SetProductList()
    {
        // With m_xPos at 208, two cards stand at -104 and 104, and three at 0, -208 and 208.
        // Products after the third get no place.
        float[] places = m_offered?.Count switch { null or 0 => [], 1 => [0], 2 => [-m_xPos / 2, m_xPos / 2], _ => [0, -m_xPos, m_xPos] };
        for (var i = 0; i < places.Length && i < m_productInfoArray.Length; i++)
        {
            m_productInfoArray[i].Node.Position = new Vector3(places[i], 0, 0);
            SetProduct(m_productInfoArray[i], m_offered![i]);
        }
    }

    public void SetProduct(ProductInfo productInfo, Store.Product product)
    {
        productInfo.Node.SetActive(true);
        productInfo.SetProduct(product);
    }

    /// <summary>
    /// Left empty so that a list from the base class does not replace the offered products.
    /// </summary>
    protected override void UpdateList(IReadOnlyList<Store.Product> productList) { }

    protected override void OnPurchased()
    {
        base.OnPurchased();
        Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Cards without a product stay hidden, since only SetProduct shows them.
        foreach (var card in m_productInfoArray)
            card.Node.SetActive(false);
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        SetProductList();
    }
}
