using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>The ship that goes to the realm war, and how much of the catalogue the player has.</summary>
public sealed class ShipInfoDialog : ShipPage
{
    private static ShipInfoDialog? s_shown;

    private InstanceInfo? m_battleShipInfo;
    private Label? m_curCountLabel, m_maxCountLabel;

    /// <summary>The model that the page shows; null while it is closed.</summary>
    public static Entity.Ship? ShipEntity => s_shown.OrNull()?.Stage.ShipEntity.OrNull();

    public void OnDetailStats()
    {
        if (m_battleShipInfo?.Instance is { } ship)
            DialogManager.Open<BattleshipDetailStatsDialog>("BATTLESHIP_DETAIL_STATS_DIALOG")?.SetBattleShip(ship);
    }

    public void OnUpgrade()
    {
        if (PlayerManager.LocalPlayer?.RvRShip is { } ship)
            DialogManager.Open<BattleshipUpgradeDialog>("UPGRADE_SHIP_DIALOG")?.SetSource(ship);
    }

    /// <summary>Does nothing: the page shows a single ship.</summary>
    public void OnLeft() { }

    /// <summary>Does nothing: the page shows a single ship.</summary>
    public void OnRight() { }

    public void OnBuildUp()
    {
        if (ShipTable.Instance.GetList(0).TrueForAll(model => Dock.Owned(model) is not null))
            DialogManager.Notice("DOCK_ALL_BUILT");
        else
            DialogManager.Open("BATTLESHIP_BUILDUP_DIALOG");
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        s_shown = this;
        var player = PlayerManager.LocalPlayer;
        m_battleShipInfo.Reveal(player?.RvRShip is not null);
        m_battleShipInfo?.SetInstance(player?.RvRShip);
        Stage.Show(player?.RvRShip?.Reference);
        m_curCountLabel.PrintNumber(player?.ShipInventory.Count ?? 0);
        m_maxCountLabel.PrintNumber(ShipTable.Instance.GetShipCount(0));
    }
}
