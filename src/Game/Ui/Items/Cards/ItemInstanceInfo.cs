using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item that somebody owns. It follows the item's changes.</summary>
public class ItemInstanceInfo : ItemInfo
{
    protected Node? m_equipStatus, m_newInstanceMark, m_reproducibleObject, m_upgradeableMark, m_promotableMark;
    protected Label? m_labelUpgrade;
    private uint m_necessaryCount;

    public Instance.Item? Item { get; private set; }

    /// <summary>The place of a unit that the item is shown for.</summary>
    public string? Slot { get; private set; }

    public void SetItem(Instance.Item? item) => SetItem(item, null, 0);

    /// <param name="count">How many are wanted or chosen of a stack; 0 shows only what there is</param>
    public void SetItem(Instance.Item? item, string? slot, uint count)
    {
        (Item, Slot, m_necessaryCount) = (item, slot, count);
        if (!SetDBItem(item?.Reference))
            UpdateStatus();
    }

    public void SetSaleCount(uint count) => SetCount(Item?.Count ?? 0, count);

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        var item = Item?.Reference == Reference ? Item : null;
        m_equipStatus.Reveal(item is { IsEquipped: true });
        m_labelUpgrade.PrintOrHide(item is { Upgrade: > 0 } ? Utils.Format("+{0}", item.Upgrade) : null);
        OnUpdateNotiTags();
        OnUpdateReprocucibleMark();
        if (item is null)
        {
            DisableCount();
            return;
        }
        SetCount(item.Count, m_necessaryCount);
        if (item.IsTechnique || !m_statList.Alive())
            return;
        item.UpdateReference();
        m_statList.SetStatList(item.FinalStatList, item.DefaultStatList);
    }

    public override string? GetDesc() =>
        Reference is { Category: "TECHNIQUE" } row && Item is { } item && TechniqueTable.Instance.Find(row.Technique, item.Upgrade) is { } technique
            ? technique.MakeDesc(item.Upgrade)
            : base.GetDesc();

    /// <summary>A touch shows all about it.</summary>
    public void OnSelected()
    {
        if (Item is { IsVirtualItem: false } item)
            ItemInfoDialog.Show(item, null, Slot);
        else if (Item is null && Reference is { } row)
            DialogManager.Open<ItemInfoDialog>(ItemInfoDialog.Template)?.SetDBItem(row);
    }

    /// <summary>Whether the player could upgrade or promote it at once.</summary>
    public static bool IsReproducible(Instance.Item item) => IsUpgradable(item) || IsPromotable(item);

    public static bool IsUpgradable(Instance.Item item) => Recipes.CanUpgrade(item);

    public static bool IsPromotable(Instance.Item item) => Recipes.CanPromote(item, item.Reference?.PromotionRef);

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<string>(Message.UPDATE_ITEM_STATUS, OnPointedUpdateStatus);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_ITEM_LIST, OnUpdateReprocucibleMark);
    }

    private void OnPointedUpdateStatus(string id)
    {
        if (Item is { } item && item.Id == id)
            SetItem(item, Slot, 0);
    }

    private void OnUpdateNotiTags() => m_newInstanceMark.Reveal(Item is { IsNew: true });

    private void OnUpdateReprocucibleMark()
    {
        var isOwn = Item is { Owner.IsLocal: true };
        m_reproducibleObject.Reveal(isOwn && IsReproducible(Item!));
        m_upgradeableMark.Reveal(isOwn && IsUpgradable(Item!));
        m_promotableMark.Reveal(isOwn && IsPromotable(Item!));
    }
}
