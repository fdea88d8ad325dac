/*
 * Supplies PvPRankDialog with what is specific to the team match: its ticket charger, lock text,
 * match type and reward tables.
 */
using OVMod.Data;

namespace OVMod.UI;

public sealed class PvPTeamplayRankDialog : PvPRankDialog
{
    protected override Timebase.Charger? TicketCharger => PlayerManager.LocalPlayer?.PvPTicketCharger;

    protected override string? LockedGuide => PlayerManager.LocalPlayer?.IsAvailablePvPTeam == true ? null : "TEAMMATCH_EXPLAIN";

    protected override EPVP_TYPE GetPvPType() => EPVP_TYPE.TEAMPLAY;

    /// <summary>
    /// The season reward is looked up by the place in the ranking, whereas the participation reward
    /// below depends on info.count alone, so a player can qualify for one without the other.
    /// </summary>
    protected override MatchInfo? GetRankingRewardInfo(CPvPInfo info) =>
        PvPTeamplayInfoTable.Instance.Find(info.ranking.league, info.ranking.tier, info.ranking.rank, info.ranking.score);

    protected override MatchInfo? GetParticipationRewardInfo(CPvPInfo info) => PvPTeamplayParticipationRewardTable.Instance.FindWithCount(info.count);

    protected override IReadOnlyList<PvPInfo> GetSeasonRankingRewards() => PvPTeamplayInfoTable.Instance.GetList();

    protected override IReadOnlyList<MatchInfo> GetParticipationRewards() => PvPTeamplayParticipationRewardTable.Instance.GetList();
}
