/*
 * Prints a team's totals and enables one button per kind of bonus that the team has. The team
 * comes from Shown, which both UpdateStatus and the button handlers read, so a tip belongs to the
 * same team as the totals. For the local player, OnStart draws once and then redraws on item, unit
 * and formation messages; otherwise SetPlayer or UpdateStatus must be called from outside.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows a team's attack and armour, including what its bonuses add, and a button for each kind of bonus.</summary>
public sealed class TeamBonusInfo : Component
{
    /// <summary>Shows the local player's active team and updates by itself.</summary>
    private bool m_isLocalPlayer = true;
    private Button? m_gradeButton, m_vocationButton, m_mixButton;
    private Label? m_attackPowerLabel, m_armorPowerLabel;
    private Player? m_player;
    private Team? m_curTeam;

    /// <summary>
    /// A team that was set explicitly wins. Without one, the active team is read anew on each
    /// access, so a change of active team needs only UpdateStatus, not SetPlayer.
    /// </summary>
    private Team? Shown => m_curTeam ?? m_player?.ActiveTeam;

    /// <param name="team">Null shows the player's active team</param>
    public void SetPlayer(Player? player, Team? team)
    {
        (m_player, m_curTeam) = (player, team);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        var team = Shown;
        m_gradeButton.Allow(team?.GradeTeamBonus is not null);
        m_vocationButton.Allow(team?.VocationTeamBonus is not null);
        m_mixButton.Allow(team?.MixTeamBonus is not null);
        m_attackPowerLabel.Print(team is null ? "-" : WithIncrease(team.TotalAttack, team.AttackIncrease));
        m_armorPowerLabel.Print(team is null ? "-" : WithIncrease(team.TotalArmor, team.ArmorIncrease));
    }

    public void OnSelectedGrade() => ShowTip(Shown?.GradeTeamBonus);

    public void OnSelectedVocation() => ShowTip(Shown?.VocationTeamBonus);

    public void OnSelectedMix() => ShowTip(Shown?.MixTeamBonus);

    public void OnSelectedList() => DialogManager.Open("TEAM_BONUS_DIALOG");

    public static void ShowTip(TeamBonus? bonus)
    {
        // Without a bonus or its buff no tip appears.
        if (bonus?.Buff is { } buff)
            Prompt.Tip($"{buff.Name}\n{Stats.Collection.MakeStatString(buff.StatList, true)}");
    }

    protected override void OnStart()
    {
        if (!m_isLocalPlayer)
            return;
        // Only the player is replaced here; a team set earlier through SetPlayer stays the one
        // shown.
        m_player = PlayerManager.LocalPlayer;
        UpdateStatus();
        Bus.Listen<string>(Message.UPDATE_ITEM_STATUS, OnUpdateItem);
        Bus.Listen(Message.UPDATE_CHARACTER_REFERECNE, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, UpdateStatus);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateSkin);
    }

    /// <summary>
    /// The message brings an id, but the totals are redrawn whichever item changed.
    /// </summary>
    private void OnUpdateItem(string itemId) => UpdateStatus();

    private void OnUpdateSkin(string unitId) => UpdateStatus();

    /// <summary>
    /// The total is printed as it is, not added to the increase: 1200 and 200 show 1200 followed by
    /// a green +(200). With an increase of 0 or less only the total appears.
    /// </summary>
    private static string WithIncrease(int total, int increase) => Utils.Format(increase > 0 ? "{0:n0} [00FF00]+({1:n0})[FFFFFF]" : "{0:n0}", total, increase);
}
