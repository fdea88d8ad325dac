using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Entity.Tile;
using OVMod.Env.Path2d;
using OVMod.Instance;
using OVMod.SubSystem;
using OVMod.Template;

namespace OVMod.UI.RvR;

/// <summary>
/// The board of the realm war: a tile for every cell, a model and a marker for every point, and the ships between them.
/// Positions are in board units, in the x-y plane of its base. Players who are not red see the board turned by 180 degrees,
/// so that their home is on the left too.
/// </summary>
public sealed partial class RvRPlanarFigure : Singleton<RvRPlanarFigure>
{
    /// <summary>The marker for one type of point.</summary>
    public sealed class GridPrefab
    {
        public string m_type = "";
        public NodeTemplate? m_prefab;
    }

    private const int AreaRange = 3, Rocks = -1, MarkedLift = 4;

    /// <summary>How far a route bends round a model, towards the viewer, in board units.</summary>
    private const float Clearance = 140;

    // A position on the turned board is this minus the position on the red realm's board.
    private static readonly Vector2 s_turnedOrigin = new(4930.802f, 1552.8f);

    private Node m_mapBasePosition = null!;

    /// <summary>Shown in the overview only.</summary>
    private Node? m_baseGridObject;
    private float m_gridScale = 100;
    private GridPrefab[] m_gridPrefabs = [];

    /// <summary>Objects to copy. A stand holds a point's model above its cell, in its child "Model".</summary>
    private Node? m_blockPrefab, m_areaPrefab, m_standPrefab;
    private Frontier? m_frontier;

    private readonly Dictionary<uint, BattlePointIndicator> m_battlePointindicatorTable = [];
    private readonly Dictionary<uint, Structure> m_structureTable = [];
    private readonly List<Area> m_areaList = [];
    private readonly List<Node> m_areaObjects = [];

    /// <summary>Rocks and the stands of the points' models, with their scales in the overview.</summary>
    private readonly List<(Node Node, Vector3 Size)> m_solids = [];
    private bool m_initialized, m_areasAreOld;

    /// <summary>The object of the screen that holds the markers. Set it before the board's first tick.</summary>
    public Node? IndicatorGroup { get; set; }

    private static RvRSystem War => RvRSystem.Instance!;

    public Vector2 CalculatePointToMapPosition(Point point)
    {
        var place = CalculateMapToWorldPosition(point.m_x, point.m_y);
        return War.IsLocalRed ? place : s_turnedOrigin - place;
    }

    public Vector2 CalculatePointToMapPosition(uint id) => War.GetBattlePoint(id) is { } point ? CalculatePointToMapPosition(point.Location) : default;

    /// <summary>The world position of a cell, in the red realm's view of the board.</summary>
    public Vector2 CalculateMapToWorldPosition(int x, int y) => Hex.Centre(new Point(x, y)) * (MathF.Sqrt(3) * m_gridScale);

    public Vector3 CalculatePointToWorldPosition(Point point) => m_mapBasePosition.ToWorld(GetPosition(point));

    public Vector3 CalculatePointToWorldPosition(uint id) => m_mapBasePosition.ToWorld(GetPosition(id));

    public Vector3 GetPosition(Point point) => new(CalculatePointToMapPosition(point), 0);

    public Vector3 GetPosition(uint battlePointId) => new(CalculatePointToMapPosition(battlePointId), 0);

    /// <summary>The straight distance to a point from where the player's ship is shown.</summary>
    public float CalculateLinearDistance(BattlePoint battlePoint) =>
        Vector3.Distance(m_battleShip.OrNull()?.Node.Position ?? GetPosition(War.LocalInfo.CurPoint), GetPosition(battlePoint.Location));

    public float CalculateLinearDistance(Point startLocation, Point destLocation) => Vector3.Distance(GetPosition(startLocation), GetPosition(destLocation));

    public float CalculateRouteDistance(BattlePoint battlePoint) => CalculateRouteDistance(War.LocalInfo.CalcRvRLocation(), battlePoint.Location);

