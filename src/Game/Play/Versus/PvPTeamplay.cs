using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Scene;

/// <summary>An arena battle in which both whole teams fight at once.</summary>
public sealed class PvPTeamplay : PvP
{
    public override EPVP_TYPE GetPvPType() => EPVP_TYPE.TEAMPLAY;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTeamOpponentPlayer;

    /// <summary>Also weakens the opponent's team if the server has marked it as an easy one.</summary>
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
