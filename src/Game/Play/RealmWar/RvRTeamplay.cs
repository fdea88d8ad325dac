using OVMod.Participant;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A battle of two teams on a deck above the planet, against a player of the other realm or against the invaders.</summary>
public sealed class RvRTeamplay : RvR
{
    /// <summary>A group of the invaders' units, from which three are drawn.</summary>
    public sealed class NPCInfo
    {
        public string m_episode = "";
        public string[] m_npcTable = [];
    }

    private const int Invaders = 3;

    public NPCInfo[] m_npcRefTable = [];

    protected override double PrepareSeconds => 5;

    protected override string ResultDialog => "PLAY_RVR_TEAM_MODE_RESULT_DIALOG";

    private bool IsInvaded => Opponent?.AssignedRealm == EREALM_TYPE.REALM_GAUSS;

    /// <summary>
    /// Counts the warrant that the battle costs. The server takes it when the battle ends or, without a report, when the player
    /// next needs one. A warrant that comes back meanwhile is not taken.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        IsPaid = RvRSystem.HadWarrant;
        if (IsPaid)
            PlayerManager.LocalPlayer?.RvRTicketCharger?.Sub(1);
    }

    protected override MatchInfoDialog? OpenMatchInfo() => DialogManager.Open<MatchInfoDialog>("RVR_MATCH_INFO_DIALOG");

    /// <summary>Adds the bonuses of each realm's supplies on the planet. The invaders have none.</summary>
    protected override void PrepareFieldBuffAndDebuff()
    {
        base.PrepareFieldBuffAndDebuff();
        m_fieldBuffList.AddRange(BattlePoint?.LocalBuffList ?? []);
        if (!IsInvaded)
            m_opponentFieldBuffList.AddRange(BattlePoint?.OpponentBuffList ?? []);
    }

    protected override bool InitializePlayer()
    {
        base.InitializePlayer();
        (Participant as RvRTeamplayParticipant)?.SetBattlePoint(BattlePoint);
        (OpponentParticipant as RvRTeamplayParticipant)?.SetBattlePoint(BattlePoint);
        if (IsInvaded)
            AddInvaders();
        return true;
    }

    public override string GetExitPrice() => IsPaid ? base.GetExitPrice() : "";

    protected override void ReportPlayResult(ERESULT_TYPE result)
    {
        if (RvRSystem.Instance is { } war && BattlePoint is { } point)
            war.EndTeamBattle(point.Id, result, (uint)PlayTime, Participant?.AliveCount ?? 0, OnCompletedPlayReport, OnFailedPlayReport);
        else
            OnFailedPlayReport(0);
    }

    /// <summary>Creates the invaders. Their difficulty is the battle point's grade minus 1.</summary>
    private void AddInvaders()
    {
        if (m_npcRefTable.Length == 0 || OpponentParticipant is not { } side)
            return;
        if (Stats.Booster.IsValidInstance)
            Stats.Booster.Instance!.Diff = (int)(BattlePoint?.Reference?.Grade ?? 1) - 1;
        var brood = m_npcRefTable[GameRandom.Range(0, m_npcRefTable.Length)].m_npcTable;
        for (var anchor = 0; anchor < Invaders; anchor++)
            side.AddSupportUnit("rvr", brood[GameRandom.Range(0, brood.Length)], anchor);
        Logger.Trace("Added support units");
    }
}
