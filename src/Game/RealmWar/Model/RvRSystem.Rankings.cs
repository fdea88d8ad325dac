using HttpRecvData;
using OVMod.UI;

namespace OVMod.SubSystem;

// The rankings of both realms, kept for a while.
public sealed partial class RvRSystem
{
    /// <summary>Both realms' best of one period.</summary>
    public sealed class RankerGroup
    {
        private const uint MinutesKept = 10;

        private string? m_lastUpdateTime;
        private List<CRanker> m_redRankerList = [], m_blueRankerList = [];

        public int MaxCount => Math.Max(m_redRankerList.Count, m_blueRankerList.Count);

        /// <summary>Weeks and seasons end with a day, and their rankings with them.</summary>
        public bool IsExpired => UCTime.IsOverMinutes(m_lastUpdateTime, MinutesKept) || !UCTime.IsToday(UCTime.Parse(m_lastUpdateTime));

        public CRanker? GetLocalRanker(int index) => Ranker(Instance?.IsLocalRed == true, index);

        public CRanker? GetOpponentRanker(int index) => Ranker(Instance?.IsLocalRed != true, index);

        public void UpdateList(List<CRanker> red, List<CRanker> blue)
        {
            m_redRankerList = [.. red.OrderBy(ranker => ranker.ranking.rank)];
            m_blueRankerList = [.. blue.OrderBy(ranker => ranker.ranking.rank)];
            m_lastUpdateTime = UCTime.ToString(UCTime.Now);
        }

        private CRanker? Ranker(bool red, int index) => (red ? m_redRankerList : m_blueRankerList).ElementAtOrDefault(index);
    }

    private readonly Dictionary<ERVRRANK_LIST_FILTER, RankerGroup> m_rankerTable = [];

    public RankerGroup? FindRankGroup(ERVRRANK_LIST_FILTER filter) => m_rankerTable.GetValueOrDefault(filter);

    /// <summary>Loads a ranking. One that is less than ten minutes old is passed on at once.</summary>
    public void RankingList(ERVRRANK_LIST_FILTER filter, Action<RankerGroup> callback, Action? failed = null)
    {
        if (FindRankGroup(filter) is { IsExpired: false } kept)
        {
            callback(kept);
            return;
        }
        ServerCall.Load<SRvRRankListRecv>((http, answer) => http.ReqRvRRankList((byte)filter, answer), answer =>
        {
            var group = m_rankerTable[filter] = FindRankGroup(filter) ?? new RankerGroup();
            group.UpdateList(answer.RedRankerList ?? [], answer.BlueRankerList ?? []);
            callback(group);
        }, failed);
    }
}
