namespace OVMod.UI.RvR;

/// <summary>A cannon's point, with the planets that it reaches.</summary>
public sealed class CannonDialog : BattlePointDialog
{
    private BattlePointListPanel? m_targetListPanel;

    public override void UpdateData()
    {
        base.UpdateData();
        m_targetListPanel?.UpdateList([.. m_figure.GetTargetList(m_battlePoint.Location, OVMod.RvR.Map.CannonRange).Select(id => War.GetBattlePoint(id)!)]);
    }

    public void OnSelectedTarget(Node row)
    {
        if (row.Get<BattlePointInfo>()?.BattlePoint is { } target)
            DialogManager.Open<CannonActivatorDialog>("RVR_CANNON_ACTIVATOR_DIALOG")?.SetTarget(m_figure, m_battlePoint, m_structureEntity, target);
    }
}
