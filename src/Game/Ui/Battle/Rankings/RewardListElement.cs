/*
 * Fills one row of a reward list from a MatchInfo. SetInfo stores it and calls UpdateData, which
 * subclasses extend for their own labels. ShowRewards is static because RankDialog also uses it,
 * for the expected rewards.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The rewards of one range of ranks, for a season and for a week.</summary>
public class RewardListElement : Component
{
    protected Sprite? m_leagueSprite;
    protected Label? m_titleLabel, m_descLabel;
    protected ArticleInfo[] m_rewardInfoArray = [], m_weeklyRewardInfoArray = [];
    protected MatchInfo? m_reward;

    public void SetInfo(MatchInfo? reward)
    {
        m_reward = reward;
        UpdateData();
    }

    /// <summary>Shows the rewards in the slots and hides the remaining slots.</summary>
    public static void ShowRewards(ArticleInfo[] slots, IReadOnlyList<MatchInfo.Reward> rewards)
    {
        for (var i = 0; i < slots.Length; i++)
        {
            // With 4 slots and 2 rewards, slots 0 and 1 are filled and 2 and 3 hidden. Rewards
            // beyond the number of slots are not shown.
            slots[i].Node.SetActive(i < rewards.Count);
            if (i < rewards.Count)
                slots[i].SetArticle(rewards[i].Type, rewards[i].Value);
        }
    }

    protected virtual void UpdateLeageIcon()
    {
        if (!m_leagueSprite.Alive())
            return;
        m_leagueSprite.Node.SetActive(m_reward is { Icon.Length: > 0 });
        m_leagueSprite.Name = m_reward?.Icon ?? "";
    }

    /// <summary>
    /// Returns false when there is no reward, leaving the row as it was; overrides call this first
    /// and stop on false.
    /// </summary>
    protected virtual bool UpdateData()
    {
        if (m_reward is not { } reward)
            return false;
        m_titleLabel.Print(reward.Title);
        m_descLabel.Print(reward.Desc);
        UpdateLeageIcon();
        ShowRewards(m_rewardInfoArray, reward.SeasonRewardList);
        ShowRewards(m_weeklyRewardInfoArray, reward.WeeklyRewardList);
        return true;
    }
}
