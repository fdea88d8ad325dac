using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using OVMod.TileMap;
using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>The common part of the dialogs of planets and stations: sending the chosen ship there, at normal speed, boosted or by teleport.</summary>
public abstract class SiegeWarStructureDialog : Dialog
{
    /// <summary>The colours of a price that the player cannot pay.</summary>
    private const string Red = "FF5A4F", RedOnAmber = "B3120A";

    /// <summary>
    /// Only one of these is shown: the first when the ship is here, the second when it is under way or missing, the third
    /// when it can set out.
    /// </summary>
    private Node? m_pointGuide, m_movingGuide, m_voyageGroup;
    private Label? m_moveLable, m_moveTimeLabel, m_courseLabel, m_timeMoveLabel, m_timeBoostLabel;
    private Label? m_costTeleportLable, m_costBoostLable, m_costMoveLable;
    private Sprite? m_costTeleportIcon, m_costBoostIcon, m_costMoveIcon;
    private PathInfo? m_pathInfo;
    private AudioClip? m_sailClip;

    protected Tile m_tile = null!;
    protected SiegewarPoint m_siegewarPoint = null!;
    protected Siegewar m_siegewar = null!;
    protected SiegeWarPlanarFigure m_siegeWarPlanarFigure = null!;

    private Action? m_closeCallback;
    private DateTime? m_arrival;

    protected static SiegeWarSystem War => SiegeWarSystem.Instance!;

    /// <summary>False when the foot of the screen is needed for something other than the voyage.</summary>
    protected virtual bool OffersVoyage => true;

    public virtual void SetInfo(SiegeWarPlanarFigure figure, Siegewar siegewar, Tile tile, Action? closeCallback)
    {
        (m_siegeWarPlanarFigure, m_siegewar, m_tile, m_closeCallback) = (figure, siegewar, tile, closeCallback);
        m_siegewarPoint = tile.GetInfo<SiegewarPoint>()!;
        UpdateShips();
    }

    public void OnMove() => Sail(isBoost: false);

    public void OnBoost() => Sail(isBoost: true);

