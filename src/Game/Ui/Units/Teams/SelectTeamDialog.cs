using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Lets the player pick the next of the teams that are prepared for a battle. The team that has just fought cannot be chosen.</summary>
public sealed class SelectTeamDialog : Dialog
{
    public sealed class TeamStatus
    {
        /// <summary>The team's card. The toggle that chooses the team is on the same node.</summary>
        public TeamInfoPanel? m_infoPanel;
        public Node? m_inactive;
    }

    private TeamStatus[] m_teamStatusArray = [];
    private Charger? m_chargingInfo;
    /// <summary>The chosen team.</summary>
    public Team? Team { get; private set; }

    public void SetInfo(Action? cancelCallback) => AddCloseCallback(cancelCallback);

    public void OnSelectedTeam()
    {
        if (Toggle.Current is { Value: true } toggle)
            Team = toggle.Node.Get<TeamInfoPanel>()?.Team;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (PlayerManager.LocalPlayer is not { TeamTable: { } teams } player)
            return;
        for (var index = 0; index < m_teamStatusArray.Length; index++)
        {
            var (entry, team) = (m_teamStatusArray[index], teams.Find(index));
            var canFight = team is not null && team != player.PreparedTeam && teams.PreparedTeamsList.Contains(team);
            entry.m_infoPanel.OrNull()?.SetPlayer(player, team, index);
            entry.m_inactive.Reveal(!canFight);
            if (entry.m_infoPanel.OrNull()?.Get<Toggle>() is not { } toggle)
                continue;
            toggle.Enabled = canFight;
            if (canFight && Team is null)
                (Team, toggle.Value) = (team, true);
        }
        m_chargingInfo.OrNull()?.SetCharget(player.SurTicketCharger);
    }
}
