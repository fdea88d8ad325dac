using OVMod.Data;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Env.Path2d;
using OVMod.Network;
using OVMod.SubSystem;
using OVMod.Template;
using Map = OVMod.TileMap.Map;
using Tile = OVMod.TileMap.Tile;

namespace OVMod.UI.SiegeWar;

/// <summary>The board of a siege war in space: cells, rubble, planets and stations, and the ships between them.</summary>
public sealed partial class SiegeWarPlanarFigure : Singleton<SiegeWarPlanarFigure>
{
    /// <summary>The radius that the templates of planets have.</summary>
    private const float ModelRadius = 30;
    private const float Root3 = 1.7320508f, GoldenAngle = 137.5f, FadeSeconds = 0.5f;

    /// <summary>The distance from a cell's centre to its corners.</summary>
    private float m_gridScale = 129;

    /// <summary>The radius of a planet, what each grade adds to it, and the radius of a station.</summary>
    private float m_bodyRadius = 2, m_radiusPerGrade = 0.25f, m_stationRadius = 2.6f;
    private float m_planetLight = 0.6f;
    private Node m_mapBasePosition = null!;
    private Node? m_blockPrefab, m_areaPrefab;
    private NodeTemplate? m_pointPlate;

    private readonly List<Node> m_tileObjects = [];
    private readonly Dictionary<Point, SiegeWarArea> m_areas = [];
    private readonly Dictionary<Tile, (Node Body, float Radius, SiegeWarPoint? Plate)> m_places = [];

    /// <summary>Planets, stations and rubble with their sizes. In the close view, all but the one in focus shrink until they are gone.</summary>
    private readonly List<(Node Node, Tile Tile, Vector3 Size)> m_solids = [];
    private Map? m_map;
    private Siegewar? m_siegewar;

    /// <summary>The last focused tile's body keeps its size while the board fades in again.</summary>
    private Tile? m_focusedTile, m_lastFocusedTile;
    private float m_alpha = 1;

    /// <summary>The object of the screen that holds the plates of planets and stations.</summary>
    public Node? PlateParent { get; set; }

    /// <summary>The object of the screen that holds the ships' plates. It lies below the other one, so that they cover no planet's name.</summary>
    public Node? ShipPlateParent { get; set; }

    private static SiegeWarSystem War => SiegeWarSystem.Instance!;

    /// <summary>The position on the board's plane; its y points away from the viewer.</summary>
    public Vector2 CalculatePointToMapPosition(Point point) => Hex.Centre(point) * (Root3 * m_gridScale);

    public Vector3 CalculatePointToWorldPosition(Point point) => m_mapBasePosition.ToWorld(Centre(point));

    // ---------- the board ----------

    public void BuildMap(Siegewar? siegewar)
    {
        if (siegewar is not null && siegewar.Id == m_siegewar?.Id)
            return;
        m_tileObjects.ForEach(node => node.Destroy());
        m_tileObjects.Clear();
        m_areas.Clear();
        m_places.Clear();
        m_solids.Clear();
        Remove(m_otherBattleObjects, _ => true);
        (m_siegewar, m_map) = (siegewar, War.GetTileMap(siegewar));
        if (m_map?.Where(tile => tile.Value >= -1).ToList() is not { Count: > 0 } tiles)
            return;
        m_mapBasePosition.Position = -tiles.Aggregate(Vector3.Zero, (sum, tile) => sum + Centre(tile.Point)) / tiles.Count;
        foreach (var tile in tiles)
        {
            if (!tile.IsWalkable)
            {
                BuildBlockArea(tile);
                continue;
            }
            BuildArea(tile);
            if (tile.GetInfo<SiegewarPoint>() is { IsPlanet: true } planet)
                BuildPoint_Planet(tile, planet);
            else if (tile.GetInfo<SiegewarPoint>() is { IsStation: true } station)
                BuildPoint_Station(tile, station);
        }
    }

    private void BuildArea(Tile tile)
    {
        if (Place(m_areaPrefab?.Clone(m_mapBasePosition), tile)?.Get<SiegeWarArea>() is { } area)
            m_areas.Add(tile.Point, area);
    }

    private void BuildBlockArea(Tile tile)
    {
        if (Place(m_blockPrefab?.Clone(m_mapBasePosition), tile) is not { } block)
            return;
        block.Euler = new Vector3(0, tile.Index * GoldenAngle, 0);
        m_solids.Add((block, tile, block.Scale));
    }

    private void BuildPoint_Planet(Tile tile, SiegewarPoint point) => BuildPoint(tile, point, m_bodyRadius + m_radiusPerGrade * point.Grade)?.UpdateGarde(point.Grade);

    private void BuildPoint_Station(Tile tile, SiegewarPoint point) => BuildPoint(tile, point, m_stationRadius);

    private Node? Place(Node? node, Tile tile)
    {
        if (node is null)
            return null;
        node.Attach(m_mapBasePosition);
        node.Position = Centre(tile.Point);
        node.SetActive(true);
        m_tileObjects.Add(node);
        return node;
    }

