/*
 * Keeps both players and passes them to their info panels. SetMatchingInfo sets the two fields
 * together and then calls UpdateInfo, which goes through one virtual method for each player, so a
 * subclass can extend either side alone.
 */
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Presents both players before a battle.</summary>
public class MatchInfoDialog : Dialog
{
    private const float FadeSeconds = 0.5f;

    protected PlayerInfo? m_localPlayerInfo, m_opponentPlayerInfo;
    protected Node? m_opponentGroup;
    protected LocalPlayer? m_localPlayer;
    protected Player? m_opponentPlayer;

    public void SetMatchingInfo(LocalPlayer? local, Player? opponent)
    {
        (m_localPlayer, m_opponentPlayer) = (local, opponent);
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        UpdateLocalPlyerInfo(m_localPlayer);
        UpdateOpponentPlayerInfo(m_opponentPlayer);
    }

    public virtual void UpdateLocalPlyerInfo(LocalPlayer? localPlayer) => m_localPlayerInfo.OrNull()?.SetPlayer(localPlayer);

    /// <summary>Shows the opponent; null hides that part of the dialog.</summary>
    public virtual void UpdateOpponentPlayerInfo(Player? opponentPlayer)
    {
        m_opponentGroup.Reveal(opponentPlayer is not null);
        // This also runs with null after the group is hidden, so PlayerInfo has to accept a
        // missing player.
        m_opponentPlayerInfo.OrNull()?.SetPlayer(opponentPlayer);
    }

    protected override void OnClosed()
    {
        // The fade starts before the base finishes closing and takes half a second.
        OVFadeController.FadeIn(FadeSeconds);
        base.OnClosed();
    }
}
