/*
 * Remembers the team last given to UpdateTeam and passes its index to TeamInfo for display;
 * IsValid is false until then.
 */
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>One of the player's teams, over the board.</summary>
public sealed class TeamIndicator : BoardWidget
{
    private Team? m_team;

    public bool IsValid => m_team is not null;

    public Vector3 CalcOffset() => m_offset;

    public void UpdateTeam(Team team)
    {
        m_team = team;
        Get<TeamInfo>()?.SetTeam(PlayerManager.LocalPlayer, team.Index, null, null);
    }
}
