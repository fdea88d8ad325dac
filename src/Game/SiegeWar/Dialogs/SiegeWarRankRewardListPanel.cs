/*
 * Sorts rewards by their lowest place and splits them into rows as wide as the row element has
 * cards.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The rewards of a ranking, the best places first.</summary>
public sealed class SiegeWarRankRewardListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;

    public void SetRewardList(List<SiegewarRankingReward> rewardList)
    {
        var perRow = m_wrapContent.OrNull()?.Node.GetBelow<SiegeWarRankRewardListElement>(true)?.RowCout ?? 1;
        // Seven rewards at three per row give rows of 3, 3 and 1; Clear then keeps the last row's
        // spare cards hidden.
        var rows = rewardList.OrderBy(reward => reward.Min).Chunk(perRow).ToList();
        m_wrapContent.OrNull()?.Show(rows.Count, (row, number) =>
        {
            var element = row.Get<SiegeWarRankRewardListElement>()!;
            element.Clear();
            foreach (var (idx, reward) in rows[number].Index())
                element.SetInfo(reward, idx);
        });
    }
}
