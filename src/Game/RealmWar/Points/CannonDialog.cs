/*
 * Adds the cannon's targets and its firing permit to the point's dialog. UpdateData asks the board
 * for the ids in range of the cannon and hands their points to the list. A chosen row opens the
 * activator with the same board, point and structure.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>A cannon's point, with the planets that it reaches.</summary>
public sealed class CannonDialog : BattlePointDialog
{
    private BattlePointListPanel? m_targetListPanel;

    /// <summary>Says how much of the cannon is missing to fire it.</summary>
    private Label? m_permitLabel;

    public override void UpdateData()
    {
        base.UpdateData();
        // Each id from the board must be known to the war, since the lookup is taken as non-null.
        m_targetListPanel?.UpdateList([.. m_figure.GetTargetList(m_battlePoint.Location, OVMod.RvR.Map.CannonRange).Select(id => War.GetBattlePoint(id)!)]);
    }

    public override void UpdateBattlePointInfo()
    {
        base.UpdateBattlePointInfo();
        m_permitLabel.Print(m_battlePoint.LocalStatus < RvRSystem.CannonPermit ? TextTable.Format("CANNOT_ACTIVATE_CANNON", (int)(RvRSystem.CannonPermit * 100)) : "");
    }

    public void OnSelectedTarget(Node row)
    {
        if (row.Get<BattlePointInfo>()?.BattlePoint is { } target)
            DialogManager.Open<CannonActivatorDialog>("RVR_CANNON_ACTIVATOR_DIALOG")?.SetTarget(m_figure, m_battlePoint, m_structureEntity, target);
    }
}
