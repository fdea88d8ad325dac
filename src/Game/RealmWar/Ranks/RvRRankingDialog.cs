using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The best of both realms side by side, for one of three periods.</summary>
public class RvRRankingDialog : Dialog
{
    private OVUIWrapContent? m_wrapContent;

    /// <summary>Shown when the list is empty.</summary>
    private Node? m_emptyObject;
    private RvRSystem.RankerGroup? m_rankGroup;
    private ERVRRANK_LIST_FILTER m_filter;

    public void OnThisWeek() => Choose(ERVRRANK_LIST_FILTER.RANKLIST_THIS_WEEK);

    public void OnLastWeek() => Choose(ERVRRANK_LIST_FILTER.RANKLIST_LAST_WEEK);

    public void OnLastSeason() => Choose(ERVRRANK_LIST_FILTER.RANKLIST_LAST_SEASON);

    /// <summary>Loads the ranking of a period. A late answer for another period is ignored, and a failure empties the list.</summary>
    public void UpdateRankList(ERVRRANK_LIST_FILTER filter)
    {
        m_filter = filter;
        RvRSystem.Instance?.RankingList(filter, Take, () => Take(null));

        void Take(RvRSystem.RankerGroup? group)
        {
            if (!this.Alive() || m_filter != filter)
                return;
            m_rankGroup = group;
            UpdateList();
        }
    }

    public void UpdateList()
    {
        m_emptyObject.Reveal(m_rankGroup is { MaxCount: 0 });
        m_wrapContent.OrNull()?.Show(m_rankGroup?.MaxCount ?? 0, (row, at) =>
            row.Get<RvRComparedRankerElement>()?.SetRanker(m_rankGroup?.GetLocalRanker(at), m_rankGroup?.GetOpponentRanker(at)));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, () => ServerCall.Quietly(() => UpdateRankList(m_filter)));
        UpdateList();
    }

    private void Choose(ERVRRANK_LIST_FILTER filter)
    {
        if (Toggle.Current is { Value: true })
            UpdateRankList(filter);
    }
}
