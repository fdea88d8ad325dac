/*
 * Shows the level, time and price needed to build a ship model and whether the player's level is
 * high enough. All drawing happens in SetReference, which OnBuilt repeats when a ship of the same
 * model is finished.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>What it takes to build a ship: level, time, price.</summary>
public sealed class BuildInfo : Component
{
    private Label? m_buildPlayerLevelLabel, m_buildTimeLabel;
    private Cost? m_buildCost;
    private Button? m_buildButton;

    public Data.Ship? Reference { get; private set; }

    protected override void OnCreate() => Bus.Listen<Instance.Ship>(Message.BATTLESHIP_BUILD_END, OnBuilt);

    private void OnBuilt(Instance.Ship ship)
    {
        if (ship.RefId == Reference?.Id)
            SetReference(Reference);
    }

    public void SetReference(Data.Ship? battleShip)
    {
        if ((Reference = battleShip) is not { } ship)
            return;
        // Without a local player the comparison with null is false, so the ship counts as not
        // locked.
        var isLocked = PlayerManager.LocalPlayer?.Level < ship.BuildLevel;
        m_buildButton.ShowReadiness(!isLocked);
        m_buildPlayerLevelLabel.Reveal(isLocked);
        m_buildPlayerLevelLabel.Print(TextTable.Format("REQUIRE_PLAYER_LEVEL", ship.BuildLevel));
        // BuildTime is in minutes and the text takes seconds: 90 becomes 5400, while 0 prints the
        // text for immediate completion.
        m_buildTimeLabel.Print(ship.BuildTime <= 0 ? TextTable.Format("IMMEDIATE_COMPLETION") : TextTable.MakeTimeText(ship.BuildTime * 60));
        m_buildCost.OrNull()?.SetCost(ship.BuildCostValue, ship.BuildCostTye);
    }
}
