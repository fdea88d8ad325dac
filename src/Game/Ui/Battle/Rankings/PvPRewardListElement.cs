/*
 * Adds the tier, the description and the reward for reaching the league to a base row, but only
 * when the row holds a PvPInfo.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The rewards of an arena's league, including the one for reaching it.</summary>
public sealed class PvPRewardListElement : RewardListElement
{
    private Label? m_tierLabel, m_achieveDesc;
    private ArticleInfo? m_achieveReward;

    protected override bool UpdateData()
    {
        if (!base.UpdateData())
            return false;
        if (m_reward is not PvPInfo league)
            return true;
        m_tierLabel.Print(league.Tier > 0 ? TextTable.Format("RANK_TIER", league.Tier) : "");
        m_achieveDesc.Print(league.AchieveDesc);
        // The single slot goes in as an array, so that ShowRewards hides it when the league has no
        // such reward.
        if (m_achieveReward.Alive())
            ShowRewards([m_achieveReward], league.AchieveReward is { } reward ? [reward] : []);
        return true;
    }
}
