/*
 * Shows the products of one mode's token shop together with the player's balance of that token.
 * Open names the category, the base selects it, and the overrides here pass its products to the
 * list panel and print the balance. The table of shops links each category to its token in both
 * directions.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The shop for the tokens of one mode.</summary>
public class TokenShopDialog : StoreBaseDialog
{
    private static readonly (string Category, EPOINT_TYPE Token)[] s_shops =
    [
        ("PVP", EPOINT_TYPE.PVP_POINTS), ("SURVIVAL", EPOINT_TYPE.SUR_POINTS), ("RVR", EPOINT_TYPE.RVR_POINTS), ("SIEGEWAR", EPOINT_TYPE.SGW_POINTS),
    ];

    private Sprite? m_curPointSprite;
    private Label? m_curPointLabel;
    private ProductListPanel? m_productListPanel;

    /// <summary>
    /// A token without a shop finds the default tuple, whose Category is null, so the empty
    /// category is passed on.
    /// </summary>
    public static void Open(EPOINT_TYPE type) => Open(Array.Find(s_shops, shop => shop.Token == type).Category ?? "");

    public static void Open(string category)
    {
        Category = category;
        var isOpen = DialogManager.IsOpen("TOKEN_SHOP_DIALOG");
        var dialog = DialogManager.Open<TokenShopDialog>("TOKEN_SHOP_DIALOG");
        if (isOpen)
            dialog?.SetCategory(category);
        IgawrksManager.Retention("pvp_shop_close");
    }

    public override void SetCategory(string category)
    {
        // Cleared first, because the base call fills the panel again through UpdateList.
        m_productListPanel.OrNull()?.ClearList();
        base.SetCategory(category);
    }

    protected override void OnStart()
    {
        base.OnStart();
        FetchMissing();
    }

    protected override void UpdateList(IReadOnlyList<Store.Product> productList)
    {
        base.UpdateList(productList);
        m_productListPanel.OrNull()?.ShowNextFrame(m_productList);
    }

    protected override void UpdateCards() => m_productListPanel.OrNull()?.UpdateInfo();

    protected override void OnUpdatePoints()
    {
        base.OnUpdatePoints();
        // An unknown category also yields the default tuple; the null check then leaves the label
        // and sprite as they were.
        if (Array.Find(s_shops, shop => shop.Category == m_categoryType) is not { Category: not null } shop)
            return;
        m_curPointLabel.PrintNumber(PlayerManager.LocalPlayer?.GetAsset(shop.Token) ?? 0);
        if (m_curPointSprite.Alive())
            m_curPointSprite.Name = shop.Token.ToString();
    }
}
