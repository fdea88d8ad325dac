/*
 * Fills one reward card with the place range, the reward's name and its article in the given
 * amount.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The reward for a range of places in a ranking.</summary>
public sealed class SiegeWarRankRewardInfo : Component
{
    private Label? m_rankingLable, m_nameLabel;
    private ArticleInfo? m_articleInfo;

    public void UpdateDate(SiegewarRankingReward reward)
    {
        // Min 4 and Max 10 print "4 ~ 10"; equal bounds print one number.
        m_rankingLable.Print(Utils.Format(reward.Min == reward.Max ? "{0}" : "{0} ~ {1}", reward.Min, reward.Max));
        m_nameLabel.Print(reward.GetReward()?.Name);
        m_articleInfo.OrNull()?.SetArticle(reward.GetReward(), reward.Amount);
    }
}
