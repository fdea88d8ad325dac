/*
 * Keeps the markers of ships and explorers in step with the state of the realm war. The player's
 * own ship is one marker, made once and then reused; other captains' ships and the explorers are
 * held in two tables by id. MoveBattleShipToSpecifyPoint decides from the player's state whether
 * the ship lies on a point or sails, and its result tells the camera where to look. An arrival
 * goes through OnArrivedDestPoint to a bus message, which the tick repeats while the state still
 * reports the arrival. Listeners exist only while the board is enabled, so enabling it again must
 * also catch up.
 */
using OVMod.Instance;
using Standing = OVMod.Instance.RealmInfo;

namespace OVMod.UI.RvR;

// The ships and explorers on the board.
public sealed partial class RvRPlanarFigure
{
    private const float ReportAgainSeconds = 10;

    private static readonly Vector3 s_viewWithoutRealm = new(335, 0, 1000);

    private Node? m_battleShipPrefab, m_blueBattleShipPrefab, m_redBattleShipPrefab, m_explorerPrefab;
    private readonly Dictionary<string, Carrier> m_playerCarrierTable = [];
    private readonly Dictionary<string, Explorer> m_explorerCarrierTable = [];
    private BattleShip? m_battleShip;
    private DateTime m_nextReport;

    /// <summary>The marker of the player's own ship.</summary>
    public BattleShip? LocalShip => m_battleShip.OrNull();

    public void PreparePlayerSpaceship()
    {
        m_battleShip ??= InstantiateSpaceObject(m_battleShipPrefab)?.Get<BattleShip>();
        m_battleShip?.Init(this, War.Map);
        SetBattleShipPoint(War.LocalInfo.CurPoint);
        OnUpdateLocalPlayerBattleship();
    }

    public void OnUpdateLocalPlayerBattleship()
    {
        m_battleShip?.SetBattleShip(PlayerManager.LocalPlayer?.RvRShip?.Reference);
        m_battleShip?.BuildBattleShip();
    }

    /// <summary>Makes the ship follow the voyage in the player's state, and moves the camera to it.</summary>
    public void ApplyPlayerMovingStatus()
    {
        if (!this.Alive() || !Node.IsActive)
            return;
        // The flag is false while OnStart first places the ship, so a ship already under way faces
        // its course at once; for voyages ordered later it is true and that snap is skipped.
        var target = MoveBattleShipToSpecifyPoint(War.LocalInfo, m_initialized);
        SpaceMapController.Current?.SetCameraPosition(target);
    }

    /// <summary>Places the ship, or starts its voyage. Returns the position to look at: where it lies, or where its voyage began.</summary>
    public Vector3 MoveBattleShipToSpecifyPoint(Standing? info, bool isStart)
    {
        // This also covers a null state: without a realm there is no ship to look at, so the
        // camera gets a fixed view.
        if (info is not { Realm: not EREALM_TYPE.REALM_NONE })
            return s_viewWithoutRealm;
        var (from, to) = (info.CurPoint, info.DstPoint);
        if (m_battleShip is null || !info.IsMoving)
            return SetBattleShipPoint(from);
        var (departure, arrival) = (UCTime.Parse(info.TimeOfDeparture), UCTime.Parse(info.TimeOfArrival));
        // If Move returns false, the ship is put straight on the destination, and that becomes the
        // place to look at.
        if (!m_battleShip.Move(War.GetLocation(from), War.GetLocation(to), departure, arrival, info.MoveSpeed, OnArrivedDestPoint))
            return SetBattleShipPoint(to);
        if (!isStart)
            m_battleShip.RotationImmediate();
        return CalculatePointToWorldPosition(from);
    }

    /// <summary>Puts the ship on a point, whatever it was doing.</summary>
    public Vector3 SetBattleShipPoint(uint id)
    {
        m_battleShip?.Set(War.GetLocation(id));
        return CalculatePointToWorldPosition(id);
    }

    public void OnMoveToBattlePoint(BattlePoint battlePoint)
    {
        // No order is given while the ship sails, when it lies on no known point, or when it is
        // there already. The marker sets off through the callback, not here.
        if (!War.LocalInfo.IsMoving && War.GetBattlePoint(War.LocalInfo.CurPoint) is { } from && from.Id != battlePoint.Id)
            War.MoveToBattlePoint(from, battlePoint, ApplyPlayerMovingStatus);
    }

    public void OnArrivedDestPoint(Point point)
    {
        // Set before the message goes out, so that OnUpdate waits 10 seconds before the next one
        // instead of sending it on every tick.
        m_nextReport = UCTime.AfterSeconds(ReportAgainSeconds);
        m_battleShip?.Stop();
        if (War.GetBattlePoint(point) is { } battlePoint)
            Bus.Send(Message.BATTLESHIP_ARRIVE_AT_DESTINATION, battlePoint);
    }

    /// <summary>Adds the ships of other captains, and removes those whose voyages have ended.</summary>
    public void PreparePawnList()
    {
        // Dictionary allows removal during enumeration, but adding would break it, so new ships
        // are added after the loop. Freeing the pid also lets the same captain's next voyage be
        // shown, since AddPlayer skips pids in the table.
        foreach (var (pid, carrier) in m_playerCarrierTable)
            if (!carrier.IsMoving && m_playerCarrierTable.Remove(pid))
                carrier.Node.Destroy();
        foreach (var pawn in War.RedPawnList)
            AddPlayer(EREALM_TYPE.REALM_RED, pawn);
        foreach (var pawn in War.BluePawnList)
            AddPlayer(EREALM_TYPE.REALM_BLUE, pawn);
    }