    public void OnTeleport()
    {
        if (Plan() is not var (ship, from, voyage))
            return;
        if (TutorialManager.IsProgressing)
            Teleport();
        else if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, voyage.TeleportCost) != true)
            DialogManager.Notice("NOT_ENOUGH_CASH_POINTS");
        else
            AskToGiveUp(ship, () => DialogManager.ConsumeMessageIndirect(Question("SIEGEWAR_TELEPORT_CONFIRM", ship), EPOINT_TYPE.CASH_POINTS, voyage.TeleportCost, Teleport));

        void Teleport() => War.TeleportToPoint(m_siegewar.Id, ship, from, m_tile.Point, () =>
        {
            if (DialogManager.Open<TeleportDialog>("RVR_TELEPORT_DIALOG") is { } jump)
            {
                jump.SetShip(ship);
                jump.AddCloseCallback(() => TeleportCallBack(ship));
            }
            else
                TeleportCallBack(ship);
        });
    }

    /// <summary>Every way of closing returns the board to the overview, unless the map is closing too.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        if (SiegeWarMapDialog.Instance is not { IsClosing: false })
            return;
        CloseCall();
        m_closeCallback?.Invoke();
    }

    /// <summary>Called when one of the player's ships has arrived, left or changed.</summary>
    protected virtual void UpdateShips()
    {
        UpdateCost();
        UpdateGuide();
    }

    protected virtual void OnArriveAtDestination() => OnShipsChanged();

    protected virtual void TeleportCallBack(OwnedShip ship)
    {
        if (m_siegeWarPlanarFigure.Alive())
            m_siegeWarPlanarFigure.LocalPlayerShipPos(ship, m_tile.Point);
        if (this.Alive())
            OnShipsChanged();
    }

    private void CloseCall() => War.Renew(m_siegewar.Id);

    private void Sail(bool isBoost)
    {
        if (Plan() is not var (ship, from, voyage))
            return;
        if (SiegeRules.Fuel(isBoost) is not { } fuel)
            AskToGiveUp(ship, Send);
        else if (!HasFuel(voyage, isBoost))
            DialogManager.Notice("NOT_ENOUGH_REQUIRED_ITEM", null, fuel.Name);
        else
            AskToGiveUp(ship, () => DialogManager.ConsumeMessageIndirect(Question("SIEGEWAR_BOOST_CONFIRM", ship), fuel, voyage.Cost(isBoost), Send));

        void Send() => War.MoveToPoint(m_siegewar.Id, ship, from, m_tile.Point, isBoost, () =>
        {
            Audio.Manager.Instance?.PlayUISfx(m_sailClip);
            if (this.Alive())
                OnBack();
            m_siegeWarPlanarFigure.OrNull()?.LocalPlayerShipMove(ship, from, m_tile.Point, ship.SiegeWarDepartureTime, ship.SiegeWarArrivaTime);
        });
    }

    /// <summary>Asks first if the ship lies at a planet that the player holds.</summary>
    private void AskToGiveUp(OwnedShip ship, Action goOn)
    {
        if (War.IsOccupyShip(m_siegewar.Id, ship))
            DialogManager.OptionalMessage("SIEGEWAR_MOVE_NOTICE", goOn);
        else
            goOn();
    }

    protected static List<Instance.Character> Crew(OwnedShip? ship) =>
        (ship is null ? null : PlayerManager.LocalPlayer?.CharacterInventory.GetShipUnitList(ship.RefId)) ?? [];

    /// <summary>The question before the way is paid. It warns of a voyage to a planet without a crew, since only a station takes units aboard.</summary>
    private string Question(string textId, OwnedShip ship)
    {
        var question = TextTable.Format(textId, m_siegewarPoint.Name);
        return m_siegewarPoint.IsStation || Crew(ship).Count > 0 ? question : TextTable.Format("SIEGE_NO_CREW", ship.Reference.Name) + "\n" + question;
    }

    /// <summary>The voyage of the chosen ship to this place. Null while it is moving or when it is here.</summary>
    private (OwnedShip Ship, Point From, Voyage Voyage)? Plan() =>
        War.SelectShip is { IsSiegeWarMove: false } ship && War.GetPoint(ship.SiegeWarMap, ship.SiegeWarCutPoint) is { } from
        && War.Plan(m_siegewar.Id, ship, from, m_tile.Point) is var (voyage, _) ? (ship, from, voyage) : null;

    private void UpdateCost()
    {
        if (Plan() is not var (ship, from, voyage))
            return;
        m_courseLabel.Print(TextTable.Format("SIEGE_COURSE", ship.Reference.Name, War.GetTileInfo(m_siegewar.Id, from)?.Name));
        m_pathInfo.OrNull()?.SetInfo(voyage.Steps, from, m_tile.Point);
        m_timeMoveLabel.PrintMinutes(voyage.Seconds(isBoost: false));
        m_timeBoostLabel.PrintMinutes(voyage.Seconds(isBoost: true));
        ShowPrice(m_costMoveLable, voyage.Cost(isBoost: false), HasFuel(voyage, isBoost: false), RedOnAmber);
        ShowPrice(m_costBoostLable, voyage.Cost(isBoost: true), HasFuel(voyage, isBoost: true), Red);
        ShowPrice(m_costTeleportLable, voyage.TeleportCost, PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, voyage.TeleportCost) == true, Red);
        IconTable.SetIconToUISprite(m_costMoveIcon, SiegeRules.Fuel(isBoost: false));
        IconTable.SetIconToUISprite(m_costBoostIcon, SiegeRules.Fuel(isBoost: true));
        IconTable.SetIconToUISprite(m_costTeleportIcon, "COMMON", nameof(EPOINT_TYPE.CASH_POINTS));
    }

    private static bool HasFuel(Voyage voyage, bool isBoost) => SiegeRules.Fuel(isBoost) is not { } fuel
        || PlayerManager.LocalPlayer?.Inventory.CountWithRef(fuel.Id) >= voyage.Cost(isBoost);

    private static void ShowPrice(Label? label, double price, bool isEnough, string shortColor) =>
        label.Print(Utils.Format(isEnough ? "{0:n0}" : "[{1}]{0:n0}[-]", price, shortColor));

    private void UpdateGuide()
    {
        var ship = War.SelectShip;
        m_arrival = ship is { IsSiegeWarMove: true } && ship.SiegeWarDstPoint == m_siegewarPoint.Id ? ship.SiegeWarArrivaTime : null;
        m_voyageGroup.Reveal(OffersVoyage && Plan() is not null);
        m_pointGuide.Reveal(OffersVoyage && ship is { IsSiegeWarMove: false } && ship.SiegeWarCutPoint == m_siegewarPoint.Id);
        m_movingGuide.Reveal(OffersVoyage && ship is not { IsSiegeWarMove: false });
        m_moveLable.Print(TextTable.Localization(ship is null ? "SIEGEWAR_SHIP_NO_EXISTS" : m_arrival is null ? "SIEGEWAR_MOVE_OTHER" : "SIEGEWAR_MOVING"));
        m_moveTimeLabel.Reveal(m_arrival is not null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.SGW_SHIP_ARRIVE, OnArriveAtDestination);
        Bus.Listen(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE, OnShipsChanged);
        Bus.Listen(Message.UPDATE_ASSETS, UpdateCost);
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateCost);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetCaption(m_siegewarPoint.Name);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_arrival is { } arrival)
            m_moveTimeLabel.PrintMinutes(UCTime.CalcRemainedSecondsTo(arrival));
    }

    private void OnShipsChanged()
    {
        if (!IsClosing)
            UpdateShips();
    }
}
