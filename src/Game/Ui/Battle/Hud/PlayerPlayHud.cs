using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The HUD of a battle between two players, with a card for each.</summary>
public class PlayerPlayHud : PlayHud
{
    protected PlayerInfo? m_localPlayerInfo, m_opponentPlayerInfo;

    public void SetPlayerInfo(Player? local, Player? opponent)
    {
        m_localPlayerInfo.OrNull()?.SetPlayer(local);
        m_opponentPlayerInfo.OrNull()?.SetPlayer(opponent);
    }
}