    public bool AddPlayer(EREALM_TYPE realm, RvRPawn pawn)
    {
        var pid = pawn.pid ?? "";
        // Read before the call below, which may add the pid: the hull is thus set once, on a new
        // marker, and not on every refresh.
        var isShown = m_playerCarrierTable.ContainsKey(pid);
        var hasMarker = AddPlayer(realm, pid, pawn.cur_point, pawn.dst_point, pawn.StartDateTime, pawn.EndDateTime, 0);
        if (!isShown)
            m_playerCarrierTable.GetValueOrDefault(pid)?.ShowHull(Data.ShipTable.Instance.Find(pawn.ship_id));
        return hasMarker;
    }

    /// <summary>
    /// Shows another captain's voyage. The speed is not used, since all ships are equally fast. False when the board has no
    /// marker for that realm.
    /// </summary>
    public bool AddPlayer(EREALM_TYPE realm, string pid, uint startPoint, uint destPoint, DateTime startTime, DateTime endTime, float speed)
    {
        // Nothing to show counts as success: a captain at rest, a finished voyage, or one already
        // on the board, whose marker keeps its route.
        if (startPoint == destPoint || UCTime.IsOver(endTime) || m_playerCarrierTable.ContainsKey(pid))
            return true;
        var (start, dest) = (War.GetBattlePoint(startPoint), War.GetBattlePoint(destPoint));
        if (start is null)
            Logger.Error("Invalid start point - id: " + startPoint);
        if (dest is null)
            Logger.Error("Invalid destination point - id: " + destPoint);
        if (start is null || dest is null)
            return true;
        if (InstantiateSpaceObject(realm == EREALM_TYPE.REALM_BLUE ? m_blueBattleShipPrefab : m_redBattleShipPrefab, start.Location)?.Get<Carrier>() is not { } carrier)
            return false;
        carrier.Init(this, War.Map);
        carrier.Move(start.Location, dest.Location, startTime, endTime, OVMod.RvR.Map.TimePerTile, null);
        carrier.RotationImmediate();
        m_playerCarrierTable.Add(pid, carrier);
        return true;
    }

    public void ApplyExploreList()
    {
        foreach (var explorer in m_explorerCarrierTable.Values)
            explorer.Node.Destroy();
        m_explorerCarrierTable.Clear();
        foreach (var unit in PlayerManager.LocalPlayer?.CharacterInventory.GetList() ?? [])
            if (unit.IsExploring)
                AddExplorer(unit);
    }

    public void AddExplorer(Character character)
    {
        // The player's ship must exist first, since its hull is passed to Init. The conditions run
        // from left to right, so no copy is made for an explorer who is already shown or whose
        // point is unknown.
        if (m_battleShip is null || m_explorerCarrierTable.ContainsKey(character.Id) || War.GetBattlePoint(character.ExpDestination) is not { } point
            || InstantiateSpaceObject(m_explorerPrefab, point.Location)?.Get<Explorer>() is not { } explorer)
            return;
        explorer.Init(character, this, War.Map, m_battleShip.Hull);
        // The copy comes active, so it is hidden here while a point is in focus; leaving the focus
        // shows it again.
        explorer.Node.SetActive(m_focusedStructure is null);
        m_explorerCarrierTable.Add(character.Id, explorer);
    }

    protected override void OnEnable()
    {
        Bus.Listen<uint>(Message.UPDATE_BATTLE_POINT_STATUS, OnUpdatePointStatus);
        Bus.Listen<BattlePoint>(Message.RVR_UPDATE_BATTLE_POINT_STATUS, OnPointChanged);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, ApplyExploreList);
        // On the first enabling OnStart has not finished yet, and it does this work itself.
        if (!m_initialized)
            return;
        // The camera's rig is enabled after the board, so it is not the current one yet.
        Node.GetBelow<SpaceMapController>(true)?.SetCameraPosition(MoveBattleShipToSpecifyPoint(War.LocalInfo, false));
        ApplyExploreList();
        UpdateAreas();
    }

    protected override void OnDisable()
    {
        Bus.Unlisten(Message.UPDATE_BATTLE_POINT_STATUS, OnUpdatePointStatus);
        Bus.Unlisten(Message.RVR_UPDATE_BATTLE_POINT_STATUS, OnPointChanged);
        Bus.Unlisten(Message.UPDATE_CHARACTER_LIST, ApplyExploreList);
    }

    /// <summary>An arrival whose report has failed is announced again.</summary>
    protected override void OnUpdate()
    {
        // However many points have changed since the last tick, the cells are recoloured once.
        if (m_areasAreOld)
            UpdateAreas();
        if (m_battleShip is { IsMoving: false } && War.IsEntered && UCTime.IsOver(m_nextReport) && War.LocalInfo.IsArriveAtDestination)
            OnArrivedDestPoint(War.GetLocation(War.LocalInfo.DstPoint));
    }

    /// <summary>0 stands for all points.</summary>
    private void OnUpdatePointStatus(uint id)
    {
        foreach (var (point, marker) in m_battlePointindicatorTable)
            if (id == 0 || id == point)
                marker.UpdateStatus();
        UpdateAreas();
        PreparePawnList();
    }

    private void OnPointChanged(BattlePoint point) => m_areasAreOld = true;

    private void OnTeleported(BattlePoint point)
    {
        PlayerManager.LocalPlayer?.UpdateRvRStationedPoint(point);
        SetBattleShipPoint(point.Id);
    }
}
