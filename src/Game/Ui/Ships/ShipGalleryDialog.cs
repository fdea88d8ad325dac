/*
 * Shows the player's ships and the values of a single one. ShipGalleryDialog has two modes, told
 * apart by whether a siege point is set, and hands that point on to the card dialog.
 * ShipInfoDialog shows the flagship and leads to building. BattleshipDetailStatsDialog takes
 * either an owned ship or a bare model and brings both to the same display. The two pages read the
 * player again each time they are enabled.
 */
using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>All battleships as cards below the flagship. From a station of the siege war it leads to sending one out.</summary>
public sealed class ShipGalleryDialog : ShipPage
{
    private NodeTemplate? m_siegeWarNavigationPrefab;
    private InstanceInfo? m_flagshipInfo;
    private Node? m_homeGroup, m_siegeWarGroup, m_dockButton;
    private SiegewarPoint? m_siegewarPoint;

    public void OnSiegeWarMode(SiegewarPoint siegewarPoint)
    {
        // Set before UpdateInfo, which chooses between the home and siege groups by it. Nothing
        // here resets it, so the dialog stays in siege mode.
        m_siegewarPoint = siegewarPoint;
        // Without a navigation of its own for the siege, the usual one stays in use.
        m_navigationPanelPrefab = m_siegeWarNavigationPrefab ?? m_navigationPanelPrefab;
        UpdateInfo();
    }

    public void OnSelectedShipInfo(Node go)
    {
        // At home the point is null and is passed on as such.
        if (go.Get<ReferenceInfo>()?.Reference is { } ship)
            DialogManager.Open<BattleShipShowDialog>("BATTLESHIP_SHOW_DIALOG")?.SetSiegewarBattleship(ship, m_siegewarPoint);
    }

    public void OnFlagship() => DialogManager.Open("SHIP_INFO_DIALOG");

    public void OnDock()
    {
        // Opens only when the build target is found in the table. UpdateInfo is the callback, so
        // the dock button is judged again once the ship is finished.
        if (ShipTable.Instance.Find(PlayerManager.LocalPlayer?.ShipBuildTarget ?? "") is { } ship)
            DialogManager.Open<BattleshipBuildStatusDialog>("BATTLESHIP_BUILD_STATUS_DIALOG")?.SetBuildUpTarget(ship, UpdateInfo);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Repeated on each enabling, because the flagship or the dock may have changed while
        // another page was in front.
        UpdateInfo();
    }

    private void UpdateInfo()
    {
        var player = PlayerManager.LocalPlayer;
        m_flagshipInfo?.SetInstance(player?.RvRShip);
        Stage.Show(player?.RvRShip?.Reference);
        m_homeGroup.Reveal(m_siegewarPoint is null);
        m_siegeWarGroup.Reveal(m_siegewarPoint is not null);
        // The pattern is also false without a player, so the button is hidden then.
        m_dockButton.Reveal(player is { IsBuildingShip: true });
    }
}

/// <summary>The ship that goes to the realm war, and how much of the catalogue the player has.</summary>
public sealed class ShipInfoDialog : ShipPage
{
    private InstanceInfo? m_battleShipInfo;
    private Label? m_curCountLabel, m_maxCountLabel;

    public void OnDetailStats()
    {
        // Passes the owned ship and not its model, which selects the overload that shows its
        // upgrade and its own values.
        if (m_battleShipInfo?.Instance is { } ship)
            DialogManager.Open<BattleshipDetailStatsDialog>("BATTLESHIP_DETAIL_STATS_DIALOG")?.SetBattleShip(ship);
    }

    public void OnBuildUp() => DialogManager.Open("BATTLESHIP_BUILDUP_DIALOG");

    protected override void OnEnable()
    {
        base.OnEnable();
        var player = PlayerManager.LocalPlayer;
        // Without a flagship the part is hidden, and it still receives null so that it does not
        // keep an earlier ship.
        m_battleShipInfo.Reveal(player?.RvRShip is not null);
        m_battleShipInfo?.SetInstance(player?.RvRShip);
        Stage.Show(player?.RvRShip?.Reference);
        m_curCountLabel.PrintNumber(player?.ShipInventory.Count ?? 0);
        m_maxCountLabel.PrintNumber(ShipTable.Instance.GetShipCount(0));
    }
}

/// <summary>All values of a ship.</summary>
public sealed class BattleshipDetailStatsDialog : Dialog
{
    private ReferenceInfo? m_shipInfo;
    private Label? m_labelLife;

    /// <summary>
    /// An owned ship brings its own controller, so its current values are shown.
    /// </summary>
    public void SetBattleShip(Instance.Ship battleShip) => Show(battleShip.Reference, battleShip.Upgrade, battleShip.StatController);

    public void SetBattleShip(Data.Ship reference)
    {
        // A model has no controller, so one is made from its base values for this display alone.
        // It is reset before anything is read from it, and the upgrade counts as 0.
        var stats = new Stats.Controller(reference.StatCollection);
        stats.Reset();
        Show(reference, 0, stats);
    }

    private void Show(Data.Ship model, uint upgrade, Stats.Controller stats)
    {
        m_shipInfo?.SetReference(model, upgrade);
        m_labelLife.PrintNumber(stats.MaxLife);
        // Life has its own label; the other values are found as rows below the node, so a row
        // added to the layout is filled without a change here.
        foreach (var row in Node.GetAllBelow<SpecifyStatInfo>(true))
            row.SetStatControler(stats, null);
    }
}