    /// <summary>Puts the model of a planet or station on its cell.</summary>
    private Entity.Tile.Structure InstantiateStructure(Tile tile) => Place(tile.TileReference?.GetPlanetObject() ?? new Node("Body"), tile)!.GetOrAdd<Entity.Tile.Structure>();

    /// <summary>Places the body, and returns the plate over it.</summary>
    private SiegeWarPoint? BuildPoint(Tile tile, SiegewarPoint point, float radius)
    {
        var body = InstantiateStructure(tile).Node;
        body.Scale = new Vector3(radius / ModelRadius);
        body.Position += Vector3.UnitY * (radius * 0.6f);
        var plate = PlateParent is null ? null : m_pointPlate?.Instantiate(PlateParent, Utils.Format("Point{0}", point.Id)).Get<SiegeWarPoint>();
        if (plate is not null)
        {
            plate.Init(tile);
            plate.Anchor = Place(new Node("Top"), tile)!;
            plate.Anchor.Position = body.Position + new Vector3(0, 0.7f, 0.8f) * radius;
            plate.OnFocusedCallback = OnFocusedPoint;
            m_tileObjects.Add(plate.Node);
        }
        m_places.Add(tile, (body, radius, plate));
        m_solids.Add((body, tile, body.Scale));
        foreach (var globe in body.GetAllBelow<PlanetView>(inactiveToo: true))
            globe.Light = m_planetLight;
        return plate;
    }

    /// <summary>Shows who holds the planets, on their plates and on the cells around them.</summary>
    public void UpdatePoint()
    {
        foreach (var area in m_areas.Values)
            area.SetOwner(SiegeOwner.Nobody);
        foreach (var (tile, place) in m_places)
        {
            if (tile.GetInfo<SiegewarPoint>() is not { IsPlanet: true } point)
                continue;
            var holder = War.GetPlanetInfo(point.SiegewarId, point.Id) ?? default;
            var owner = holder.UserIdx == 0 ? SiegeOwner.Nobody : holder.UserIdx == NetworkUserInfo.Instance.UserIdx ? SiegeOwner.Local : SiegeOwner.Other;
            place.Plate.OrNull()?.UpdatePoint(owner == SiegeOwner.Nobody ? TextTable.Localization("SIEGEWAR_BATTLE_GAUSS") : holder.szName, owner);
            foreach (var cell in m_map!.Radiate(tile.Point, 1).Append(tile.Point))
                if (owner != SiegeOwner.Nobody && m_areas.GetValueOrDefault(cell) is { Owner: not SiegeOwner.Local } area)
                    area.SetOwner(owner);
        }
    }

    // ---------- the close view of one place ----------

    public void OnOpenBattlePointInfo(Tile? tile)
    {
        if (tile?.GetInfo<SiegewarPoint>() is not { } point || (m_siegewar ?? War.ViewWar) is not { } war || m_focusedTile is not null)
            return;
        if (DialogManager.Open<SiegeWarStructureDialog>(point.IsStation ? "SIEGEWAR_STATION_DIALOG" : "SIEGEWAR_POINT_DIALOG") is not { } dialog)
            return;
        SetFocusedMode(tile);
        dialog.SetInfo(this, war, tile, ResetFocusMode);
    }

    private void OnFocusedPoint(Tile tile) => OnOpenBattlePointInfo(tile);

    public void SetFocusedMode(Tile tile)
    {
        if (!m_places.TryGetValue(tile, out var place))
            return;
        Focus(tile);
        SpaceMapController.Current?.SetFocusedMode(place.Body, place.Radius);
    }

    public void ResetFocusMode()
    {
        Focus(null);
        ShowGuard(null);
        SpaceMapController.Current?.ResetFocusMode();
    }

    private void Focus(Tile? tile)
    {
        (m_focusedTile, m_lastFocusedTile) = (tile, tile ?? m_lastFocusedTile);
        Tween.Value(m_mapBasePosition, m_alpha, tile is null ? 1 : 0, FadeSeconds, Fade, "easeOutCubic");
        foreach (var marker in m_loaclBattleObjects.Concat(m_otherBattleObjects))
            marker.SetFocus(tile?.Point);
    }

    private void Fade(float alpha)
    {
        m_alpha = alpha;
        foreach (var area in m_areas.Values)
            area.SetAlpha(alpha);
        foreach (var (node, tile, size) in m_solids)
        {
            var share = tile == m_lastFocusedTile ? 1 : alpha;
            node.Scale = size * Math.Max(share, 0.01f);
            node.SetActive(share > 0);
        }
    }

    private Vector3 Centre(Point point)
    {
        var place = CalculatePointToMapPosition(point);
        return new Vector3(place.X, 0, place.Y);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE, UpdateLocalPlayerShip);
        Bus.Listen(Message.SGW_SHIP_ARRIVE, UpdateLocalPlayerShip);
        Bus.Listen(Message.SGW_BATTLE_OTHER_SHIP_UPDATE, UpdateOtherPlayerShip);
        Bus.Listen(Message.SGW_BATTLE_POINT_UPDATE, UpdatePoint);
    }
}
