using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Before a stage of the campaign.</summary>
public partial class PVEAdventureDeck : DeckDialog
{
    private Label? m_energyLabel;

    private static int Energy => (int)(PlayerManager.LocalPlayer?.EnergyCharger?.Current ?? 0);

    protected override void UpdateStatus()
    {
        base.UpdateStatus();
        if (!m_energyLabel.Alive())
            return;
        m_energyLabel.Text = Utils.Format("{0:n0}", m_stage?.Energy ?? 0);
        m_energyLabel.Color = Energy < m_stage?.Energy ? new Color(1, 0, 0) : Color.White;
    }

    protected override bool Check()
    {
        if (!base.Check() || PlayerManager.LocalPlayer is not { } player || m_stage is not { } stage)
            return false;
        if (Energy < stage.Energy)
            DialogManager.Notice("NOT_ENOUGH_ENERGY_POINTS");
        else if (player.CharacterInventory.GetList().Count >= player.CharInvenSize)
            DialogManager.OptionalMessage("NOT_ENOUGH_SPACE_FOR_UNIT_TO_RECEIVE_REWARD", OnSelectedHangar);
        else if (player.Inventory.GetList().Count >= player.ItemInvenSize)
            DialogManager.OptionalMessage("NOT_ENOUGH_SPACE_FOR_ITEM_TO_RECEIVE_REWARD", static () => LobbyNavigationDialog.OpenPage("Inventory", null));
        else
            return true;
        return false;
    }

    protected override void Request()
    {
        if (m_stage is not { } stage || PlayerManager.LocalPlayer?.ActiveTeam is not { } team)
            return;
        HttpNetworkManager.Instance?.ReqPveStart(stage, team, BoosterItemList, answer =>
        {
            if (!answer.isSuccess)
                return;
            IgawrksManager.Retention("stage_start_" + stage.Id);
            EnterToBattleField();
        });
    }
}
