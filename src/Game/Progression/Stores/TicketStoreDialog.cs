/*
 * Shows the products of one ticket category on a fixed set of cards. Open passes the category
 * through the static Category, which the base reads on creation; the base then calls UpdateList to
 * fill the cards, and FetchMissing loads products if the store has none for today.
 */
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Sells tickets of one kind.</summary>
public class TicketStoreDialog : StoreBaseDialog
{
    private ProductInfo[] m_productInfoArray = [];

    public static TicketStoreDialog? Open(ETICKET_TYPE type) => Open(type.ToString());

    public static TicketStoreDialog? Open(string category)
    {
        Category = category;
        // Asked before opening, since afterwards it would be true either way. A dialog that was
        // already open is past OnCreate and needs SetCategory.
        var isOpen = DialogManager.IsOpen("TICKET_STORE_DIALOG");
        var dialog = DialogManager.Open<TicketStoreDialog>("TICKET_STORE_DIALOG");
        if (isOpen)
            dialog?.SetCategory(category);
        return dialog;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        HideCards();
    }

    protected override void OnStart()
    {
        base.OnStart();
        FetchMissing();
    }

    protected override void UpdateList(IReadOnlyList<Store.Product> productList)
    {
        HideCards();
        // Products beyond the number of cards are not shown.
        for (var i = 0; i < productList.Count && i < m_productInfoArray.Length; i++)
        {
            m_productInfoArray[i].Node.SetActive(true);
            m_productInfoArray[i].SetProduct(productList[i]);
        }
    }

    protected override void UpdateCards() => Array.ForEach(m_productInfoArray, card => card.UpdateInfo());

    protected override void OnPurchased()
    {
        base.OnPurchased();
        Close();
    }

    private void HideCards()
    {
        foreach (var card in m_productInfoArray)
            card.Node.SetActive(false);
    }
}
