using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The ship in the dock. Its price for finishing at once stands in the button, so nothing more is asked.</summary>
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
        if (m_status?.RefShip is not { } model || PlayerManager.LocalPlayer is not { } player)
            return;
        if (!player.HaveAsset(EPOINT_TYPE.CASH_POINTS, player.CalculateImmShipBuildCost()))
            DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        else
            Http?.ReqShipBuildEnd(model.Id, Answer(this, () =>
            {
                Close();
                Flash(0.5f);
                DialogManager.Notice("BATTLESHIP_BUILD_COMPLETION_MESSAGE");
                m_buildCallback?.Invoke();
            }));
    }
}
