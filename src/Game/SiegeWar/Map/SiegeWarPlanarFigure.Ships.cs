using OVMod.Data;
using OVMod.Engine.Templates;

namespace OVMod.UI.SiegeWar;

// The ships on the board, and the curves that they fly.
public sealed partial class SiegeWarPlanarFigure
{
    /// <summary>The heading of ships that lie still, in degrees.</summary>
    public const float BerthHeading = 112;

    private const float ReportAgainSeconds = 2, LandingSeconds = 2, Cruise = 0.7f, Clearance = 1.5f;
    private const int GuardBerth = 3;

    /// <summary>The places beside a planet or station, in units of its radius: three for the player's ships and one for the holder's.</summary>
    private Vector3[] m_berths = [];
    private Node? m_battleShipPrefab;
    private NodeTemplate? m_shipPlate;

    private readonly List<SiegeWarBattleShip> m_loaclBattleObjects = [], m_otherBattleObjects = [];

    /// <summary>The ships whose arrival is being reported.</summary>
    private readonly HashSet<Instance.Ship> m_reporting = [];
    private SiegeWarBattleShip? m_guard;

    // ---------- the player's ships ----------

    public void UpdateLocalPlayerShip()
    {
        var ships = (m_siegewar is null ? null : War.GetLocalPlayerShip(m_siegewar.Id)) ?? [];
        Remove(m_loaclBattleObjects, marker => !ships.Contains(marker.Ship!));
        foreach (var (berth, ship) in ships.Index())
        {
            var marker = LocalMarker(ship.RefId) ?? PrepareShip(ship);
            marker.Berth = berth % GuardBerth;
            if (War.GetPoint(ship.SiegeWarMap, ship.SiegeWarCutPoint) is not { } from)
                continue;
            if (ship.IsSiegeWarMove && War.GetPoint(ship.SiegeWarMap, ship.SiegeWarDstPoint) is { } to)
                LocalPlayerShipMove(ship, from, to, ship.SiegeWarDepartureTime, ship.SiegeWarArrivaTime);
            else
                LocalPlayerShipPos(ship, from);
        }
    }

    public void LocalPlayerShipMove(Instance.Ship ship, Point startPoint, Point destPoint, DateTime startTime, DateTime endTime)
    {
        LocalMarker(ship.RefId)?.Move(startPoint, destPoint, startTime, endTime, true, OnArrivedDestPointbyLocalPlayerShip);
        LocalMarker(ship.RefId)?.SetFocus(m_focusedTile?.Point);
    }

    public void LocalPlayerShipPos(Instance.Ship ship, Point point)
    {
        LocalMarker(ship.RefId)?.Set(point);
        LocalMarker(ship.RefId)?.SetFocus(m_focusedTile?.Point);
    }

    /// <summary>Marks a ship and brings it into view.</summary>
    public void SelectLoaclShip(string? shipRefId)
    {
        foreach (var marker in m_loaclBattleObjects)
            marker.SelectShip(marker.ShipRef == shipRefId);
        if (LocalMarker(shipRefId) is { } chosen)
            SpaceMapController.Current?.SetCameraPosition(chosen.Node.WorldPosition);
    }

    /// <summary>Looks at one of the player's ships from near by.</summary>
    public void FocusShip(string shipRefId)
    {
        if (LocalMarker(shipRefId) is { IsMoving: false } marker)
            SpaceMapController.Current?.SetFocusedMode(marker.Sight, marker.CloseUpRadius);
    }

    private void OnArrivedDestPointbyLocalPlayerShip(Point point, SiegeWarCarrier carrier)
    {
        if (carrier is SiegeWarBattleShip { Ship: { } ship } && m_reporting.Add(ship))
            ReportArrival(ship);
    }

    /// <summary>Reports an arrival, and repeats the report until the server agrees.</summary>
    private void ReportArrival(Instance.Ship ship)
    {
        if (!ship.IsSiegeWarMove || !UCTime.IsOver(ship.SiegeWarArrivaTime))
        {
            m_reporting.Remove(ship);
            return;
        }
        War.ShipArrive(ship, () => m_reporting.Remove(ship), () => this.OrNull()?.Delay(ReportAgainSeconds, () => ReportArrival(ship)));
    }

    private SiegeWarBattleShip? LocalMarker(string? shipRefId) => m_loaclBattleObjects.Find(marker => marker.ShipRef == shipRefId);

    private SiegeWarBattleShip PrepareShip(Instance.Ship ship)
    {
        var marker = NewMarker();
        marker.SetBattleShip(ship);
        m_loaclBattleObjects.Add(marker);
        if (ShipPlateParent is not null)
            m_shipPlate?.Instantiate(ShipPlateParent).Get<SiegeWarShipPlate>()?.SetCarrier(marker);
        return marker;
    }

