using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Scene;

/// <summary>Three against three, all at once.</summary>
public sealed class PvPTeamplay : PvP
{
    public override EPVP_TYPE GetPvPType() => EPVP_TYPE.TEAMPLAY;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTeamOpponentPlayer;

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
