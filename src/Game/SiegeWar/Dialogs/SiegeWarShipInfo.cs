using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>The card of a ship: where it is, how many units are aboard, and the progress of its voyage.</summary>
public sealed class SiegeWarShipInfo : Component
{
    /// <summary>Returns whether a ship's card offers the button that opens its crew.</summary>
    public delegate bool ActiveDeployBtn(OwnedShip ship);

    private Label? m_shipNameLable, m_shipInfoLable, m_shipMoveTimeLable, m_crewLabel, m_keyLabel;
    private Sprite? m_shipIcon;
    private ProgressBar? m_voyageBar;
    private Node? m_shipGroup, m_shipAdd, m_select, m_deployBtn;

    /// <summary>What a free place says: that a ship can join here, or only that the place is free.</summary>
    private Node? m_addOffer, m_addNone;

    private Action<OwnedShip?>? m_onSelect;
    private Action<OwnedShip>? m_onDeploy;
    private ActiveDeployBtn? m_activeDeploy;
    private DateTime m_departure, m_arrival;

    /// <summary>The position and destination that are shown, to notice when the ship's have changed.</summary>
    private (uint Point, uint Goal) m_shown;

    public OwnedShip? Ship { get; private set; }

    public Node? DeployButton => m_deployBtn;

    public void SetShip(OwnedShip? ship, Action<OwnedShip?>? onSelect, Action<OwnedShip>? onDeploy, ActiveDeployBtn? activeDeploy)
    {
        (Ship, m_onSelect, m_onDeploy, m_activeDeploy) = (ship, onSelect, onDeploy, activeDeploy);
        UpdateSelect(false);
        UpdateInfo();
    }

    public void SetKey(Key key)
    {
        Node.GetOrAdd<HotKey>().Key = key;
        m_keyLabel.OrNull()?.Node.Parent!.SetActive(key != Key.None);
        m_keyLabel.Print(key.Cap());
    }

    public void UpdateInfo()
    {
        m_shipGroup.Reveal(Ship is not null);
        m_shipAdd.Reveal(Ship is null);
        if (Ship is not { } ship)
        {
            m_deployBtn.Reveal(false);
            return;
        }
        UpdateShipInfo(ship);
        UpdateShip(ship);
        UpdateMoveTime();
    }

    public void OfferPlace(bool canJoin)
    {
        m_addOffer.Reveal(canJoin);
        m_addNone.Reveal(!canJoin);
    }

    public void UpdateSelect(bool bSelect) => m_select.Reveal(bSelect);

    public void OnSelectSlot() => m_onSelect?.Invoke(Ship);

    public void OnUnitDeploy()
    {
        if (Ship is not null)
            m_onDeploy?.Invoke(Ship);
    }

    /// <summary>Updates the card, since the crew may have changed while another screen covered it.</summary>
    protected override void OnEnable() => UpdateInfo();

    protected override void OnUpdate()
    {
        if (Ship is not null && m_shown != (Ship.SiegeWarCutPoint, Ship.SiegeWarDstPoint))
            UpdateInfo();
        UpdateMoveTime();
    }

    private void UpdateShipInfo(OwnedShip ship)
    {
        m_shipNameLable.Print(ship.Reference.Name);
        IconTable.SetIconToUISprite(m_shipIcon, "SHIP", ship.Reference.Prefab);
        m_crewLabel.Print(Utils.Format("{0}[9DAFC4]/{1}[-]", PlayerManager.LocalPlayer?.CharacterInventory.GetShipUnitList(ship.RefId).Count, ship.Reference.LoadageChar));
    }

    /// <summary>Where the ship is, and the button that seats units.</summary>
    private void UpdateShip(OwnedShip ship)
    {
        m_shown = (ship.SiegeWarCutPoint, ship.SiegeWarDstPoint);
        (m_departure, m_arrival) = (ship.SiegeWarDepartureTime, ship.SiegeWarArrivaTime);
        var offersSeats = m_activeDeploy?.Invoke(ship) == true;
        m_deployBtn.Reveal(offersSeats);
        m_shipInfoLable.Print(Whereabouts(ship));
        m_shipMoveTimeLable.Reveal(ship.IsSiegeWarMove);
        m_voyageBar.Reveal(ship.IsSiegeWarMove && !offersSeats);
    }

    private void UpdateMoveTime()
    {
        if (Ship is not { IsSiegeWarMove: true })
            return;
        var left = UCTime.CalcRemainedSecondsTo(m_arrival);
        m_shipMoveTimeLable.PrintMinutes(left);
        m_voyageBar.Fill(1 - (float)(left / Math.Max(1, (m_arrival - m_departure).TotalSeconds)));
    }

    private static string Whereabouts(OwnedShip ship)
    {
        var place = SiegeWarSystem.Instance?.GetTileInfo(ship.SiegeWarMap, ship.IsSiegeWarMove ? ship.SiegeWarDstPoint : ship.SiegeWarCutPoint);
        var text = ship.IsSiegeWarMove ? "SIEGE_BOUND_FOR" : ship.IsSiegeStation() ? "SIEGEWAR_IN_PORT" : "SIEGEWAR_IN_PLANET";
        return place is null ? "" : TextTable.Format(text, place.Name);
    }
}
