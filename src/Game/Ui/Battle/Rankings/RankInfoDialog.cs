/*
 * Fills a wrapped list with one card per rank and starts the large card on the first; selecting a
 * card copies its Reference to the large one.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the ranks of the survival mode as cards. The selected one is also shown large.</summary>
public sealed class RankInfoDialog : Dialog
{
    private OVUIWrapContent? m_wrapContent;
    private RankInfo? m_selectedRankInfo;

    public void OnSelected(object? element)
    {
        // The element may be a node inside the card, so the card is searched for upwards.
        if ((element as Node)?.GetAbove<RankInfo>() is not { } card || !m_selectedRankInfo.Alive())
            return;
        m_selectedRankInfo.SetRank(card.Reference);
        foreach (var tweener in m_selectedRankInfo.Node.GetAllBelow<Tweener>())
        {
            // Rewinding first lets the animation play again on each selection, even after it has
            // reached its end.
            tweener.ResetToBeginning();
            tweener.PlayForward();
        }
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        var ranks = SurInfoTable.Instance.GetList();
        m_wrapContent.OrNull()?.Show(ranks.Count, (row, number) => row.Get<RankInfo>()?.SetRank(ranks[number]));
        m_selectedRankInfo.OrNull()?.SetRank(ranks.FirstOrDefault());
    }
}
