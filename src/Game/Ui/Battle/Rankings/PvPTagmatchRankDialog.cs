/*
 * Supplies PvPRankDialog with what is specific to the tag match: its ticket charger, lock text,
 * match type and reward tables.
 */
using OVMod.Data;

namespace OVMod.UI;

public sealed class PvPTagmatchRankDialog : PvPRankDialog
{
    protected override Timebase.Charger? TicketCharger => PlayerManager.LocalPlayer?.TagTicketCharger;

    /// <summary>
    /// Without a local player the mode counts as locked too, as null == true is false. A text id
    /// makes OpenSubPanels open a guide whose closing calls OnBack.
    /// </summary>
    protected override string? LockedGuide => PlayerManager.LocalPlayer?.IsAvailablePvPTagmatch == true ? null : "TEAMTAGMATCH_EXPLAIN";

    protected override EPVP_TYPE GetPvPType() => EPVP_TYPE.TAGMATCH;

    protected override MatchInfo? GetRankingRewardInfo(CPvPInfo info) =>
        PvPTagmatchInfoTable.Instance.Find(info.ranking.league, info.ranking.tier, info.ranking.rank, info.ranking.score);

    protected override MatchInfo? GetParticipationRewardInfo(CPvPInfo info) => PvPTagmatchParticipationRewardTable.Instance.FindWithCount(info.count);

    protected override IReadOnlyList<PvPInfo> GetSeasonRankingRewards() => PvPTagmatchInfoTable.Instance.GetList();

    protected override IReadOnlyList<MatchInfo> GetParticipationRewards() => PvPTagmatchParticipationRewardTable.Instance.GetList();
}