    // ---------- those of others ----------

    /// <summary>Updates the ships of other captains. Voyages that are already shown keep their ship.</summary>
    public void UpdateOtherPlayerShip()
    {
        List<SGW_SAILSHIP_INFO> voyages = [.. (m_siegewar is null ? null : War.GetOtherPlayerShip(m_siegewar.Id)) ?? []];
        Remove(m_otherBattleObjects, marker => !voyages.Remove(marker.Voyage));
        foreach (var voyage in voyages)
        {
            if (ShipTable.Instance.Find(voyage.szRefId) is not { } row
                || War.GetPoint(m_siegewar!.Id, voyage.CurPoint) is not { } from || War.GetPoint(m_siegewar.Id, voyage.DstPoint) is not { } to)
                continue;
            var marker = NewMarker();
            marker.SetBattleShip(row);
            marker.Voyage = voyage;
            m_otherBattleObjects.Add(marker);
            var (departure, arrival) = (UCTime.Parse(voyage.szDepartureTime), UCTime.Parse(voyage.szArrivalTime));
            if (marker.Move(from, to, departure, arrival, false, (_, _) => OnLanded(marker)))
                marker.SetFocus(m_focusedTile?.Point);
            else
                OnArrivedDestPointbyOtherPlayerShip(marker);
        }
    }

    /// <summary>Shows the ship that guards the planet in focus; null removes it.</summary>
    public void ShowGuard(Data.Ship? row)
    {
        m_guard.OrNull()?.Node.Destroy();
        m_guard = null;
        if (row is null || m_focusedTile is null)
            return;
        m_guard = NewMarker();
        m_guard.SetBattleShip(row);
        m_guard.Berth = GuardBerth;
        m_guard.Set(m_focusedTile.Point);
        m_guard.SetFocus(m_focusedTile.Point);
    }

    /// <summary>Whoever arrives may take the planet, so the board asks who holds what now.</summary>
    private void OnLanded(SiegeWarBattleShip marker)
    {
        OnArrivedDestPointbyOtherPlayerShip(marker);
        Delay(LandingSeconds, () => War.Renew(m_siegewar!.Id));
    }

    private void OnArrivedDestPointbyOtherPlayerShip(SiegeWarBattleShip marker)
    {
        Remove(m_otherBattleObjects, other => other == marker);
        War.RemoveOtherPlayerShip(m_siegewar!.Id, marker.Voyage.szRefId, marker.Voyage.UserIdx);
    }

    private SiegeWarBattleShip NewMarker()
    {
        var node = m_battleShipPrefab!.Clone(m_mapBasePosition);
        node.SetActive(true);
        var marker = node.Get<SiegeWarBattleShip>()!;
        marker.Init(this);
        return marker;
    }

    private static void Remove(List<SiegeWarBattleShip> markers, Predicate<SiegeWarBattleShip> isGone)
    {
        foreach (var marker in markers.FindAll(isGone))
        {
            markers.Remove(marker);
            marker.Node.Destroy();
        }
    }

    // ---------- ways ----------

    /// <summary>The position of a ship at a cell. Without a berth it lies inside the planet or station, out of sight.</summary>
    public Vector3 BerthAt(Point cell, int berth) =>
        Centre(cell) + (berth >= 0 && berth < m_berths.Length ? m_berths[berth] * RadiusAt(cell) : Vector3.UnitY * Cruise);

    /// <summary>A curve along the cells of the path that keeps clear of planets and stations; empty when there is no path.</summary>
    public List<Vector3> Route(Point from, Point to, int berth)
    {
        if (m_map?.PathNodeLine(from, to) is not { Count: > 0 } cells)
            return [];
        cells.Insert(0, from);
        var route = cells.ConvertAll(cell => BerthAt(cell, -1));
        for (var i = 0; i < cells.Count; i++)
        {
            var radius = RadiusAt(cells[i]);
            var isEnd = i == 0 || i == cells.Count - 1;
            if (isEnd && berth >= 0)
                route[i] = BerthAt(cells[i], berth);
            else if (isEnd)
                route[i] += Vector3.Normalize(Centre(cells[i == 0 ? 1 : i - 1]) - Centre(cells[i])) * radius;
            else if (radius > 0)
                route[i] += Vector3.Normalize(Vector3.Cross(Centre(cells[i + 1]) - Centre(cells[i - 1]), Vector3.UnitY)) * (radius + Clearance) * Clearance;
        }
        return RouteCarrier.Smooth(route);
    }

    private float RadiusAt(Point cell) => m_map?.GetTile(cell) is { } tile && m_places.TryGetValue(tile, out var place) ? place.Radius : 0;
}
