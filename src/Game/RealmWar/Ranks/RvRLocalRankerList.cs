/*
 * Requests the ranking at its start and again at each new-day message, and draws a row for each
 * ranker of the local realm. The list is empty until the first answer comes.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>This week's ranking of the player's own realm. It loads itself.</summary>
public sealed class RvRLocalRankerList : Component
{
    private OVUIWrapContent? m_wrapContent;

    protected override void OnStart()
    {
        ShowRankers([]);
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, () => ServerCall.Quietly(Load));
        Load();
    }

    private void Load() => RvRSystem.Instance?.RankingList(ERVRRANK_LIST_FILTER.RANKLIST_THIS_WEEK, group =>
    {
        // Places without a ranker give null, which OfType drops: if 3 of 5 places are taken, 3
        // rows show, without gaps.
        if (this.Alive())
            ShowRankers([.. Enumerable.Range(0, group.MaxCount).Select(group.GetLocalRanker).OfType<CRanker>()]);
    });

    private void ShowRankers(List<CRanker> rankers) => m_wrapContent.OrNull()?.Show(rankers.Count, (row, at) => row.Get<RvRRankerInfo>()?.SetRanker(rankers[at]));
}
