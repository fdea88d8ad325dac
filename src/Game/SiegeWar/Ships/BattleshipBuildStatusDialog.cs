/*
 * Shows the card and the construction progress of one ship and can end the build; when that
 * succeeds, it closes and runs the callback given by its opener.
 */
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The dialog of the ship under construction.</summary>
public sealed class BattleshipBuildStatusDialog : Dialog
{
    private ReferenceInfo? m_battleShipInfo;
    private BattleshipBuildStatus? m_status;
    private Action? m_buildCallback;

    public void SetBuildUpTarget(Data.Ship battleShip, Action? callback)
    {
        m_buildCallback = callback;
        m_battleShipInfo?.SetReference(battleShip);
        m_status?.SetBattleship(battleShip);
    }

    public void OnImmediatelyBuild()
    {
        if (m_status?.RefShip is { } model)
            EndBuild(model, OnBuilt);
    }

    private void OnBuilt()
    {
        DialogManager.Notice("BATTLESHIP_BUILD_COMPLETION_MESSAGE");
        // The notice appears in either case, but if the dialog was destroyed during the request,
        // the callback is not run.
        if (!this.Alive())
            return;
        Close();
        m_buildCallback?.Invoke();
    }
}
