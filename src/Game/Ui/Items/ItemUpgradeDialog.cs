/*
 * Shows an item as it is and after its next upgrade step, then requests one step or all steps up
 * to m_upgradeMaxStep. UpdateInfo picks the stat group or the technique group by the kind of item.
 * Both requests go through Send, which passes the answer to the base class's success or failure
 * handler.
 */
using OVMod.Data;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Upgrades an item.</summary>
public sealed class ItemUpgradeDialog : UpgradeDialog<Instance.Item>
{
    private ItemInstanceInfo? m_sourceInfo;
    private Node? m_statGroup, m_techGroup;
    private TechniqueSlot? m_techBefore, m_techAfter;

    public override void UpdateInfo()
    {
        m_sourceInfo.OrNull()?.SetItem(m_source);
        // Without a source both patterns fail, so neither group is shown.
        m_statGroup.OrNull()?.SetActive(m_source is { IsTechnique: false });
        m_techGroup.OrNull()?.SetActive(m_source is { IsTechnique: true });
        if (m_source is { IsTechnique: true, Reference: { } row })
        {
            m_techBefore.OrNull()?.SetTechnique(TechniqueTable.Instance.Find(row.Technique, m_source.Upgrade), row);
            // The slot before uses the item's own upgrade, this one the step being bought: with
            // m_upgradeStep at 2 it looks up 3.
            m_techAfter.OrNull()?.SetTechnique(TechniqueTable.Instance.Find(row.Technique, m_upgradeStep + 1), row);
        }
        base.UpdateInfo();
    }

    /// <summary>A technique grows in what it does, not in values.</summary>
    protected override Stats.Collection? GetUpgradeStats(string refId)
    {
        if (m_source is not { IsTechnique: false } item)
            return null;
        var list = new Stats.Collection();
        list.Add(item.BaseStatList?.GetUpgradeStat(m_upgradeStep + 1));
        return list;
    }

    /// <summary>
    /// Send takes the step to reach, not the number of steps to add.
    /// </summary>
    protected override void ExecuteUpgrade() => Send(m_upgradeStep + 1);

    protected override void ExecuteMaxUpgrade() => AskForMax("ITEM_UPGRADE", "ITEM_UPGRADE_GUIDE", () => Send(m_upgradeMaxStep));

    protected override void ShowResultMessage()
    {
        // Held in a local so that the message names this item even if TryNextStep changes
        // m_source.
        var item = m_source!;
        TryNextStep();
        DialogManager.MessageIndirect(Prompt.Text("ITEM_UPGRADE_RESULT", item.Name, item.Upgrade), () => Prompt.ReportProgress());
    }

    private void Send(uint step) => HttpNetworkManager.Instance?.ReqItemUpgrade(m_source!, step, answer =>
    {
        if (answer.isSuccess)
            OnReproduceCompleted();
        else
            OnReproduceFailed(0);
    });
}
