using HttpRecvData;
using OVMod.Data;
using OVMod.Network;
using OVMod.TileMap;
using OVMod.UI;
using Map = OVMod.TileMap.Map;
using Ship = OVMod.Instance.Ship;

namespace OVMod.SubSystem;

/// <summary>
/// The state of the siege war as the server last sent it: boards, holders, ships under way. Requests call back after a
/// success; refusals are shown to the player here.
/// </summary>
public sealed partial class SiegeWarSystem : Base
{
    private readonly Dictionary<uint, Map> m_maps = [];
    private readonly Dictionary<uint, List<SGW_SAILSHIP_INFO>> m_otherPlayerShip = [];
    private readonly Dictionary<uint, List<SGW_PLANET_INFO>> m_planetInfo = [];
    private readonly HashSet<uint> m_payingPlanets = [];
    private Siegewar? m_viewWar;

    public static SiegeWarSystem? Instance => Manager.GetSystem<SiegeWarSystem>();

    /// <summary>The first war, until another one is chosen.</summary>
    public Siegewar? ViewWar
    {
        get => m_viewWar ??= SiegewarTable.Instance.GetList().MinBy(war => war.Id);
        set => m_viewWar = value;
    }

    /// <summary>The ship that takes the orders given at planets and stations.</summary>
    public Ship? SelectShip { get; set; }

    /// <summary>Forgets the war's state, since another account may sign in.</summary>
    public override void Reset()
    {
        m_maps.Clear();
        m_otherPlayerShip.Clear();
        m_planetInfo.Clear();
        m_payingPlanets.Clear();
        (m_viewWar, SelectShip) = (null, null);
        ForgetBattle();
    }

    // ---------- boards ----------

    public Map? GetTileMap(Siegewar? siegewar)
    {
        if (siegewar is null)
            return null;
        if (!m_maps.TryGetValue(siegewar.Id, out var map) && (map = BuildTileMap(siegewar)) is not null)
            m_maps.Add(siegewar.Id, map);
        return map;
    }

    /// <summary>A new board of a war, with its planets and stations attached to their cells.</summary>
    public static Map? BuildTileMap(Siegewar siegewar)
    {
        if (TileMapManager.Instance.GetTileMap(siegewar.TileMapId) is not { } map)
            return null;
        foreach (var tile in map)
            tile.Info = SetttingTile(siegewar, tile.Value);
        return map;
    }

    /// <summary>The planet or station that a war has on a cell with this value.</summary>
    public static SiegewarPoint? SetttingTile(Siegewar siegewar, int value) => value > 0 ? SiegewarPointTable.Instance.Find(siegewar.Id, (uint)value) : null;

    /// <summary>Like all look-ups on a board, it finds nothing before that board has been built.</summary>
    public Tile? GetTile(uint siegewarId, Point point) => m_maps.GetValueOrDefault(siegewarId)?.GetTile(point);

    public Tile? GetTile(uint siegewarId, uint pointId) => m_maps.GetValueOrDefault(siegewarId)?.FindPoint(pointId);

    public SiegewarPoint? GetTileInfo(uint siegewarId, Point point) => GetTile(siegewarId, point)?.GetInfo<SiegewarPoint>();

    public SiegewarPoint? GetTileInfo(uint siegewarId, uint pointId) => GetTile(siegewarId, pointId)?.GetInfo<SiegewarPoint>();

    public Point? GetPoint(uint siegewarId, uint pointId) => GetTile(siegewarId, pointId)?.Point;

    public List<Tile>? GetStation(uint siegewarId) =>
        m_maps.GetValueOrDefault(siegewarId)?.Where(tile => tile.Info is SiegewarPoint { IsStation: true }).ToList() is { Count: > 0 } stations ? stations : null;

    // ---------- holders and ships ----------

    public void SetPlanetInfo(uint siegewarId, List<SGW_PLANET_INFO>? list) => Replace(m_planetInfo, siegewarId, list);

    public List<SGW_PLANET_INFO>? GetPlanetInfo(uint siegewarId) => m_planetInfo.GetValueOrDefault(siegewarId);

    public SGW_PLANET_INFO? GetPlanetInfo(uint siegewarId, uint pointId) =>
        GetPlanetInfo(siegewarId) is { } list && list.FindIndex(planet => planet.PointId == pointId) is >= 0 and var at ? list[at] : null;

    /// <summary>True when the ship lies at a planet that the player holds.</summary>
    public bool IsOccupyShip(uint siegewarId, Ship ship) =>
        !ship.IsSiegeWarMove && GetPlanetInfo(siegewarId, ship.SiegeWarCutPoint)?.UserIdx == NetworkUserInfo.Instance.UserIdx;

    public void SetOtherPlayerShip(uint siegewarId, List<SGW_SAILSHIP_INFO>? list) => Replace(m_otherPlayerShip, siegewarId, list);

    public List<SGW_SAILSHIP_INFO>? GetOtherPlayerShip(uint siegewarId) => m_otherPlayerShip.GetValueOrDefault(siegewarId);