    /// <summary>The length of the route in board units; 0 when there is none.</summary>
    public float CalculateRouteDistance(Point startLocation, Point destLocation) =>
        War.GetPathNodes(startLocation, destLocation).Count * MathF.Sqrt(3) * m_gridScale;

    /// <summary>The planets within so many cells, nearest first.</summary>
    public List<uint> GetTargetList(Point origin, int maxRange) =>
        [.. War.Map.Radiate(origin, maxRange).Select(cell => War.Map.GetTile(cell)!).Where(tile => tile.IsBattlePoint).Select(tile => (uint)tile.Value)];

    public BattlePointIndicator? FindIndicator(uint battlePointId) => m_battlePointindicatorTable.GetValueOrDefault(battlePointId);

    public BattlePointIndicator? FindIndicator(int x, int y) => War.GetBattlePoint(new Point(x, y)) is { } point ? FindIndicator(point.Id) : null;

    /// <summary>A copy of a pattern, on the board's origin.</summary>
    public Node? InstantiateSpaceObject(Node? template) => PlaceSpaceObject(template, default);

    /// <summary>A copy of a pattern, on a cell as the player sees the board.</summary>
    public Node? InstantiateSpaceObject(Node? template, Point position) => PlaceSpaceObject(template, GetPosition(position));

    /// <summary>A copy of a pattern, on a cell as the red realm sees the board.</summary>
    public Node? InstantiateSpaceObject(Node? template, int x, int y) => PlaceSpaceObject(template, new Vector3(CalculateMapToWorldPosition(x, y), 0));

    /// <summary>The model of a point. It stays visible on the faded board until the focus changes.</summary>
    public Structure? InstantiateStructure(BattlePoint battlePoint)
    {
        if (!m_structureTable.TryGetValue(battlePoint.Id, out var structure))
            return null;
        m_keptModels.Add(structure.Node.Parent!);
        SetBoardAlpha(m_alpha);
        return structure;
    }

    private Structure? BuildStructure(BattlePoint battlePoint)
    {
        if (InstantiateSpaceObject(m_standPrefab, battlePoint.Location)?.Find("Model") is not { } stand || War.GetPlanetObject(battlePoint) is not { } model)
            return null;
        model.Attach(stand);
        m_solids.Add((stand, stand.Scale));
        return m_structureTable[battlePoint.Id] = model.GetOrAdd<Structure>();
    }

    /// <summary>A curve along the cells between two points that steers round the models on the way.</summary>
    public List<Vector3> Route(Point startPoint, Point destPoint)
    {
        List<Point> cells = [startPoint, .. War.GetPathNodes(startPoint, destPoint)];
        var route = cells.ConvertAll(GetPosition);
        for (var i = 1; i < cells.Count - 1; i++)
            if (War.GetBattlePoint(cells[i]) is not null)
            {
                var aside = Vector3.Normalize(Vector3.Cross(GetPosition(cells[i + 1]) - GetPosition(cells[i - 1]), Vector3.UnitZ));
                route[i] += aside * (aside.Y > 0 ? -Clearance : Clearance);
            }
        return RouteCarrier.Smooth(route);
    }

    /// <summary>Lays a line along the route, beginning at its destination. The line's object must lie on the base's origin.</summary>
    public void BuildPathLine(Point startPoint, Point destPoint, LineView line) => line.Points = [.. Enumerable.Reverse(Route(startPoint, destPoint))];

    /// <summary>Lays bright tiles over the cells within so many steps, until <see cref="ClearArea"/>.</summary>
    public void BuildArea(Point origin, int maxRange)
    {
        foreach (var cell in War.Map.Radiate(origin, maxRange))
            if (InstantiateSpaceObject(m_areaPrefab, cell) is { } tile)
            {
                tile.Position -= Vector3.UnitZ * MarkedLift;
                m_areaObjects.Add(tile);
            }
    }

    public void UpdateBattleship(Point point) => BuildArea(point, 2);

    public void ClearArea()
    {
        m_areaObjects.ForEach(tile => tile.Destroy());
        m_areaObjects.Clear();
    }

