/*
 * Draws one team slot and answers its buttons. SetTeam stores the player, the team and the
 * callbacks and works out the status of the slot; UpdateData only redraws from these, so it can
 * run again whenever a formation changes. OnTryActive either calls back, explains the lock or
 * opens the name dialog, which reports to OnNamed.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A team slot, which holds a team, is free, or is locked until the player reaches a level.</summary>
public class TeamInfo : Component
{
    public enum SlotStatus { ACTIVATED = 0, UNLOCKED = 1, LOCKED = 2 }

    private Label? m_indexLabel, m_nameLabel;
    private Node? m_activeGroup, m_inactiveGroup, m_slotActivatedGroup, m_slotUnlockedGroup, m_slotLockedGroup;
    private TeamBonusInfo? m_bonusInfo;
    private Player? m_player;
    private int m_index;
    private SlotStatus m_slotStatus = SlotStatus.LOCKED;
    private Action<Team>? m_activeCallback;
    private Action<int>? m_expandCallback;

    public Team? Team { get; private set; }

    public void SetTeam(Player? player, int index, Action<Team>? activeCallback, Action<int>? expandCallback) =>
        SetTeam(player, player?.TeamTable?.Find(index), index, activeCallback, expandCallback);

    public void SetTeam(Player? player, Team? team, int index, Action<Team>? activeCallback, Action<int>? expandCallback)
    {
        (m_player, Team, m_index, m_activeCallback, m_expandCallback) = (player, team, team?.Index ?? index, activeCallback, expandCallback);
        // UnlockLevel reads m_index, so the assignment above has to come first. A player exactly
        // at the level has the slot unlocked; a missing player compares as false and gives LOCKED.
        m_slotStatus = team is not null ? SlotStatus.ACTIVATED : player?.Level >= UnlockLevel ? SlotStatus.UNLOCKED : SlotStatus.LOCKED;
        UpdateData();
    }

    /// <summary>
    /// Does not work out the status again: after a rise in level, a locked slot opens only with the
    /// next SetTeam.
    /// </summary>
    public void UpdateData()
    {
        m_slotActivatedGroup.Reveal(m_slotStatus == SlotStatus.ACTIVATED);
        m_slotUnlockedGroup.Reveal(m_slotStatus == SlotStatus.UNLOCKED);
        m_slotLockedGroup.Reveal(m_slotStatus == SlotStatus.LOCKED);
        m_indexLabel.Print(Utils.Format("{0}", m_index + 1));
        m_nameLabel.Print(Team?.Name ?? "");
        m_activeGroup.Reveal(IsActiveTeam);
        m_inactiveGroup.Reveal(Team is not null && !IsActiveTeam);
        if (Team is not null)
            m_bonusInfo.OrNull()?.SetPlayer(m_player, Team);
    }

    /// <summary>Creates a team in a free slot, activates an inactive team, renames the active one.</summary>
    public void OnTryActive()
    {
        // For another player's teams, or with no player, a press can only choose a team. Naming
        // and the level guide are for the local player, and the dialog in the last branch is
        // reached by a free slot or by the active team.
        if (m_player is not { IsLocal: true })
        {
            if (Team is { } other && !IsActiveTeam)
                m_activeCallback?.Invoke(other);
        }
        else if (m_slotStatus == SlotStatus.LOCKED)
            DialogManager.MessageIndirect(TextTable.Format("TEAM_EXPAND_GUIDE", m_index + 1, UnlockLevel));
        else if (Team is { } team && !IsActiveTeam)
            m_activeCallback?.Invoke(team);
        else
            DialogManager.Open<TeamNameDialog>("TEAM_NAME_DIALOG")?.SetTeamInfo(m_index, Team is not null, OnNamed);
    }

    public void OnExpandSlot()
    {
        if (m_slotStatus == SlotStatus.LOCKED)
            m_expandCallback?.Invoke(m_index);
    }

    protected override void OnCreate() => Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, UpdateData);

    private bool IsActiveTeam => Team is { } team && team.Equals(m_player?.ActiveTeam);

    /// <summary>
    /// Each slot has its own setting, by index from zero: the third slot reads TEAM_UNLOCK_LEVEL_2.
    /// </summary>
    private int UnlockLevel => Configure.Instance.GetInteger("TEAM_UNLOCK_LEVEL_" + m_index, 0);

    private void OnNamed(Team team)
    {
        // The name comes back after a server call, when this card may be gone.
        if (!this.Alive())
            return;
        // Has to be read before Team is replaced. A new team is also passed on for activation,
        // while a rename only redraws.
        var isNew = Team is null;
        (Team, m_slotStatus) = (team, SlotStatus.ACTIVATED);
        UpdateData();
        if (isNew)
            m_activeCallback?.Invoke(team);
    }
}
