using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Both captains with their standings in the arena.</summary>
public sealed class PvPMatchInfoDialog : MatchInfoDialog
{
    private PvPRankerInfo? m_localRankInfo, m_opponentRankInfo;
    private EPVP_TYPE m_pvpType;

    /// <summary>Chooses whose records are shown; call it before the players are set.</summary>
    public void SetPvPType(EPVP_TYPE type) => m_pvpType = type;

    public override void UpdateLocalPlyerInfo(LocalPlayer? localPlayer)
    {
        base.UpdateLocalPlyerInfo(localPlayer);
        m_localRankInfo.OrNull()?.SetInfo(localPlayer?.GetPvPInfo(m_pvpType));
    }

    public override void UpdateOpponentPlayerInfo(Player? opponentPlayer)
    {
        base.UpdateOpponentPlayerInfo(opponentPlayer);
        m_opponentRankInfo.OrNull()?.SetInfo((opponentPlayer as PvPRemotePlayer)?.PvPInfo);
    }
}
