/*
 * Ties the shared upgrade panel to an item and its request. The base class plans the steps and
 * checks the payment, while this class fills the two item cards, supplies the preview stats and
 * sends the step to reach.
 */
namespace OVMod.UI;

/// <summary>Upgrades an item inside another screen.</summary>
public sealed class ItemUpgradePanel : UpgradePanel<Instance.Item>
{
    private ItemInstanceInfo? m_sourceInfo, m_resultInfo;

    public override void UpdateInfo()
    {
        m_sourceInfo.OrNull()?.SetItem(m_sourceAsset);
        m_resultInfo.OrNull()?.SetItem(m_sourceAsset);
        // m_upgradeStep is the last row paid, so with a target step of 3 the result card shows +4.
        m_resultInfo.OrNull()?.SetUpgrade(m_upgradeStep + 1);
        base.UpdateInfo();
    }

    protected override Stats.Collection? GetUpgradeStats(string refId) => ItemUpgradeDialog.StatsOfStep(m_sourceAsset!, m_upgradeStep + 1);

    protected override void ExecuteUpgrade() => Send(m_upgradeStep + 1);

    protected override void ExecuteMaxUpgrade(UpgradePlan plan) => plan.Confirm("ITEM_UPGRADE", "ITEM_UPGRADE_GUIDE", OnMaxUpgrade);

    protected override void ShowResultMessage()
    {
        base.ShowResultMessage();
        Prompt.TellUpgrade("ITEM_UPGRADE_RESULT", m_sourceAsset!.Name, m_sourceAsset.Upgrade);
    }

    private void OnMaxUpgrade() => Send(m_upgradeMaxStep);

    private void Send(uint step) => SendUpgrade((http, answer) => http.ReqItemUpgrade(m_sourceAsset!, step, answer));
}
