using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A ranking, best first.</summary>
public class RankerListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;

    /// <summary>Shown while nobody is ranked.</summary>
    private Node? m_emptyGuide;
    private bool m_isVisit = true;

    public void UpdateRankerList(uint league, List<CRanker>? rankerList)
    {
        var rankers = (rankerList ?? []).OrderBy(static ranker => ranker.ranking.rank).ToList();
        m_emptyGuide.Reveal(rankers.Count == 0);
        m_wrapContent.OrNull()?.Show(rankers.Count, (row, number) => row.Get<RankerListElement>()?.SetInfo(rankers[number], OnVisit));
    }

    private void OnVisit(CRanker ranker)
    {
        if (m_isVisit)
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, ranker.uid);
    }
}
