/*
 * Shows a team's name, its attack and armour totals and its members. SetPlayer stores the team and
 * calls UpdateInfo, which can also be called alone to redraw the stored team.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A team: its name and a card for each member.</summary>
public partial class TeamInfoPanel : Panel
{
    private Label? m_nameLabel, m_attackLabel, m_armorLabel;
    private CharInstanceInfo[] m_characterInfo = [];
    private int m_index;
    protected Player? m_player;

    public Team? Team { get; private set; }

    public void SetPlayer(Player? player, Team? team, int index)
    {
        (m_player, Team, m_index) = (player, team, index);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        // The number of cards decides how many slots are shown; without a team each card is given
        // null.
        for (var slot = 0; slot < m_characterInfo.Length; slot++)
            m_characterInfo[slot].SetCharacter(Team?.GetMember(slot));
        Show(m_nameLabel, Team?.Name);
        Show(m_attackLabel, Utils.Format("{0:n0}", Team?.TotalAttack ?? 0));
        Show(m_armorLabel, Utils.Format("{0:n0}", Team?.TotalArmor ?? 0));

        static void Show(Label? label, string? text)
        {
            // A layout may leave out any of these labels; those are skipped.
            if (label.Alive())
                label.Text = text ?? "";
        }
    }
}
