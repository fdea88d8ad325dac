/*
 * Fills the card, the life label and the stat rows from one stats controller, which is the owned
 * ship's own or, for a bare model, a new one made from the model's stats.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>Shows all stats of a ship.</summary>
public sealed class BattleshipDetailStatsDialog : Dialog
{
    private ReferenceInfo? m_shipInfo;
    private Label? m_labelLife;

    public void SetBattleShip(Instance.Ship battleShip) => Show(battleShip.Reference, battleShip.Upgrade, battleShip.StatController);

    public void SetBattleShip(Data.Ship reference)
    {
        var stats = new Stats.Controller(reference.StatCollection);
        stats.Reset();
        Show(reference, 0, stats);
    }

    private void Show(Data.Ship model, uint upgrade, Stats.Controller stats)
    {
        m_shipInfo?.SetReference(model, upgrade);
        m_labelLife.PrintNumber(stats.MaxLife);
        // Rows are found by their component, so a row added below this node is filled without a
        // change here.
        foreach (var row in Node.GetAllBelow<SpecifyStatInfo>(true))
            row.SetStatControler(stats, null);
    }
}
