/*
 * Ties a fixed array of cards to the team slots of one player. SetPlayer fills the cards and gives
 * them OnActiveTeam as their callback; for the local player that method asks the server first, for
 * another it reports the choice at once. Either way Changed passes the team on and redraws the
 * cards.
 */
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows a card for each of a player's teams.</summary>
public sealed class TeamSelectionPanel : Panel
{
    private bool m_isLocalPlayer = true;
    private TeamInfo[] m_infoArray = [];
    private Player? m_player;
    private Action<Team>? m_activeCallback;

    public void SetPlayer(Player? player, Action<Team>? activeCallback)
    {
        (m_player, m_activeCallback) = (player, activeCallback);
        // Cards from this number on are hidden and not filled: with 6 cards and a maximum of 4,
        // those at index 4 and 5.
        var most = Configure.Instance.GetInteger("MAX_TEAM", 0);
        for (var index = 0; index < m_infoArray.Length; index++)
        {
            // Another player's empty slots are hidden.
            m_infoArray[index].Node.SetActive(index < most && (player is { IsLocal: true } || player?.TeamTable?.Find(index) is not null));
            if (index < most)
                m_infoArray[index].SetTeam(player, index, OnActiveTeam, null);
        }
    }

    public void UpdateStatus()
    {
        // Redraws the whole array, since the card that was active before has to change as well.
        foreach (var info in m_infoArray)
            info.UpdateData();
    }

    public void OnActiveTeam(Team? team)
    {
        if (team is not { IsValidSlot: true })
            return;
        if (m_player is not { IsLocal: true })
            Changed();
        else
            ServerCall.Send((http, answer) => http.ReqTeamActivate(team.Index, answer), Changed);

        void Changed()
        {
            if (!this.Alive())
                return;
            m_activeCallback?.Invoke(team);
            UpdateStatus();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_isLocalPlayer)
            SetPlayer(PlayerManager.LocalPlayer, null);
    }
}
