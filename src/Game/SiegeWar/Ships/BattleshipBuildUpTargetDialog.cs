/*
 * Lists the materials for a ship model, enables the build button only if the player has enough,
 * and asks the server to start construction. Callers go through the static Open, which passes the
 * model and a callback to SetBuildUpTarget; Renew repeats that setup with the same values.
 * OnBuildUp checks the other conditions, and on success hands the callback to the start message
 * and closes the dialog.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>Shows the materials for a ship and starts its construction.</summary>
public sealed class BattleshipBuildUpTargetDialog : ConsumeDialog
{
    private Button? m_buildUpButton;
    private ReferenceInfo? m_battleShipInfo;
    private Label? m_guideLabel;
    private Action? m_buildStartCallback;

    public Data.Ship? Reference { get; private set; }

    public static void Open(Data.Ship? model, Action? buildStartCallback)
    {
        // A null model opens nothing, so callers may pass a card's Reference unchecked.
        if (model is not null)
            DialogManager.Open<BattleshipBuildUpTargetDialog>("BATTLESHIP_BUILDUP_TARGET_DIALOG")?.SetBuildUpTarget(model, buildStartCallback);
    }

    public void SetBuildUpTarget(Data.Ship battleShip, Action? buildStartCallback)
    {
        (Reference, m_buildStartCallback) = (battleShip, buildStartCallback);
        m_battleShipInfo?.SetReference(battleShip);
        // The setup can run again through Renew; without this, the materials would be added a
        // second time.
        ClearMaterials();
        foreach (var material in battleShip.BuildMaterials)
            AddMaterial(material.id, material.count);
        var isEnough = UpdateMaterialList();
        m_guideLabel.Print(TextTable.Format(isEnough ? "DOCK_ONE_AT_A_TIME" : "DOCK_MATERIALS_SHORT"));
        m_buildUpButton.Allow(isEnough);
    }

    public void OnBuildUp()
    {
        if (Reference is not { } model || PlayerManager.LocalPlayer is not { } player)
            return;
        // The first failed check decides the message: a player short of both the price and the
        // level is told only about the price. Materials are not checked here, because the button
        // was set by SetBuildUpTarget.
        if (player.IsBuildingShip)
            DialogManager.Message("ALREADY_BUILDING_ANOTHER_SHIP");
        else if (!player.HaveAsset(model.BuildCostTye, model.BuildCostValue))
            DialogManager.Message("NOT_ENOUGH_" + model.BuildCostTye);
        else if (player.Level < model.BuildLevel)
            DialogManager.MessageIndirect(TextTable.Format("LEVEL_FOR_BUILDING_A_SHIP_IS_TOO_LOW", model.BuildLevel));
        else
            ServerCall.Send((http, answer) => http.ReqShipBuildStart(model.Id, answer), () =>
            {
                DialogManager.MessageIndirect(TextTable.Format("START_BATTLESHIP_BUILD", model.GradeText, model.Name), m_buildStartCallback);
                this.OrNull()?.Close();
            });
    }

    protected override void Renew()
    {
        // Passes the stored callback back in, since SetBuildUpTarget overwrites it.
        if (Reference is { } model)
            SetBuildUpTarget(model, m_buildStartCallback);
    }

    protected override Vector3 CalculateStartOffset() => Vector3.Zero;
}
