using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item that a player owns. It updates itself when the item changes.</summary>
public class ItemInstanceInfo : ItemInfo
{
    protected Node? m_equipStatus, m_newInstanceMark, m_reproducibleObject, m_upgradeableMark, m_promotableMark;
    protected Label? m_labelUpgrade;

    /// <summary>Shown for an item of the set of the unit whose page is open.</summary>
    private Node? m_setMark;

    /// <summary>Name and value of the stat that upgrades raise.</summary>
    private Label? m_labelMainStat;

    private bool m_showNoneUpgradeLabel;
    private uint m_necessaryCount, m_upgrade;

    public Instance.Item? Instance { get; private set; }

    /// <summary>The unit's slot that the card stands for; null outside a unit's page.</summary>
    public string? Slot { get; private set; }

    public void SetItem(Instance.Item? item) => SetItem(item, null, 0);

    /// <param name="count">The needed or chosen part of a stack, shown beside the owned count; 0 shows the owned count alone</param>
    public void SetItem(Instance.Item? item, string? slot, uint count)
    {
        (Instance, Slot, m_necessaryCount, m_upgrade) = (item, slot, count, item?.Upgrade ?? 0);
        if (!SetDBItem(item?.Reference))
            UpdateStatus();
    }

    public override void Reset() => SetItem(null);

    /// <summary>Shows the given upgrade step in place of the item's own, for a preview.</summary>
    public void SetUpgrade(uint upgrade)
    {
        m_upgrade = upgrade;
        m_labelUpgrade.PrintOrHide(Instance is not null && (upgrade > 0 || m_showNoneUpgradeLabel) ? Utils.Format("+{0}", upgrade) : null);
        UpdateComment();
    }

    public void SetSaleCount(uint count) => SetCount(Instance?.Count ?? 0, count);

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        var item = Instance?.Reference == Reference ? Instance : null;
        m_equipStatus.Reveal(item is { IsEquipped: true });
        m_setMark.Reveal(item is not null && CharacterInfoDialog.Current?.Reference?.SetInfo?.HasElement(item.RefId) == true);
        SetUpgrade(item is null ? 0 : m_upgrade);
        m_labelMainStat.Print("");
        OnUpdateNotiTags();
        OnUpdateReprocucibleMark();
        if (item is null)
        {
            DisableCount();
            return;
        }
        SetCount(item.Count, m_necessaryCount);
        if (item.IsTechnique || !(m_statList.Alive() || m_labelMainStat.Alive()))
            return;
        item.UpdateReference();
        m_statList.OrNull()?.SetStatList(item.FinalStatList, item.DefaultStatList);
        if (item.BaseStatList?.GetUpgradeStat(1) is { } raised && item.FinalStatList?.Find(raised.m_statType) is { } main)
            m_labelMainStat.Print($"{TextTable.Localization(main.DisplayName)} {Stats.Stats.MakeString(main)}");
    }

    public override string? GetDesc() =>
        Reference is { Category: "TECHNIQUE" } row && Instance is not null && TechniqueTable.Instance.Find(row.Technique, m_upgrade) is { } technique
            ? technique.MakeDesc(m_upgrade)
            : base.GetDesc();

    protected override string GetKind(Item item) =>
        Instance?.VariantName is { Length: > 0 } variant ? $"{base.GetKind(item)} · {variant}" : base.GetKind(item);

    /// <summary>Opens the item dialog.</summary>
    public void OnSelected()
    {
        if (Instance is { IsVirtualItem: false } item)
            ItemInfoDialog.Show(item, null, Slot);
        else if (Instance is null && Reference is { } row)
            DialogManager.Open<ItemInfoDialog>(ItemInfoDialog.Template)?.SetDBItem(row);
    }

    /// <summary>Whether the player can pay for the item's next upgrade or for its promotion.</summary>
    public static bool IsReproducible(Instance.Item item) => IsUpgradable(item) || IsPromotable(item);

    public static bool IsUpgradable(Instance.Item item) => PlayerManager.LocalPlayer is { IsUnlockUpgradeSystem: true } player && HasUpgradeMaterials(player, item);

    public static bool IsPromotable(Instance.Item item) =>
        PlayerManager.LocalPlayer is { IsUnlockPromoteSystem: true } player && item.Upgrade >= item.MaxUpgradeStep && HasPromoteMaterials(player, item);

    public static bool HasUpgradeMaterials(Instance.LocalPlayer player, Instance.Item item) => Recipes.CanPay(player, UpgradeTable.Instance.Find(item, item.Upgrade));

    public static bool HasPromoteMaterials(Instance.LocalPlayer player, Instance.Item item) =>
        Recipes.CanPay(player, PromotionTable.Instance.Find(item.Reference?.PromotionRef));

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<string>(Message.UPDATE_ITEM_STATUS, OnPointedUpdateStatus);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_ITEM_LIST, OnUpdateReprocucibleMark);
        Bus.Listen(Message.UPDATE_ASSETS, OnUpdateReprocucibleMark);
    }

    private void OnPointedUpdateStatus(string id)
    {
        if (Instance is { } item && item.Id == id)
            SetItem(item, Slot, 0);
    }

    private void OnUpdateNotiTags() => m_newInstanceMark.Reveal(Instance is { IsNew: true });

    private void OnUpdateReprocucibleMark()
    {
        var isOwn = Instance is { Owner.IsLocal: true };
        m_reproducibleObject.Reveal(isOwn && IsReproducible(Instance!));
        m_upgradeableMark.Reveal(isOwn && IsUpgradable(Instance!));
        m_promotableMark.Reveal(isOwn && IsPromotable(Instance!));
    }
}
