/*
 * Runs the realm war page around state that lives in RvRSystem: the dialog only mirrors it.
 * OnStart places the board in the display group, and OnUpdate then polls the local realm's ship,
 * while shares, points and explorers are refreshed by bus messages registered in OnCreate. The
 * remembered voyage, second and explorer count serve to detect changes between polls. A player
 * without a realm gets no status updates. Closing destroys the board first, then leaves the war.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI.RvR;

/// <summary>The page of the realm war: the board, how the realms stand, where the battleship is, and the ways to the war's other screens.</summary>
public sealed class RvRMapDialog : Dialog
{
    private PlayerInfo? m_playerInfo;
    private Panel? m_controlPanel, m_infoPanel;
    private CharInstanceListPanel? m_explorerPanel;
    private BattlePointFunctionPanel? m_funcionPanel;
    private Label? m_rvrPointsLabel, m_shipStatusLabel, m_shipMovingTimeLabel, m_redShareLabel, m_blueShareLabel;
    private Sprite? m_redShare, m_blueShare;
    private Node? m_shipMovingGroup, m_shipStationedGroup, m_indicatorGroup, m_explorersBack;
    private ProgressBar? m_voyageBar;
    private Floater? m_shipFloater;
    private AudioClip? m_departureClip;
    private string m_spaceMapPrefabName = "";

    private RvRPlanarFigure? m_plnarFigure;
    /// <summary>
    /// The pair of points last passed to ShowVoyage. The default pair means that no voyage has been
    /// shown since the dialog was created.
    /// </summary>
    private (uint From, uint To) m_shownVoyage;
    private DateTime m_departure, m_arrival;
    /// <summary>
    /// The seconds hold what the time label last printed, or -1 to force the next print; the
    /// explorer count is the one the sign was last set from.
    /// </summary>
    private int m_shownSeconds, m_doneExplorers;
    /// <summary>
    /// True from the request for an arrival report until either of its callbacks runs.
    /// </summary>
    private bool m_isReporting;

    /// <summary>
    /// Assumes that the system exists; only OnDestroy allows for its absence.
    /// </summary>
    private static RvRSystem War => RvRSystem.Instance!;

    private static bool HasRealm => War.LocalInfo.Realm != EREALM_TYPE.REALM_NONE;

    public void OnOpenRankingDialog() => DialogManager.Open("RVR_RANKING_DIALOG");

    public void OnOpenDashboard() => DialogManager.Open("RVR_DASHBOARD_DIALOG");

    public void OnOpenMissionDialog() => DialogManager.Open("RVR_MISSION_DIALOG");

    public void OnOpenTechDialog() => DialogManager.Open("REALM_TECH_LIST_DIALOG");

    public void OnOpenHarvestDialog() => DialogManager.Open("RVR_HARVEST_DIALOG");

    public void OnExplorerManager() => DialogManager.Open("EXPLORER_MANAGEMENT_DIALOG");

    public void OnOpenRvRStore() => TokenShopDialog.Open(EPOINT_TYPE.RVR_POINTS);

    public void OnToggleControlPanel() => m_controlPanel?.OnToggle();

    public void OnToggleInfo() => ShowTab(m_infoPanel, m_explorerPanel);

    public void OnToggleExplore() => ShowTab(m_explorerPanel, m_infoPanel);

    /// <summary>Opens the dialog of the ship's destination, where the player can teleport the rest of the way.</summary>
    public void OnTeleport()
    {
        if (War.GetBattlePoint(War.LocalInfo.DstPoint) is { } point)
            m_plnarFigure.OrNull()?.OnOpenBattlePointInfo(point);
    }

    public void OnShipInfo() => m_plnarFigure.OrNull()?.LocalShip?.OnInfo();

    public void UpdatePoints() => m_rvrPointsLabel.PrintNumber(PlayerManager.LocalPlayer?.RvRPoints ?? 0);

    /// <summary>Runs every frame, so a label is rewritten only when the voyage or the second has changed.</summary>
    public void UpdateShipStatus()
    {
        var info = War.LocalInfo;
        if (m_shownVoyage != (info.CurPoint, info.DstPoint))
            ShowVoyage(info);
        if (!info.IsMoving)
            return;
        var left = Math.Max(0, UCTime.CalcRemainedSecondsTo(m_arrival));
        // With 150 of 600 seconds left the bar stands at 1 - 150 / 600 = 0.75. The floor of one
        // second prevents a division by zero when departure and arrival coincide.
        m_voyageBar?.Value = 1 - (float)(left / Math.Max(1, (m_arrival - m_departure).TotalSeconds));
        // Rounds up, so 89.4 seconds counts as 90 and the text is made again only once 89 or less
        // is left.
        if (m_shownSeconds != (int)Math.Ceiling(left))
            m_shipMovingTimeLabel.Print(TextTable.MakeTimeText(m_shownSeconds = (int)Math.Ceiling(left)));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.ListenFor(this, Message.BATTLESHIP_ARRIVE_AT_DESTINATION, OnArriveAtDestination);
        Bus.ListenFor(this, Message.FOCUS_TO_BATTLE_POINT, OnFocusBattlePoint);
        Bus.ListenFor(this, Message.UPDATE_ASSETS, UpdatePoints);
        Bus.ListenFor(this, Message.UPDATE_CHARACTER_LIST, UpdateExplorers);
        Bus.ListenFor(this, Message.RVR_UPDATE_BATTLE_POINT_STATUS, (BattlePoint _) => UpdateStanding());
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, War.Renew); // a season may have ended
        m_playerInfo?.SetPlayer(PlayerManager.LocalPlayer);
        m_funcionPanel?.Node.SetActive(false);
        // The back key stays blocked until OnOpened, so the page can't be left halfway through
        // opening. OnDisable also releases it, in case the dialog goes away before that.
        DialogManager.AllowBackKey(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdatePoints();
        Audio.Manager.Instance?.PlayMusic("bgm_war_map", 1);
        // Without a prefab name, a display group with a place to attach to, or the prefab itself,
        // the page runs without a board. That is why the other methods treat the figure as
        // optional.
        if (m_spaceMapPrefabName.Length == 0 || DisplayGroup.Current is not { m_attachInfo.Length: > 0 } group
            || AssetManager.Instance?.Instantiate("planets", m_spaceMapPrefabName) is not { } board)
            return;
        group.Attach(0, board);
        m_plnarFigure = board.Get<RvRPlanarFigure>();
        m_plnarFigure?.IndicatorGroup = m_indicatorGroup;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!HasRealm)
            return;
        UpdateStanding();
        UpdateExplorers();
        UpdateShipStatus();
        OpenSubPanels();
        Run(WatchExplorers());
    }

    protected override void OnDisable()
    {
        DialogManager.AllowBackKey(true);
        base.OnDisable();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!HasRealm)
            return;
        UpdateShipStatus();
        // The ship's floating widget gives way while a point is in focus.
        m_shipFloater.Reveal(War.FocusedPoint is null);
        // Set anew each frame, because the board, its ship and the hull may appear later than this
        // dialog or be gone before it.
        m_shipFloater?.Anchor = m_plnarFigure.OrNull()?.LocalShip?.Hull;
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        DialogManager.AllowBackKey(true);
        if (!HasRealm)
            return;
        OpenSubPanels();
        Bus.Send(Message.TUTORIAL_TRIGGER);
    }

    /// <summary>Removes the board at once, since the next page may need the camera.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_plnarFigure.OrNull()?.Node.DestroyNow();
        // Cleared along with the node, so updates that still run while the page closes find no
        // board.
        m_plnarFigure = null;
        m_indicatorGroup?.SetActive(false);
        War.Leave();
        Audio.Manager.Instance?.PlayMusic("bgm_lobby", 1);
    }

    protected override void OnDestroy()
    {
        // A regular close has already left the war in OnPrepareToClose; this covers a dialog that
        // is destroyed without one.
        if (!IsClosing)
            RvRSystem.Instance?.Leave();
        base.OnDestroy();
    }

    private static void ShowTab(Panel? shown, Panel? hidden)
    {
        // A toggle group reports the toggle that goes off as well as the one that goes on. Only
        // the latter may switch panels, or the two calls would undo each other.
        if (Toggle.Current is not { Value: true })
            return;
        shown?.Node.SetActive(true);
        hidden?.Node.SetActive(false);
    }

    private void ShowVoyage(Instance.RealmInfo info)
    {
        // The sound marks a departure seen while the page is open. When the page opens on a ship
        // already under way, the shown voyage is still the default and nothing plays.
        if (info.IsMoving && m_shownVoyage != default)
            Audio.Manager.Instance?.PlayUISfx(m_departureClip);
        (m_shownVoyage, m_shownSeconds) = ((info.CurPoint, info.DstPoint), -1);
        (m_departure, m_arrival) = (UCTime.Parse(info.TimeOfDeparture), UCTime.Parse(info.TimeOfArrival));
        m_shipMovingGroup?.SetActive(info.IsMoving);
        m_shipStationedGroup?.SetActive(!info.IsMoving);
        // Names the destination while the ship moves, and the point where it lies otherwise.
        m_shipStatusLabel.Print(TextTable.Format(info.IsMoving ? "BATTLESHIP_STATUS_MOVING" : "BATTLESHIP_STATUS_STATIONED",
            War.GetBattlePoint(info.IsMoving ? info.DstPoint : info.CurPoint)?.Reference?.Name));
    }

    /// <summary>Updates the realms' shares.</summary>
    private void UpdateStanding()
    {
        // The shares are fractions: 0.425 fills the sprite to that amount and prints as 42.5%.
        var (red, blue) = (War.Map.GetShareRate(EREALM_TYPE.REALM_RED), War.Map.GetShareRate(EREALM_TYPE.REALM_BLUE));
        m_redShare?.Amount = red;
        m_blueShare?.Amount = blue;
        m_redShareLabel.Print(Utils.Format("{0:0.0}%", red * 100));
        m_blueShareLabel.Print(Utils.Format("{0:0.0}%", blue * 100));
    }

    /// <summary>Updates the sign that an explorer is done, with the message that also updates the open list.</summary>
    private void UpdateExplorers()
    {
        // Stored here for WatchExplorers, which compares later counts with it.
        m_doneExplorers = CountDoneExplorers();
        m_explorersBack?.SetActive(m_doneExplorers > 0);
    }

    private static int CountDoneExplorers() => PlayerManager.LocalPlayer?.CharacterInventory.GetList().Count(static unit => unit.IsCompletedExplore) ?? 0;

    /// <summary>Sends the message that an exploration's end lacks: the sign and the open list follow it.</summary>
    private IEnumerator<Wait> WatchExplorers()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            // Only a rise sends the message. With 1 stored and 2 done it goes out, UpdateExplorers
            // stores 2, and the next look stays quiet. Without that listener the message would
            // repeat every second.
            if (CountDoneExplorers() > m_doneExplorers)
                Bus.Send(Message.UPDATE_CHARACTER_LIST);
        }
    }

    private void OnArriveAtDestination(BattlePoint battlePoint)
    {
        // The arrival message may come again while the report is still under way; one request is
        // enough.
        if (m_isReporting)
            return;
        m_isReporting = true;
        War.ArrivalReport((eventId, reward) =>
        {
            m_isReporting = false;
            // Goes out before the result appears, so the shares and markers behind it are already
            // up to date.
            Bus.Send(Message.RVR_UPDATE_BATTLE_POINT_STATUS, battlePoint);
            // An empty event id means that nothing happened on the way, so a plain notice with the
            // point's name replaces the result dialog.
            if (eventId.Length > 0)
                DialogManager.Open<VoyageResultDialog>("VOYAGE_RESULT_DIALOG")?.SetEvent(eventId, reward);
            else
                DialogManager.Notice("BATTLESHIP_ARRIVE_AT_DESTINATION", null, battlePoint.Reference?.Name);
        }, () => m_isReporting = false);
    }

    private void OnFocusBattlePoint(BattlePointIndicator marker)
    {
        if (m_funcionPanel is null)
            return;
        m_funcionPanel.Node.SetActive(true);
        m_funcionPanel.UpdateBattlePoint(marker);
        // Starts flat and unfolds to full height in half a second. The scale is reset each time,
        // so a new focus replays the effect even when the panel is already visible.
        m_funcionPanel.Node.Scale = new Vector3(1, 0, 1);
        OVTransform.ScaleTo(m_funcionPanel.Node, Vector3.One, 0.5f, "easeOutQuad");
    }
}
