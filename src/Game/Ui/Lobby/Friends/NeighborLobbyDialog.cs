namespace OVMod.UI;

/// <summary>Another player's lobby. Its card shows the local player until the other player's data arrives.</summary>
public class NeighborLobbyDialog : OVHQOtherDefaultDialog
{
    private bool m_hasPlayer;

    public void OnUpdateCharacters() => m_playerInfo.OrNull()?.SetPlayer(PlayerManager.LocalPlayer);

    public override void OnReceivedPlayerInfo(Instance.Player player)
    {
        m_hasPlayer = true;
        base.OnReceivedPlayerInfo(player);
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        if (!m_hasPlayer)
            OnUpdateCharacters();
    }
}
