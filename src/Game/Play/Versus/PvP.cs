/*
 * Fits the two-sided battle to the arena. A subclass names the mode and supplies the opponent,
 * whom the base class needs when it sets up the opposing side. Once a result is known, it is
 * reported, and the answer to that report feeds both the leaderboard score and the result dialog.
 */
using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A battle in the arena, against another player's team and for a place in the ranking.</summary>
public abstract class PvP : Versus
{
    protected PvPRemotePlayer? m_opponentPlayer;

    public override Player? Opponent => m_opponentPlayer;

    protected override double PrepareSeconds => 4;

    public abstract EPVP_TYPE GetPvPType();

    protected abstract PvPRemotePlayer? GetOpponent();

    protected override bool InitializePlayer()
    {
        // Has to come before the base call, which hands Opponent to the opposing participant; the
        // other way round, that side would be set up with the old value, null at first.
        m_opponentPlayer = GetOpponent();
        return base.InitializePlayer();
    }

    protected override bool InitializeLevel()
    {
        if (StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_START(stage);
        return base.InitializeLevel();
    }

    public override string GetExitPrice() => "LEAVE_COSTS_MATCH";

    protected override MatchInfoDialog? OpenMatchInfo() => DialogManager.Open<PvPMatchInfoDialog>("PVP_MATCH_INFO_DIALOG");

    protected override void SetMatchingInfo(MatchInfoDialog dialog) =>
        (dialog as PvPMatchInfoDialog)?.SetMatchingInfo(GetPvPType(), PlayerManager.LocalPlayer, Opponent);

    /// <summary>
    /// The cast drops fractions, so a play time of 83.7 is sent as 83. Without a participant, 0
    /// living units are reported.
    /// </summary>
    protected override void ReportPlayResult(ERESULT_TYPE result) => SendReport(
        (http, answer) => http.ReqPvpEnd((byte)GetPvPType(), (byte)result, (uint)PlayTime, Participant?.AliveCount ?? 0, answer), OnCompletedPlayReport);

    protected override void OnCompletedPlayReport(IRecv response)
    {
        base.OnCompletedPlayReport(response);
        if (response is SPvPEndRecv answer)
            FirebaseManager.Instance?.ReportLeaderboardScore("PVP_" + GetPvPType(), answer.PvpInfo?.ranking.score ?? 0, null);
    }

    protected override void OpenResultDialog(IRecv response)
    {
        if (response is not SPvPEndRecv answer || DialogManager.Open<PvPResultDialog>("PLAY_RANK_PVP_RESULT_DIALOG") is not { } dialog)
        {
            OnEndPlay();
            return;
        }
        dialog.SetResultInfo(this, answer);
        dialog.SetOpponent(m_opponentPlayer);
    }
}
