using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The list of a ranking, best player first.</summary>
public class RankerListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;

    /// <summary>Shown when the ranking is empty.</summary>
    private Node? m_emptyGuide;

    /// <summary>Shown when the list could not be loaded.</summary>
    private Node? m_failedGuide;
    private bool m_isVisit = true;

    public void UpdateRankerList(uint league, List<CRanker>? rankerList)
    {
        var rankers = (rankerList ?? []).OrderBy(static ranker => ranker.ranking.rank).ToList();
        m_failedGuide.Reveal(false);
        m_emptyGuide.Reveal(rankers.Count == 0);
        m_wrapContent.OrNull()?.Show(rankers.Count, (row, number) => row.Get<RankerListElement>()?.SetInfo(rankers[number], OnVisit));
    }

    public void ShowFailure()
    {
        UpdateRankerList(0, null);
        m_emptyGuide.Reveal(false);
        m_failedGuide.Reveal(true);
    }

    private void OnVisit(CRanker ranker)
    {
        if (m_isVisit)
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, ranker.uid);
    }
}
