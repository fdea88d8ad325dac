/*
 * Shows an item beside the one that its promotion would give, and sends the promotion request.
 * UpdateInfo builds the preview first, since the result card, the set note and the compared stats
 * are all taken from it.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Raises a fully upgraded item to the next grade.</summary>
public sealed class ItemPromoteDialog : PromoteDialog<Instance.Item, Promotion>
{
    private ItemInstanceInfo? m_sourceInfo, m_resultInfo;

    /// <summary>What becomes of the set of the unit that wears the item.</summary>
    private Label? m_setNoteLabel;

    /// <summary>The promoted item as a preview that is in no inventory.</summary>
    public static Instance.Item? Preview(Instance.Item item, Promotion? recipe)
    {
        // The stat key is carried over from the source item, while the upgrade is not. Without a
        // recipe there is no preview.
        var after = recipe is null ? null : new Instance.Item { RefId = recipe.Result, Count = 1, BaseStatKey = item.BaseStatKey };
        after?.UpdateReference();
        return after;
    }

    public override void UpdateInfo()
    {
        // Must come before the base call, because GetReproducedStatList reads m_afterItem.
        m_afterItem = m_sourceAsset is { } item ? Preview(item, Recipe) : null;
        m_sourceInfo.OrNull()?.SetItem(m_sourceAsset);
        m_resultInfo.OrNull()?.SetItem(m_afterItem);
        // A preview exists only when there is a source, which is why m_sourceAsset needs no null
        // check inside the second branch.
        m_setNoteLabel.PrintSetNote(m_sourceAsset?.Wearer, m_afterItem is null ? null : new() { Slot = m_sourceAsset!.EquippedSlot, Item = m_afterItem }, "PROMOTION_BREAKS_SET", "PROMOTION_COMPLETES_SET");
        base.UpdateInfo();
    }

    protected override Promotion? FindReproducingInfo(Instance.Item item) => PromotionTable.Instance.Find(item.Reference?.PromotionRef);

    protected override Stats.Collection? GetReproducedStatList() => m_afterItem?.FinalStatList;

    protected override void ExecuteReproduce()
    {
        base.ExecuteReproduce();
        ServerCall.Send<IRecv>((http, answer) => http.ReqItemPromote(m_sourceAsset!, answer), OnReproduceCompleted, OnReproduceFailed);
    }

    protected override void OnReproduceCompleted(IRecv response)
    {
        base.OnReproduceCompleted(response);
        // Treats the row as that of the promoted item: a row of grade 4 is reported as a rise from
        // 3 to 4.
        if (m_sourceAsset is { Reference: { } row })
            Prompt.Tell("ITEM_PROMOTE_RESULT", row.Name, row.Grade - 1, row.Grade);
    }
}
