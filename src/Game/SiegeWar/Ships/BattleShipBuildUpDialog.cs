/*
 * Lets the player pick a ship model and start building it. A pick in the list panel runs
 * OnFocusedBattleShip, which puts the model on the card and the stage, and the button handlers
 * then act on the card's Reference, so they do nothing before a model is shown.
 */
namespace OVMod.UI.Ship;

/// <summary>Chooses what to build next, beginning with the class above the flagship's.</summary>
public sealed class BattleShipBuildUpDialog : ShipPage
{
    private BattleshipListPanel? m_listPanel;
    private InstanceInfo? m_battleShipInfo;

    protected override void OnCreate()
    {
        base.OnCreate();
        // A flagship with GradeIndex 2 gives filter 3; without a player or a flagship it is 0 + 1
        // = 1. SetGrade only stores the filter, which the panel's UpdateList reads.
        m_listPanel!.SetGrade((PlayerManager.LocalPlayer?.RvRShip?.Reference.GradeIndex ?? 0) + 1);
        m_listPanel.OnFocusedCallback = OnFocusedBattleShip;
    }

    public void OnFocusedBattleShip(Data.Ship? battleShip)
    {
        if (battleShip is null)
            return;
        m_battleShipInfo?.Show(battleShip);
        Stage.Show(battleShip);
    }

    public void OnBuild() => BattleshipBuildUpTargetDialog.Open(m_battleShipInfo?.Reference, OnBack);

    public void OnDetailStats()
    {
        if (m_battleShipInfo?.Reference is { } model)
            DialogManager.Open<BattleshipDetailStatsDialog>("BATTLESHIP_DETAIL_STATS_DIALOG")?.SetBattleShip(model);
    }

    public void OnImmediatelyBuild()
    {
        if (m_battleShipInfo?.Reference is { } model)
            DialogManager.Open<BattleshipBuildStatusDialog>("BATTLESHIP_BUILD_STATUS_DIALOG")?.SetBuildUpTarget(model, null);
    }
}