    protected override void Initialize()
    {
        base.Initialize();
        foreach (var pattern in (Node?[])[m_blockPrefab, m_areaPrefab, m_standPrefab, m_battleShipPrefab, m_redBattleShipPrefab, m_blueBattleShipPrefab, m_explorerPrefab])
            pattern?.SetActive(false);
    }

    protected override void OnStart()
    {
        // The middle of the map lies on the board's own origin, whichever way it is turned.
        m_mapBasePosition.Position -= Node.ToLocal(CalculatePointToWorldPosition(new Point(War.Map.Columns / 2, War.Map.Rows / 2)));
        BuildCells();
        BuildPointIndicators();
        UpdateAreas();
        PreparePawnList();
        if (War.LocalInfo.Realm != EREALM_TYPE.REALM_NONE)
        {
            PreparePlayerSpaceship();
            ApplyPlayerMovingStatus();
            ApplyExploreList();
        }
        SpaceMapController.Current?.TouchDelegater?.SetCallback((_, _) => ShowFloatingInfo(true), null, (_, _) => ShowFloatingInfo(false));
        m_initialized = true;
    }

    private Node? PlaceSpaceObject(Node? template, Vector3 place)
    {
        if (template?.Clone(m_mapBasePosition) is not { } copy)
            return null;
        copy.Position = place;
        copy.SetActive(true);
        return copy;
    }

    private void BuildCells()
    {
        foreach (var tile in War.Map)
        {
            tile.Area = tile.IsWalkable ? InstantiateSpaceObject(m_areaPrefab, tile.Point)?.Get<Area>() : null;
            if (tile.Area is { } area)
            {
                m_areaList.Add(area);
            }
            else if (tile.Value == Rocks && InstantiateSpaceObject(m_blockPrefab, tile.Point) is { } block)
            {
                block.Euler = new Vector3(0, 0, tile.Index * 137.5f);
                m_solids.Add((block, block.Scale));
            }
        }
    }

    private void BuildPointIndicators()
    {
        foreach (var point in War.Map.GetBattlePointList())
        {
            BuildBattlePointArea(point);
            var model = BuildStructure(point);
            var kind = Array.Find(m_gridPrefabs, entry => entry.m_type == point.Reference?.Type);
            if (IndicatorGroup is null || kind?.m_prefab?.Instantiate(IndicatorGroup, $"Point{point.Id}").Get<BattlePointIndicator>() is not { } marker)
                continue;
            marker.Init(point, OnFocusedBattlePoint);
            marker.Get<Floater>()?.Anchor = model?.Node;
            m_battlePointindicatorTable.Add(point.Id, marker);
        }
    }

    private void BuildBattlePointArea(BattlePoint point)
    {
        War.Map.GetTile(point.Location)?.Area?.AddBattlePoints(point);
        foreach (var cell in War.Map.Radiate(point.Location, AreaRange))
            if (War.Map.GetTile(cell) is { BattlePoint: null } tile)
                tile.Area?.AddBattlePoints(point);
    }

    /// <summary>Colours every cell, and draws a line where a realm's ground ends.</summary>
    private void UpdateAreas()
    {
        m_areasAreOld = false;
        m_areaList.ForEach(area => area.UpdateStatus());
        m_frontier?.Clear();
        foreach (var tile in War.Map)
            for (var side = 0; side < Hex.Sides && tile.Area is { Holder: not EREALM_TYPE.REALM_NONE and var holder }; side++)
            {
                var beyond = Hex.Neighbour(tile.Point, side);
                var other = War.Map.GetTile(beyond);
                if (other?.Area is { } area ? area.Holder != holder : other?.Value != Rocks)
                    m_frontier?.Add(GetPosition(tile.Point), GetPosition(beyond), holder, isFront: other?.Area is not null);
            }
    }

    private bool ShowFloatingInfo(bool show)
    {
        foreach (var marker in m_battlePointindicatorTable.Values)
            marker.ShowFloatingInfo(show);
        return true;
    }
}
