/*
 * Upgrades an owned unit by one step or, once the plan is confirmed, to the maximum step. Both
 * ways end in Send, which takes the step to reach, not the number of steps. The preview compares
 * the unit with NextStep.
 */
using OVMod.Data;

namespace OVMod.UI;

public sealed class CharUpgradeDialog : UpgradeDialog<Instance.Character>
{
    private CharInstanceInfo? m_sourceInfo;

    public override void UpdateInfo()
    {
        m_sourceInfo.OrNull()?.SetCharacter(m_sourceAsset);
        base.UpdateInfo();
    }

    protected override Stats.Collection? GetUpgradeStats(string refId)
    {
        // Looked up by the upgrade's id together with the unit's own stats id; a missing entry is
        // logged and gives null.
        var list = CharUpStatsTable.Instance.Find(refId, m_sourceAsset!.StatsRefId);
        if (list is null)
            Logger.Error("INVALID UPGRADE STATS - ID: " + refId);
        return list;
    }

    protected override Stats.Collection? GetReproducedStatList() => m_sourceAsset!.StatsAfter(NextStep).StatList;

    protected override void SetStatsInfo(Stats.Collection? before, Stats.Collection? after) => m_statList.OrNull()?.Compare(m_sourceAsset!, NextStep);

    /// <summary>
    /// A unit shown at step 3 asks for step 4.
    /// </summary>
    protected override void ExecuteUpgrade() => Send(m_upgradeStep + 1);

    protected override void ExecuteMaxUpgrade(UpgradePlan plan) => plan.Confirm("CHARACTER_UPGRADE", "CHARACTER_UPGRADE_GUIDE", OnMaxUpgrade);

    protected override void ShowResultMessage()
    {
        base.ShowResultMessage();
        Prompt.TellUpgrade("CHARACTER_UPGRADE_RESULT", m_sourceAsset!.Name, m_sourceAsset.Upgrade, () => Bus.Send(Message.TUTORIAL_TRIGGER));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, OnMended);
    }

    /// <summary>An upgrade sends the message, too, but its new values run up when its bar is full.</summary>
    private void OnMended()
    {
        // With step 3 shown, a message that leaves the unit at 3 renews the dialog, while one that
        // finds it at 4 does not.
        if (m_sourceAsset?.Upgrade == m_upgradeStep)
            Renew();
    }

    /// <summary>
    /// Without a stat list the change has no upgrade reference, and m_upgradeInfo is not touched.
    /// </summary>
    private Instance.Character.Change NextStep => new() { UpgradeRef = m_upgradeStatList is null ? null : m_upgradeInfo!.Result };

    private void OnMaxUpgrade() => Send(m_upgradeMaxStep);

    private void Send(uint step) => SendUpgrade((http, answer) => http.ReqUnitUpgrade(m_sourceAsset!, step, answer));
}
