using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>The arena: against another captain's team, for a place in the ranking.</summary>
public abstract class PvP : Versus
{
    protected PvPRemotePlayer? m_opponentPlayer;

    public override Player? Opponent => m_opponentPlayer;

    protected override double PrepareSeconds => 4;

    public abstract EPVP_TYPE GetPvPType();

    protected abstract PvPRemotePlayer? GetOpponent();

    protected override bool InitializePlayer()
    {
        m_opponentPlayer = GetOpponent();
        return base.InitializePlayer();
    }

    protected override bool InitializeLevel()
    {
        if (StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_START(stage);
        return base.InitializeLevel();
    }

    public override string? GetExitConfirmMessage() => "ARENA_LEAVE";

    protected override MatchInfoDialog? OpenMatchInfo()
    {
        var dialog = DialogManager.Open<PvPMatchInfoDialog>("PVP_MATCH_INFO_DIALOG");
        dialog?.SetPvPType(GetPvPType());
        return dialog;
    }

    protected override void ReportPlayResult(ERESULT_TYPE result)
    {
        if (HttpNetworkManager.Instance?.ReqPvpEnd((byte)GetPvPType(), (byte)result, (uint)PlayTime, Participant?.AliveCount ?? 0, OnAnswer) != true)
            OnFailedPlayReport(0);

        void OnAnswer(IRecv answer)
        {
            if (answer.isSuccess)
                OnCompletedPlayReport(answer);
            else
                OnFailedPlayReport(0);
        }
    }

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

/// <summary>Three against three, all at once.</summary>
public sealed class PvPTeamplay : PvP
{
    public override EPVP_TYPE GetPvPType() => EPVP_TYPE.TEAMPLAY;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTeamOpponentPlayer;

    /// <summary>Three guns on one unit would end it before its captain has a say.</summary>
    protected override void PrepareFieldBuffAndDebuff()
    {
        base.PrepareFieldBuffAndDebuff();
        AddFieldBuff(BuffTable.Instance.Find(Configure.Instance.GetString("PVP_TEAMPLAY_FIELD_BUFF", "")));
    }

    /// <summary>The server may send an opponent who holds back.</summary>
    protected override bool InitializePlayer()
    {
        base.InitializePlayer();
        if (m_opponentPlayer is { Debuff: true } && Configure.Instance.GetString("PVP_TEAMPLAY_DUMMY", "") is { Length: > 0 } id)
            OpponentParticipant?.ApplyPlayerBuff(BuffTable.Instance.Find(id));
        return true;
    }

    protected override void OnDestroy()
    {
        PlayerManager.ClearPvPTeamInfo();
        base.OnDestroy();
    }
}

/// <summary>Three against three, one at a time.</summary>
public sealed class PvPTagmatch : PvP
{
    public override EPVP_TYPE GetPvPType() => EPVP_TYPE.TAGMATCH;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTagOpponentPlayer;

    public override void JimmyJibControl(Cam.Jimmyjib? jimmyJib, bool active)
    {
        if (!active)
            jimmyJib.OrNull()?.Inactivate();
        else if (jimmyJib.Alive())
        {
            jimmyJib.Set(m_mainCamera.OrNull(), null);
            jimmyJib.Activate();
        }
    }

    protected override void OnInvokeTechnique(Player player, OVMod.Instance.Character unit, Data.Technique technique) => m_environment.OrNull()?.SetAmbience();

    protected override void OnEndTechnique() => m_environment.OrNull()?.ResetAmbience();

    protected override void OnDestroy()
    {
        PlayerManager.ClearPvPTagInfo();
        base.OnDestroy();
    }
}
