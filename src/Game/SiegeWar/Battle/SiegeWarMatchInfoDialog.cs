/*
 * Fills the screen shown before a battle for a planet. UpdateInfo prints the planet's name, then
 * passes each side to ShowShip, which prints the ship's name and grade and lists the units aboard.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>Both captains and their crews before a battle for a planet.</summary>
public sealed class SiegeWarMatchInfoDialog : MatchInfoDialog
{
    private SelectUnitListPanel? m_localCrew, m_opponentCrew;
    private Label? m_planetLabel, m_localShipLabel, m_opponentShipLabel;

    public override void UpdateInfo()
    {
        base.UpdateInfo();
        m_planetLabel.Print(SiegeWarSystem.Instance?.CurStartBattlePoint?.Name);
        ShowShip(m_localPlayer, m_localShipLabel, m_localCrew);
        ShowShip(m_opponentPlayer, m_opponentShipLabel, m_opponentCrew);
    }

    private static void ShowShip(Player? player, Label? name, SelectUnitListPanel? crew)
    {
        // A side without a ship in the war is skipped, so its label and crew list keep what they
        // showed.
        if (player?.SiegeWarBattleShip is not { } ship)
            return;
        name.Print(Utils.Format("{0}  [9DAFC4]{1}[-]", ship.Reference.Name, ship.Reference.GradeText));
        crew.OrNull()?.UpdateList(player.CharacterInventory.GetShipUnitList(ship.RefId));
    }
}
