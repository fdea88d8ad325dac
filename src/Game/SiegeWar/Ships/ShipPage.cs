namespace OVMod.UI.Ship;

/// <summary>A page that shows a ship in orbit behind it.</summary>
public abstract class ShipPage : Dialog
{
    protected ShipStage Stage => field ??= Node.GetOrAdd<ShipStage>();

    /// <summary>Hides the ship as soon as the page begins to close, so that the page below can show its own.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        Stage.Enabled = false;
    }
}
