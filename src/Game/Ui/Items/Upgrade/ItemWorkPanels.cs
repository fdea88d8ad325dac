/*
 * Fits the shared upgrade and recipe panels to items: the base classes run the screen, and the
 * overrides here look up the stats or the recipe and send the request with OnAnswer as its
 * callback.
 */
using OVMod.Data;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Upgrades an item inside another screen.</summary>
public sealed class ItemUpgradePanel : UpgradePanel<Instance.Item>
{
    protected override Stats.Collection? GetUpgradeStats(Instance.Item item, uint step) => ItemUpgradeDialog.StatsOfStep(item, step);

    /// <summary>
    /// True only if a network manager exists and its request method returned true; without a
    /// manager nothing is sent.
    /// </summary>
    protected override bool ExecuteUpgrade(Instance.Item item, uint step) => HttpNetworkManager.Instance?.ReqItemUpgrade(item, step, OnAnswer) == true;

    protected override void ExecuteMaxUpgrade(Instance.Item item, UpgradePlan plan) => plan.Confirm("ITEM_UPGRADE", "ITEM_UPGRADE_GUIDE", () => ExecuteUpgrade(item, plan.Step));

    protected override void ShowResultMessage() => ItemUpgradeDialog.TellResult(m_sourceAsset!);
}

/// <summary>Promotes an item inside another screen.</summary>
public sealed class ItemPromotePanel : ReproducePanel<Instance.Item, Promotion>
{
    protected override Promotion? FindReproducingInfo(Instance.Item item) => PromotionTable.Instance.Find(item.Reference?.PromotionRef);

    protected override Stats.Collection? GetReproducedStatList(Instance.Item item, Promotion? recipe) => ItemPromoteDialog.Preview(item, recipe)?.FinalStatList;

    /// <summary>
    /// Null once the item has reached its maximum step. With a maximum of 10, an item at +7 gets
    /// the text that names the 10.
    /// </summary>
    protected override string? GetInvalidCoverMessage(Instance.Item item) =>
        item.Upgrade >= item.MaxUpgradeStep ? null : TextTable.Format("TARGET_CANNOT_BE_PROMOTED_UPGRADE", item.Name, item.MaxUpgradeStep);

    protected override void ExecuteReproduce(Instance.Item item) => HttpNetworkManager.Instance?.ReqItemPromote(item, OnAnswer);
}
