using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.Ship;

/// <summary>All battleships as cards below the flagship. From a station of the siege war it leads to sending one out.</summary>
public sealed class ShipGalleryDialog : ShipPage
{
    private NodeTemplate? m_siegeWarNavigationPrefab;
    private InstanceInfo? m_flagshipInfo;
    private Node? m_homeGroup, m_dockButton;

    /// <summary>Says at a station whether a further ship can sail from it.</summary>
    private Label? m_siegeWarNote;
    private SiegewarPoint? m_siegewarPoint;

    public void OnSiegeWarMode(SiegewarPoint siegewarPoint)
    {
        m_siegewarPoint = siegewarPoint;
        m_navigationPanelPrefab = m_siegeWarNavigationPrefab ?? m_navigationPanelPrefab;
        UpdateInfo();
    }

    public void OnSelectedShipInfo(Node go)
    {
        if (go.Get<ReferenceInfo>()?.Reference is { } ship)
            DialogManager.Open<BattleShipShowDialog>("BATTLESHIP_SHOW_DIALOG")?.SetSiegewarBattleship(ship, m_siegewarPoint);
    }

    public void OnFlagship() => DialogManager.Open("SHIP_INFO_DIALOG");

    public void OnDock()
    {
        if (ShipTable.Instance.Find(PlayerManager.LocalPlayer?.ShipBuildTarget ?? "") is { } ship)
            DialogManager.Open<BattleshipBuildStatusDialog>("BATTLESHIP_BUILD_STATUS_DIALOG")?.SetBuildUpTarget(ship, UpdateInfo);
    }

    /// <summary>
    /// Asks which ships are at the siege, which the game does not know yet after a new start. At a station it knows, and a late
    /// answer could overtake an order.
    /// </summary>
    protected override void OnStart()
    {
        base.OnStart();
        if (m_siegewarPoint is null)
            ServerCall.Quietly(static () => SiegeWarSystem.Instance?.SiegeWarShipList(static _ => Bus.Send(Message.BATTLESHIP_ACTIVATED, "")));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        UpdateInfo();
    }

    private void UpdateInfo()
    {
        var player = PlayerManager.LocalPlayer;
        m_flagshipInfo?.SetInstance(player?.RvRShip);
        Stage.Show(player?.RvRShip?.Reference);
        m_homeGroup.Reveal(m_siegewarPoint is null);
        m_siegeWarNote.PrintOrHide(m_siegewarPoint is not { } station ? null
            : TextTable.Localization(SiegeWarSystem.Instance?.JoinHindrance(station) is null ? "DOCK_CHOOSE_FOR_SIEGE" : "DOCK_NONE_FOR_SIEGE"));
        m_dockButton.Reveal(player is { IsBuildingShip: true });
    }
}
