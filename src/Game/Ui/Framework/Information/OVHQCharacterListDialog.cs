/*
 * Hands the player to the list panel and opens the info dialog for the unit picked there.
 */
using OVMod.Instance;
using OVMod.UI;

namespace OVMod;

/// <summary>Lists all units of another player.</summary>
public class OVHQCharacterListDialog : Dialog
{
    private CharInstanceListPanel? m_listPanel;
    private Player? m_player;

    public void SetPlayer(Player? player)
    {
        // Kept because the select handler receives only the unit, while the info dialog needs its
        // player too.
        m_player = player;
        m_listPanel.OrNull()?.SetPlayer(player);
    }

    public void OnSelectedCharacter(Character unit) =>
        DialogManager.Open<OVUIOtherCharacterInfoDialog>("HQ_OTHER_CHARACTER_INFO_DIALOG")?.SetCharacter(m_player, unit);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_listPanel.OrNull()?.SetSelectHandler(OnSelectedCharacter);
    }
}
