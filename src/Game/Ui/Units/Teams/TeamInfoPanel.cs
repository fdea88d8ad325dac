using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A team: its name and a card for each member.</summary>
public class TeamInfoPanel : Panel
{
    private Label? m_nameLabel, m_attackLabel, m_armorLabel;
    private CharInstanceInfo[] m_characterInfo = [];

    /// <summary>Names a member who has an empty place while something for it is there.</summary>
    private Label? m_placeToFill;
    private TeamInfo? m_teamInfo;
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
        for (var slot = 0; slot < m_characterInfo.Length; slot++)
            m_characterInfo[slot].SetCharacter(Team?.GetMember(slot));
        m_nameLabel.Print(Team?.Name);
        ShowStrength();
        (m_teamInfo.OrNull() ?? Get<TeamInfo>())?.SetTeam(m_player, Team, m_index, null, null);
    }

    /// <summary>Shows the strength again, because another page may have changed a unit.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        ShowStrength();
    }

    private void ShowStrength()
    {
        m_attackLabel.PrintNumber(Team?.TotalAttack ?? 0);
        m_armorLabel.PrintNumber(Team?.TotalArmor ?? 0);
        if (m_placeToFill.Alive())
            m_placeToFill.PrintOrHide(Team?.GetList().Find(static unit => unit.HasPlaceToFill) is { } unit ? TextTable.Format("DECK_PLACE_TO_FILL", unit.Name) : null);
    }
}
