/*
 * Shows an item that somebody owns on a card and redraws parts of it when messages announce a
 * change. SetItem stores the item, slot and wanted count, then hands the catalogue row to the base
 * class; UpdateStatus and GetDesc read the stored values. The static checks decide whether the
 * mark for a possible upgrade or promotion is shown, and can be called without a card. OnCreate
 * and OnDestroy must register and remove the same listeners.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item that somebody owns. It follows the item's changes.</summary>
public partial class ItemInstanceInfo : ItemInfo
{
    protected Node? m_equipStatus, m_newInstanceMark, m_reproducibleObject, m_stack;
    protected Label? m_labelUpgrade;
    /// <summary>
    /// Kept so that UpdateStatus can print the wanted amount again; 0 when none is wanted.
    /// </summary>
    private uint m_necessaryCount;

    public Instance.Item? Item { get; private set; }

    /// <summary>The place of a unit that the item is shown for.</summary>
    public string? Slot { get; private set; }

    public void SetItem(Instance.Item? item) => SetItem(item, null, 0);

    /// <param name="count">How many are wanted or chosen of a stack; 0 shows only what there is</param>
    public void SetItem(Instance.Item? item, string? slot, uint count)
    {
        (Item, Slot, m_necessaryCount) = (item, slot, count);
        // Comes after the assignment because UpdateStatus and GetDesc work from Item, not from the
        // row alone.
        SetDBItem(item?.Reference);
    }

    /// <summary>
    /// Changes the display only: m_necessaryCount stays, so the next UpdateStatus prints the stored
    /// amount again. With 3 chosen from a stack of 10 this shows 10 and 3.
    /// </summary>
    public void SetSaleCount(uint count) => SetCount(Item?.Count ?? 0, count);

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        if (Item is not { } item)
            return;
        m_equipStatus.OrNull()?.SetActive(item.IsEquipped);
        SetCount(item.Count, m_necessaryCount);
        // An upgrade of 3 gives "+3"; at 0 the null text stands for no label.
        ShowOrHide(m_labelUpgrade, item.Upgrade > 0 ? Utils.Format("+{0}", item.Upgrade) : null);
        OnUpdateNotiTags();
        OnUpdateReprocucibleMark();
    }

    /// <summary>
    /// A technique's text depends on its upgrade, so it is made from the technique row for that
    /// step. Without such a row the base text is used.
    /// </summary>
    public override string? GetDesc() =>
        Reference is { Category: "TECHNIQUE" } row && Item is { } item && TechniqueTable.Instance.Find(row.Technique, item.Upgrade) is { } technique
            ? technique.MakeDesc(item.Upgrade)
            : base.GetDesc();

    /// <summary>A touch shows all about it.</summary>
    public void OnSelected()
    {
        if (Item is { IsVirtualItem: false } item)
            ItemInfoDialog.Show(item, null, Slot);
    }

    /// <summary>Whether the player could upgrade or promote it at once.</summary>
    public static bool IsReproducible(Instance.Item item) => IsUpgradable(item) || IsPromotable(item);

    /// <summary>
    /// The recipe is looked up by the current upgrade. If there is none, HasMaterials returns
    /// false.
    /// </summary>
    public static bool IsUpgradable(Instance.Item item) =>
        PlayerManager.LocalPlayer is { IsUnlockUpgradeSystem: true } player && HasMaterials(player, UpgradeTable.Instance.Find(item, item.Upgrade));

    /// <summary>
    /// Promotion needs the last upgrade step first: with a MaxUpgradeStep of 5, an item at 4 fails
    /// and one at 5 goes on to the material check.
    /// </summary>
    public static bool IsPromotable(Instance.Item item) =>
        PlayerManager.LocalPlayer is { IsUnlockPromoteSystem: true } player && item.Reference is { IsPromotable: true } row
        && item.Upgrade >= item.MaxUpgradeStep && HasMaterials(player, PromotionTable.Instance.Find(row.PromotionRef));

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<string>(Message.UPDATE_ITEM_STATUS, OnPointedUpdateStatus);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_ITEM_LIST, OnUpdateReprocucibleMark);
    }

    protected override void OnDestroy()
    {
        // The cast gives the method group a delegate type, as this call names no type argument.
        Bus.Unlisten(Message.UPDATE_ITEM_STATUS, (Action<string>)OnPointedUpdateStatus);
        Bus.Unlisten(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
        Bus.Unlisten(Message.UPDATE_ITEM_LIST, OnUpdateReprocucibleMark);
        base.OnDestroy();
    }

    private void OnPointedUpdateStatus(string id)
    {
        // The message reaches every listening card, so others are sorted out by id. The slot is
        // kept, while the wanted count goes back to 0.
        if (Item is { } item && item.Id == id)
            SetItem(item, Slot, 0);
    }

    private void OnUpdateNotiTags() => m_newInstanceMark.OrNull()?.SetActive(Item is { IsNew: true });

    private void OnUpdateReprocucibleMark()
    {
        // The recipe and inventory lookups are made only on cards that have this mark.
        if (m_reproducibleObject.Alive())
            m_reproducibleObject.SetActive(Item is { Reference: not null } item && IsReproducible(item));
    }

    /// <summary>
    /// A material the player lacks gives a null count, and comparing null with &gt;= is false, so
    /// it fails the check. A recipe without materials needs only the price.
    /// </summary>
    private static bool HasMaterials(Instance.LocalPlayer player, Reproduce? recipe) =>
        recipe is not null && player.HaveAsset(recipe.Currency, recipe.Cost)
        && recipe.MaterialList.All(material => player.Inventory.FindWithRef(material.id)?.Count >= material.count);
}
