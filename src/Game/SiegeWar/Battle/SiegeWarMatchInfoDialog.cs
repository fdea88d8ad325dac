using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>Both captains and their crews before a battle for a planet.</summary>
public sealed class SiegeWarMatchInfoDialog : MatchInfoDialog
{
    private SelectUnitListPanel? m_localCrew, m_opponentCrew;
    private Label? m_planetLabel;

    public override void UpdateInfo()
    {
        base.UpdateInfo();
        m_planetLabel.Print(SiegeWarSystem.Instance?.CurStartBattlePoint?.Name);
        m_localCrew.OrNull()?.UpdateList(Crew(m_localPlayer));
        m_opponentCrew.OrNull()?.UpdateList(Crew(m_opponentPlayer));
    }

    private static List<Character>? Crew(Player? player) => player?.SiegeWarBattleShip is { } ship ? player.CharacterInventory.GetShipUnitList(ship.RefId) : null;
}
