using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Presents both players before an arena battle, with their ranks.</summary>
public sealed class PvPMatchInfoDialog : MatchInfoDialog
{
    private PvPRankerInfo? m_localRankInfo, m_opponentRankInfo;
    private EPVP_TYPE m_pvpType;

    /// <summary>Sets both players. The type decides which arena's ranks are shown.</summary>
    public void SetMatchingInfo(EPVP_TYPE type, LocalPlayer? local, Player? opponent)
    {
        m_pvpType = type;
        SetMatchingInfo(local, opponent);
    }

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
