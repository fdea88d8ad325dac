using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A ranking, best first.</summary>
public partial class RankerListPanel : Panel
{
    private WrapList? m_wrapContent;

    /// <summary>Shown while nobody is ranked.</summary>
    private Node? m_emptyGuide;
    private bool m_isVisit = true;

    public void UpdateRankerList(uint league, List<CRanker>? rankerList)
    {
        var rankers = (rankerList ?? []).OrderBy(static ranker => ranker.ranking.rank).ToList();
        m_emptyGuide.OrNull()?.SetActive(rankers.Count == 0);
        m_wrapContent.OrNull()?.Show(rankers.Count, (row, number) => row.Get<RankerListElement>()?.SetInfo(rankers[number], OnVisit));
    }

    private void OnVisit(CRanker ranker)
    {
        if (m_isVisit)
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, ranker.uid);
    }
}

/// <summary>A row of a ranking. Everybody but oneself can be visited.</summary>
public sealed class RankerListElement : Component
{
    private RankerInfo? m_rankInfo;
    private Button? m_buttonVisit;

    /// <summary>Marks the player's own row.</summary>
    private Node? m_ownMark;
    private CRanker? m_ranker;
    private Action<CRanker>? m_visitCallback;

    public void SetInfo(CRanker ranker, Action<CRanker>? visitCallback)
    {
        (m_ranker, m_visitCallback) = (ranker, visitCallback);
        var isOwn = ranker.uid == PlayerManager.LocalPlayer?.Id;
        m_rankInfo.OrNull()?.SetInfo(ranker);
        m_ownMark.OrNull()?.SetActive(isOwn);
        m_buttonVisit.OrNull()?.Node.SetActive(ranker.uid.Length > 0 && !isOwn);
    }

    public void OnSelectedVisit()
    {
        if (m_ranker is { } ranker)
            m_visitCallback?.Invoke(ranker);
    }
}