    /// <summary>Removes another captain's ship. It is identified by its kind and its captain together.</summary>
    public void RemoveOtherPlayerShip(uint siegewarId, string shipRefId, ulong userIdx) =>
        GetOtherPlayerShip(siegewarId)?.RemoveAll(ship => ship.szRefId == shipRefId && ship.UserIdx == userIdx);

    /// <summary>The player's ships in a war; null when there are none.</summary>
    public List<Ship>? GetLocalPlayerShip(uint siegewarId) => PlayerManager.LocalPlayer?.GetSiegeWarShip(siegewarId);

    /// <summary>The player's ships that lie at a point.</summary>
    public List<Ship>? GetLocalPlayerShip(uint siegewarId, uint pointId) =>
        GetLocalPlayerShip(siegewarId)?.FindAll(ship => !ship.IsSiegeWarMove && ship.SiegeWarCutPoint == pointId);

    public bool IsLocalPlayerShip(uint siegewarId) => GetLocalPlayerShip(siegewarId) is not null;

    public bool IsLocalPlayerShip(uint siegewarId, uint pointId) => GetLocalPlayerShip(siegewarId, pointId) is { Count: > 0 };

    /// <summary>
    /// Why no further ship of the player's can sail from a station; null when one can. The first ship of a war joins at any
    /// station, further ones only beside one that is there.
    /// </summary>
    public string? JoinHindrance(SiegewarPoint station)
    {
        var most = SiegewarTable.Instance.Find(station.SiegewarId)?.ShipCount ?? 0;
        return GetLocalPlayerShip(station.SiegewarId)?.Count >= most ? TextTable.Format("SIEGE_FLEET_FULL", most)
            : IsLocalPlayerShip(station.SiegewarId) && !IsLocalPlayerShip(station.SiegewarId, station.Id) ? TextTable.Localization("SIEGE_JOIN_BESIDE") : null;
    }

    /// <summary>Replaces a list. The old one is emptied, since other code may still hold it.</summary>
    private static void Replace<T>(Dictionary<uint, List<T>> lists, uint siegewarId, List<T>? list)
    {
        lists.GetValueOrDefault(siegewarId)?.Clear();
        lists[siegewarId] = list ?? [];
    }

    // ---------- planets ----------

    public void SiegeWarPlanetList(uint siegewarId, Action? callback, Action? failed = null) =>
        ServerCall.Load<SSiegeWarPlanetListRecv>((http, answer) => http.ReqSiegeWarPlanetList(siegewarId, answer), answer =>
        {
            SetOtherPlayerShip(siegewarId, answer.ShipInfo);
            SetPlanetInfo(siegewarId, answer.PlanetInfo);
            callback?.Invoke();
        }, failed);

    /// <summary>Reloads the holders and the ships under way while a board is open, and tells the board.</summary>
    public void Renew(uint siegewarId) => ServerCall.Quietly(() => SiegeWarPlanetList(siegewarId, () =>
    {
        Bus.Send(Message.SGW_BATTLE_OTHER_SHIP_UPDATE);
        Bus.Send(Message.SGW_BATTLE_POINT_UPDATE);
    }));

    public void SiegeWarSailShipList(uint siegewarId, Action? callback) =>
        ServerCall.Load<SSiegeWarSailShipListRecv>((http, answer) => http.ReqSiegeWarSailShipList(siegewarId, answer), answer =>
        {
            SetOtherPlayerShip(siegewarId, answer.ShipInfo);
            callback?.Invoke();
        });

    public void SiegeWarPlanetInfo(uint pointId, Action<SGW_PLANETOCCUPY_INFO?, List<SUnitInfo>?>? callback) =>
        ServerCall.Load<SSiegeWarPlanetInfoRecv>(
            (http, answer) => http.ReqSiegeWarPlanetInfo(pointId, answer), answer =>
            {
                NotePay(pointId, answer.Info);
                callback?.Invoke(answer.Info, answer.UnitInfo);
            }, refusalText: null);

    /// <summary>Whether a victory at a planet pays the player this week, as the server last told.</summary>
    public bool IsVictoryPaid(uint pointId) => m_payingPlanets.Contains(pointId);

    public void SiegeWarPlanetReward(uint pointId, Action<SGW_PLANETOCCUPY_INFO?>? callback, Action? failed = null) =>
        ServerCall.Send<SSiegeWarPlanetRewardRecv>((http, answer) => http.ReqSiegeWarPlanetReward(pointId, answer), answer =>
        {
            NotePay(pointId, answer.Info);
            if (answer.DataAsset is { } reward)
                RewardDialog.Open(TextTable.Localization("SIEGE_TRIBUTE"), reward);
            callback?.Invoke(answer.Info);
        }, failed);

    private void NotePay(uint pointId, SGW_PLANETOCCUPY_INFO? planet)
    {
        m_payingPlanets.Remove(pointId);
        if (planet is { Reward: > 0 })
            m_payingPlanets.Add(pointId);
    }
}
