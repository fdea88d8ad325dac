/*
 * Shows one ship model on the card and the stage, and works out which buttons apply from the
 * player's own ship of that model and the siege war point. The Set methods store both and call
 * UpdateBattleShip, which runs again after a finished build, a new flagship, a voyage or a return.
 * The handlers look the owned ship up afresh, send their request and refresh in its callback. A
 * callback can outlive the page, so it checks that the page is alive before it redraws.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The page of one battleship: to build it, to improve it and, at a station of the siege war, to send it out or call it home.</summary>
public sealed class BattleShipShowDialog : ShipPage
{
    /// <summary>The notice of a voyage or a return comes once the flash has faded.</summary>
    private const float FlashSeconds = 1, NoticeDelay = 1.5f;

    private InstanceInfo? m_battleShipInfo;
    private Node? m_voyageBtn, m_returnBtn;

    /// <summary>The button that improves the ship: the page's main one, or a plain one where the ship can be sent out.</summary>
    private Node? m_mainUpgrade, m_sideUpgrade;

    /// <summary>Says why a ship of the player's cannot be sent out.</summary>
    private Label? m_stayNote;
    /// <summary>
    /// Null when the page is opened through SetBattleship; then neither a voyage nor a return is
    /// offered.
    /// </summary>
    private SiegewarPoint? m_siegewarPoint;

    public Data.Ship? Reference { get; private set; }

    /// <summary>
    /// Looked up on each read, so a ship that has just been built is found at the next refresh.
    /// </summary>
    public Instance.Ship? Instance => Owned(Reference);

    public void SetBattleship(Data.Ship battleship) => SetSiegewarBattleship(battleship, null);

    public void SetSiegewarBattleship(Data.Ship battleship, SiegewarPoint? siegewarPoint)
    {
        (Reference, m_siegewarPoint) = (battleship, siegewarPoint);
        m_caption = "BATTLESHIP_NAME_" + battleship.Id;
        UpdateBattleShip();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<Instance.Ship>(Message.BATTLESHIP_BUILD_END, OnBuilt);
    }

    /// <summary>
    /// Runs for any finished ship, since UpdateBattleShip itself finds out whether the shown model
    /// is now owned.
    /// </summary>
    private void OnBuilt(Instance.Ship ship) => UpdateBattleShip();

    private void UpdateBattleShip()
    {
        // A build message can arrive before a model has been set.
        if (Reference is null)
            return;
        m_battleShipInfo?.Show(Reference);
        Stage.Show(Reference);
        // These values stand unless there is a point, an owned ship and a running siege war
        // system, which leaves the main upgrade button as the one shown.
        var (canLeave, canReturn, hindrance) = (false, false, (string?)null);
        if (m_siegewarPoint is { } station && Instance is { } ship && SiegeWarSystem.Instance is { } war)
        {
            // A ship can be called home only while it takes part in the war, is not moving, and is
            // at this very point.
            canReturn = ship is { IsSiegeWar: true, IsSiegeWarMove: false } && ship.SiegeWarCutPoint == station.Id;
            // A ship already in the war gets no note. At rest at this point it ends with hindrance
            // null, canLeave false and canReturn true, so the return button and the main upgrade
            // button appear.
            hindrance = ship.IsSiegeWar ? null : war.JoinHindrance(station);
            canLeave = !ship.IsSiegeWar && hindrance is null;
        }
        m_stayNote.PrintOrHide(hindrance);
        m_voyageBtn.Reveal(canLeave);
        // The two upgrade buttons depend on the same flag with opposite signs, so one of them is
        // shown at a time.
        m_mainUpgrade.Reveal(!canLeave);
        m_sideUpgrade.Reveal(canLeave);
        m_returnBtn.Reveal(canReturn);
    }

    public void OnBuild()
    {
        // Tells the player before the material dialog opens; that dialog tests the same condition
        // again when its own button is pressed.
        if (PlayerManager.LocalPlayer is { IsBuildingShip: true })
            DialogManager.Message("ALREADY_BUILDING_ANOTHER_SHIP");
        else
            BattleshipBuildUpTargetDialog.Open(Reference, null);
    }

    public void OnImmediatelyBuild()
    {
        if (Reference is { } model)
            HurryBuild(model, () => DialogManager.Message("BATTLESHIP_BUILD_COMPLETION_MESSAGE"));
    }

    public void OnDetailStats()
    {
        if (Reference is null || DialogManager.Open<BattleshipDetailStatsDialog>("BATTLESHIP_DETAIL_STATS_DIALOG") is not { } details)
            return;
        // An owned ship brings its upgrade step and current stats, while a bare model is shown at
        // step 0.
        if (Instance is { } ship)
            details.SetBattleShip(ship);
        else
            details.SetBattleShip(Reference);
    }

    /// <summary>Makes this ship the one that goes to the realm war.</summary>
    public void OnFlagship()
    {
        if (Instance is { } ship)
            ServerCall.Send((http, answer) => http.ReqShipActive(ship, answer), () =>
            {
                // The flash and the notice do not need the page, so they come even if it has been
                // closed; only the refresh is guarded.
                Flash(FlashSeconds);
                DialogManager.NoticeIndirect(TextTable.Format("DOCK_NEW_FLAGSHIP", ship.Name));
                this.OrNull()?.UpdateBattleShip();
            });
    }

    public void OnActivateShip()
    {
        if (m_siegewarPoint is not { IsStation: true } station || Instance is not { } ship)
            return;
        // The text id names the notice shown after the ship has joined. The tutorial trigger is
        // sent even when the page is gone, because Tell then just returns.
        void Join(string textId) => SiegeWarSystem.Instance?.SiegeWarShipJoin(station.SiegewarId, station.Id, ship.RefId, () =>
        {
            Tell(textId);
            Bus.Send(Message.TUTORIAL_TRIGGER);
        });
        // During the tutorial the ship leaves at once, without the question.
        if (TutorialManager.IsProgressing)
            Join("SIEGEWAR_GO_BATTLESHIP");
        else
            DialogManager.OptionalMessageIndirect(TextTable.Format("SIEGEWAR_DEPART_GUIDE", ship.Name), () => Join("BATTLESHIP_ON_BOARD"));
    }

    public void OnRetrunShip()
    {
        if (m_siegewarPoint is { IsStation: true } && Instance is { } ship)
            DialogManager.OptionalMessageIndirect(TextTable.Format("SIEGEWAR_RETURN_GUIDE", ship.Name), () =>
                SiegeWarSystem.Instance?.SiegeWarShipLeave(ship.RefId, () => Tell("SIEGEWAR_BACK_BATTLESHIP")));
    }

    private void Tell(string textId)
    {
        if (!this.Alive())
            return;
        UpdateBattleShip();
        Flash(FlashSeconds);
        Delay(NoticeDelay, () =>
        {
            // The page may have begun to close during the 1.5 seconds of delay, and then the
            // notice is dropped.
            if (!IsClosing)
                DialogManager.NoticeIndirect(TextTable.Format(textId, Reference!.Name));
        });
    }
}
