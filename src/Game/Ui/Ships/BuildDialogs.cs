/*
 * Covers the way of a ship from choice to completion. BattleShipBuildUpDialog passes the focused
 * model to Offer, which opens BattleshipBuildUpTargetDialog to list the materials and request the
 * start. BattleshipBuildStatusDialog shows a ship in the dock and can request its end for cash
 * points. Follow-up steps travel as callbacks from the opening page and are used in the handlers
 * given to Answer, not when the button is pressed.
 */
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>Chooses what to build next, beginning with the class above the flagship's.</summary>
public sealed class BattleShipBuildUpDialog : ShipPage
{
    private BattleshipListPanel? m_listPanel;
    private InstanceInfo? m_battleShipInfo;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Without a flagship the sum is 0 + 1, so the list begins with class 1; a flagship of
        // class 2 gives 3. The list reads this grade and may report its first ship in its own
        // OnStart, so the grade and the callback are both set here at creation.
        m_listPanel!.SetGrade((PlayerManager.LocalPlayer?.RvRShip?.Reference.GradeIndex ?? 0) + 1);
        m_listPanel.OnFocusedCallback = OnFocusedBattleShip;
    }

    public void OnFocusedBattleShip(Data.Ship? battleShip)
    {
        // Losing the focus keeps the last ship on show, and the buttons go on using it.
        if (battleShip is null)
            return;
        m_battleShipInfo?.Show(battleShip);
        Stage.Show(battleShip);
    }

    /// <summary>
    /// The model may still be null, which Offer ignores. OnBack goes along as the step to take once
    /// the build has started.
    /// </summary>
    public void OnBuild() => BattleshipBuildUpTargetDialog.Offer(m_battleShipInfo?.Reference, OnBack);

    public void OnDetailStats()
    {
        if (m_battleShipInfo?.Reference is { } model)
            DialogManager.Open<BattleshipDetailStatsDialog>("BATTLESHIP_DETAIL_STATS_DIALOG")?.SetBattleShip(model);
    }

    public void OnImmediatelyBuild()
    {
        // No callback: this page has nothing to redo after the completion.
        if (m_battleShipInfo?.Reference is { } model)
            DialogManager.Open<BattleshipBuildStatusDialog>("BATTLESHIP_BUILD_STATUS_DIALOG")?.SetBuildUpTarget(model, null);
    }
}

/// <summary>What a ship takes, and the order to build it.</summary>
public sealed class BattleshipBuildUpTargetDialog : ConsumeDialog
{
    private Button? m_buildUpButton;
    private ReferenceInfo? m_battleShipInfo;
    private Label? m_guideLabel;
    private Action? m_buildStartCallback;

    public Data.Ship? Reference { get; private set; }

    /// <summary>Opens the dialog, unless the dock is taken.</summary>
    public static void Offer(Data.Ship? model, Action? buildStartCallback)
    {
        // Asked before the model is looked at, so a taken dock is reported even when no ship is
        // chosen.
        if (PlayerManager.LocalPlayer is { IsBuildingShip: true })
            DialogManager.Message("ALREADY_BUILDING_ANOTHER_SHIP");
        else if (model is not null)
            DialogManager.Open<BattleshipBuildUpTargetDialog>("BATTLESHIP_BUILDUP_TARGET_DIALOG")?.SetBuildUpTarget(model, buildStartCallback);
    }

    public void SetBuildUpTarget(Data.Ship battleShip, Action? buildStartCallback)
    {
        (Reference, m_buildStartCallback) = (battleShip, buildStartCallback);
        m_battleShipInfo?.SetReference(battleShip);
        // Emptied first, so that a second call does not add to the materials of the earlier ship.
        ClearMaterials();
        foreach (var material in battleShip.BuildMaterials)
            AddMaterial(material.id, material.count);
        // One result decides both the guide text and the button, so the two cannot disagree.
        var isEnough = UpdateMaterialList();
        m_guideLabel.Print(Text(isEnough ? "DOCK_ONE_AT_A_TIME" : "DOCK_MATERIALS_SHORT"));
        m_buildUpButton.Allow(isEnough);
    }

    public void OnBuildUp()
    {
        if (Reference is not { } model || PlayerManager.LocalPlayer is not { } player)
            return;
        // Asked again, since a build may have begun after the dialog was opened. The checks form a
        // chain, so only the first obstacle is reported: dock, then price, then level. A build
        // level of 20 refuses a player of level 19 and admits one of level 20. The text key for a
        // missing price is joined from the cost type, so each type in use needs its own
        // NOT_ENOUGH_ text.
        if (player.IsBuildingShip)
            DialogManager.Message("ALREADY_BUILDING_ANOTHER_SHIP");
        else if (!player.HaveAsset(model.BuildCostTye, model.BuildCostValue))
            DialogManager.Message("NOT_ENOUGH_" + model.BuildCostTye);
        else if (player.Level < model.BuildLevel)
            DialogManager.MessageIndirect(Text("LEVEL_FOR_BUILDING_A_SHIP_IS_TOO_LOW", model.BuildLevel));
        else
            Http?.ReqShipBuildStart(model.Id, Answer(this, () =>
            {
                // The callback is handed to the message instead of being called here; the dialog
                // itself closes right after.
                DialogManager.MessageIndirect(Text("START_BATTLESHIP_BUILD", model.GradeText, model.Name), m_buildStartCallback);
                Close();
            }));
    }

    protected override Vector3 CalculateStartOffset() => Vector3.Zero;
}

/// <summary>The ship in the dock. Its price for finishing at once stands in the button, so nothing more is asked.</summary>
public sealed class BattleshipBuildStatusDialog : Dialog
{
    private ReferenceInfo? m_battleShipInfo;
    private BattleshipBuildStatus? m_status;
    private Action? m_buildCallback;

    /// <summary>
    /// Call this after opening: the button takes its model from the status part that is filled
    /// here. The callback may be null.
    /// </summary>
    public void SetBuildUpTarget(Data.Ship battleShip, Action? callback)
    {
        m_buildCallback = callback;
        m_battleShipInfo?.SetReference(battleShip);
        m_status?.SetBattleship(battleShip);
    }

    public void OnImmediatelyBuild()
    {
        if (m_status?.RefShip is not { } model || PlayerManager.LocalPlayer is not { } player)
            return;
        // The price is calculated at the moment of pressing, not kept from the opening.
        if (!player.HaveAsset(EPOINT_TYPE.CASH_POINTS, player.CalculateImmShipBuildCost()))
            DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        else
            Http?.ReqShipBuildEnd(model.Id, Answer(this, () =>
            {
                // The dialog closes before the callback runs, so the page below refreshes last,
                // after the flash and the notice.
                Close();
                Flash(0.5f);
                DialogManager.Notice("BATTLESHIP_BUILD_COMPLETION_MESSAGE");
                m_buildCallback?.Invoke();
            }));
    }
}
