/*
 * One row of reward cards, filled by index after Clear has hidden them all, so cards without a
 * reward stay hidden.
 */
using OVMod.Data;

namespace OVMod.UI;

/// <summary>A row of a ranking's rewards.</summary>
public sealed class SiegeWarRankRewardListElement : Component
{
    private SiegeWarRankRewardInfo[] m_rankReward = [];

    /// <summary>Rewards in a row.</summary>
    public int RowCout => m_rankReward.Length;

    public void Clear()
    {
        foreach (var card in m_rankReward)
            card.Reveal(false);
    }

    public void SetInfo(SiegewarRankingReward reward, int idx) => UpdateData(reward, idx);

    public void UpdateData(SiegewarRankingReward reward, int idx)
    {
        // idx must be below RowCout; reveals the card again, since Clear hid it.
        m_rankReward[idx].Reveal(true);
        m_rankReward[idx].UpdateDate(reward);
    }
}
