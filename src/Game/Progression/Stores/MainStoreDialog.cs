using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The main store: products for coins, crystals, friendship and mileage.</summary>
public class MainStoreDialog : StoreBaseDialog
{
    private ProductListPanel? m_productListPanel;
    private Label? m_labelGamePoints, m_labelCashPoints, m_labelFriendshipPoints, m_labelMileage;

    /// <summary>True when the lobby is to open the store after it has loaded.</summary>
    public static bool IsReserved { get; set; }

    /// <summary>Fetches the products, then opens the store at a category. The callback gets the dialog, or null if it did not open.</summary>
    public static void Open(string? category, Action<MainStoreDialog?>? callback)
    {
        if (Manager.GetSystem<Store>() is { } store)
            store.UpdateList(_ => Show(), "LIST_REFUSED");
        else
            Show();

        void Show()
        {
            // A store below other pages comes back, since it would change its category unseen.
            if (DialogManager.Instance?.GetDialog("STORE_DIALOG") is { Node.IsActive: false } hidden)
                DialogManager.Instance.ReturnTo(hidden);
            Category = category ?? "";
            var dialog = DialogManager.Open<MainStoreDialog>("STORE_DIALOG");
            if (!string.IsNullOrEmpty(category))
                dialog?.SetCategory(category);
            callback?.Invoke(dialog);
        }
    }

    public static void Open(EPOINT_TYPE type, Action<MainStoreDialog?>? callback) =>
        Open(type switch { EPOINT_TYPE.GAME_POINTS => "GOLD", EPOINT_TYPE.CASH_POINTS => "CASH", _ => null }, callback);

    public override void SetCategory(string category)
    {
        m_productListPanel.OrNull()?.ClearList();
        base.SetCategory(category);
    }

    protected override void UpdateList(IReadOnlyList<Store.Product> productList)
    {
        base.UpdateList(productList);
        m_productListPanel.OrNull()?.ShowNextFrame(m_productList);
    }

    protected override void UpdateCards() => m_productListPanel.OrNull()?.UpdateInfo();

    protected override void OnUpdatePoints()
    {
        var player = PlayerManager.LocalPlayer;
        m_labelGamePoints.PrintNumber(player?.GamePoints ?? 0);
        m_labelCashPoints.PrintNumber(player?.CashPoints ?? 0);
        m_labelFriendshipPoints.PrintNumber(player?.FriendshipPoints ?? 0);
        m_labelMileage.PrintNumber(player?.Mileage ?? 0);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        IsReserved = false;
    }
}
