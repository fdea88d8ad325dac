/*
 * Compares an item with its state after the next upgrade step and sends the upgrade. UpdateInfo
 * fills two item cards and, for a technique, two technique slots. A single step and the upgrade to
 * m_upgradeMaxStep both end in Send, with the step to reach as its argument.
 */
using OVMod.Data;

namespace OVMod.UI;

public sealed class ItemUpgradeDialog : UpgradeDialog<Instance.Item>
{
    private ItemInstanceInfo? m_sourceInfo, m_resultInfo;
    private Node? m_statGroup, m_techGroup;
    private TechniqueSlot? m_techBefore, m_techAfter;

    public override void UpdateInfo()
    {
        m_sourceInfo.OrNull()?.SetItem(m_sourceAsset);
        m_resultInfo.OrNull()?.SetItem(m_sourceAsset);
        // Both cards get the same item, so the next step is set on the result card after SetItem.
        m_resultInfo.OrNull()?.SetUpgrade(m_upgradeStep + 1);
        m_statGroup.Reveal(m_sourceAsset is { IsTechnique: false });
        m_techGroup.Reveal(m_sourceAsset is { IsTechnique: true });
        if (m_sourceAsset is { IsTechnique: true, Reference: { } row })
        {
            // The technique is shown for the unit that wears the item, or else for the one in
            // CharacterInfoDialog.Current.
            var unit = m_sourceAsset.Wearer ?? CharacterInfoDialog.Current;
            m_techBefore.OrNull()?.SetTechnique(TechniqueTable.Instance.Find(row.Technique, m_sourceAsset.Upgrade), row, unit);
            m_techAfter.OrNull()?.SetTechnique(TechniqueTable.Instance.Find(row.Technique, m_upgradeStep + 1), row, unit);
        }
        base.UpdateInfo();
    }

    /// <summary>The stats that an upgrade step adds. Null for a technique, because upgrades change its effect and not its stats.</summary>
    public static Stats.Collection? StatsOfStep(Instance.Item item, uint step)
    {
        if (item.IsTechnique)
            return null;
        var list = new Stats.Collection();
        // Holds the gain of this one step, not the sum of the steps so far.
        list.Add(item.BaseStatList?.GetUpgradeStat(step));
        return list;
    }

    /// <summary>
    /// Ignores refId and works from the source item, which must be set.
    /// </summary>
    protected override Stats.Collection? GetUpgradeStats(string refId) => StatsOfStep(m_sourceAsset!, m_upgradeStep + 1);

    protected override void ExecuteUpgrade() => Send(m_upgradeStep + 1);

    /// <summary>
    /// Sends nothing itself; OnMaxUpgrade is handed to the plan as its callback.
    /// </summary>
    protected override void ExecuteMaxUpgrade(UpgradePlan plan) => plan.Confirm("ITEM_UPGRADE", "ITEM_UPGRADE_GUIDE", OnMaxUpgrade);

    protected override void ShowResultMessage()
    {
        base.ShowResultMessage();
        Prompt.TellUpgrade("ITEM_UPGRADE_RESULT", m_sourceAsset!.Name, m_sourceAsset.Upgrade);
    }

    private void OnMaxUpgrade() => Send(m_upgradeMaxStep);

    /// <summary>
    /// With m_upgradeStep at 2, a single upgrade arrives here as step 3.
    /// </summary>
    private void Send(uint step) => SendUpgrade((http, answer) => http.ReqItemUpgrade(m_sourceAsset!, step, answer));
}
