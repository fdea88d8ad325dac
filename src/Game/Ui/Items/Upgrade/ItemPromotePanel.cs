/*
 * Shows and requests an item's promotion as part of another screen, using the dialog's Preview for
 * the result. UpdateInfo renews the preview before the cards and the base class use it.
 */
using HttpRecvData;
using OVMod.Data;

namespace OVMod.UI;

/// <summary>Promotes an item inside another screen.</summary>
public sealed class ItemPromotePanel : PromotePanel<Instance.Item, Promotion>
{
    private ItemInstanceInfo? m_sourceInfo, m_resultInfo;

    public override void UpdateInfo()
    {
        m_afterItem = m_sourceAsset is { } item ? ItemPromoteDialog.Preview(item, FindReproducingInfo(item)) : null;
        m_sourceInfo.OrNull()?.SetItem(m_sourceAsset);
        m_resultInfo.OrNull()?.SetItem(m_afterItem);
        base.UpdateInfo();
    }

    /// <summary>
    /// Only a fully upgraded item qualifies: 4 of 5 steps is refused, 5 of 5 accepted.
    /// </summary>
    protected override bool IsValidCondition(Instance.Item item) => item.Upgrade >= item.MaxUpgradeStep;

    /// <summary>
    /// Names the upgrade step that IsValidCondition demands.
    /// </summary>
    protected override string GetInvalidCoverMessage(Instance.Item item) => TextTable.Format("TARGET_CANNOT_BE_PROMOTED_UPGRADE", item.Name, item.MaxUpgradeStep);

    protected override Promotion? FindReproducingInfo(Instance.Item item) => PromotionTable.Instance.Find(item.Reference?.PromotionRef);

    protected override Stats.Collection? GetReproducedStatList() => m_afterItem?.FinalStatList;

    /// <summary>
    /// The source must be set by now; the answer goes to one of the two inherited handlers.
    /// </summary>
    protected override void ExecuteReproduce() =>
        ServerCall.Send<IRecv>((http, answer) => http.ReqItemPromote(m_sourceAsset!, answer), OnReproduceCompleted, OnReproduceFailed);
}
