using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A row of a ranking, with a button to visit the player. The own row has none.</summary>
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
        m_ownMark.Reveal(isOwn);
        m_buttonVisit.Reveal(ranker.uid.Length > 0 && !isOwn);
    }

    public void OnSelectedVisit()
    {
        if (m_ranker is { } ranker)
            m_visitCallback?.Invoke(ranker);
    }
}
