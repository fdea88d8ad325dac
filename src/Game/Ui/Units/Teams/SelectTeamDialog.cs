using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Picks the next of the teams that are prepared for a battle; the one that has just fought cannot be chosen.</summary>
public sealed class SelectTeamDialog : Dialog
{
    public sealed class TeamStatus
    {
        /// <summary>Its object carries the toggle.</summary>
        public TeamInfoPanel? m_infoPanel;
        public Node? m_inactive;
    }

    private TeamStatus[] m_teamStatusArray = [];
    private Charger? m_chargingInfo;
    private Button? m_fightButton;
    private Action<Team>? m_retryCallback;
    private Team? m_team;

    public void SetInfo(Action<Team>? retryCallback, Action? cancelCallback)
    {
        m_retryCallback = retryCallback;
        AddCloseCallback(() =>
        {
            if (m_retryCallback is not null)
                cancelCallback?.Invoke();
        });
    }

    public void OnSelectedTeam()
    {
        if (Toggle.Current is { Value: true } toggle)
            m_team = toggle.Node.Get<TeamInfoPanel>()?.Team;
    }

    public void OnFight()
    {
        if (m_team is not { } team)
            return;
        var retry = m_retryCallback;
        m_retryCallback = null;
        Close();
        retry?.Invoke(team);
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
            if (canFight && m_team is null)
                (m_team, toggle.Value) = (team, true);
        }
        m_fightButton.Allow(m_team is not null);
        m_chargingInfo.OrNull()?.SetCharget(player.SurTicketCharger);
    }
}
