using HttpRecvData;
using OVMod.Data;
using OVMod.UI;
using Ship = OVMod.Instance.Ship;

namespace OVMod.SubSystem;

// The player's ships: entering and leaving the war, crews, voyages.
public sealed partial class SiegeWarSystem
{
    /// <summary>Loads the state of the player's ships in the war. The callback gets whether that succeeded.</summary>
    public void SiegeWarShipList(Action<bool>? callback) =>
        ServerCall.Load((http, answer) => http.ReqSiegeWarShipList(answer), () => callback?.Invoke(true), () => callback?.Invoke(false));

    public void SiegeWarShipJoin(uint siegewarId, uint pointId, string shipRefID, Action? callback) =>
        ServerCall.Send((http, answer) => http.ReqSiegeWarShipJoin(pointId, shipRefID, answer), () => Place(shipRefID, siegewarId, pointId, callback), ReloadMap, "WAR_MAP_WAS_OLD");

    public void SiegeWarShipLeave(string shipRefID, Action? callback) => ServerCall.Send((http, answer) => http.ReqSiegeWarShipLeave(shipRefID, answer), () =>
    {
        if (SelectShip?.RefId == shipRefID)
            SelectShip = null;
        Place(shipRefID, 0, 0, callback);
    }, ReloadMap, "WAR_MAP_WAS_OLD");

    /// <summary>Puts a unit on a ship. With an empty ship id, the unit leaves its ship.</summary>
    public void SiegeWarShipBoard(string shipRefID, string unitID, uint shipPos, Action? callback) =>
        ServerCall.Send((http, answer) => http.ReqSiegeWarShipBoard(shipRefID, unitID, shipPos, answer), callback);

    public void MoveToPoint(uint siegewarId, Ship? ship, Point fromPoint, Point toPoint, bool isBoost, Action? callback)
    {
        if (Plan(siegewarId, ship, fromPoint, toPoint) is var (voyage, goal))
            SendVoyage(ship!, (http, answer) => http.ReqSiegeWarShipMove(ship!.RefId, goal.Id, voyage.Seconds(false), voyage.Ship.Speed, isBoost ? (byte)1 : (byte)0, answer), callback);
    }

    public void TeleportToPoint(uint siegewarId, Ship? ship, Point fromPoint, Point toPoint, Action? callback)
    {
        if (Plan(siegewarId, ship, fromPoint, toPoint) is var (voyage, goal))
            SendVoyage(ship!, (http, answer) => http.ReqSiegeWarShipTeleport(ship!.RefId, goal.Id, voyage.Seconds(false), answer), callback);
    }

    /// <summary>
    /// Reports that a voyage is over. The server's clock decides that, so a refusal is not shown, and the caller reports
    /// again later.
    /// </summary>
    public void ShipArrive(Ship ship, Action? callback = null, Action? failed = null) =>
        ServerCall.Load<SSiegeWarArriveRecv>((http, answer) => http.ReqSiegeWarShipArrive(ship.RefId, answer), answer =>
        {
            PlayerManager.LocalPlayer?.SetSiegeWarShip(ship.RefId, ship.SiegeWarMap, answer.PointId);
            Bus.Send(Message.SGW_SHIP_ARRIVE);
            callback?.Invoke();
        }, failed, refusalText: null);

    /// <summary>Computes a voyage from one cell to another. Null when there is no path, or no point at one of them.</summary>
    public (Voyage Voyage, SiegewarPoint Goal)? Plan(uint siegewarId, Ship? ship, Point fromPoint, Point toPoint) =>
        ship?.Reference is { } row && GetTileInfo(siegewarId, fromPoint) is not null && GetTileInfo(siegewarId, toPoint) is { } goal
        && m_maps[siegewarId].PathNodeLine(fromPoint, toPoint).Count is > 0 and var steps ? (new Voyage(row, steps), goal) : null;

    private static void Place(string shipRefID, uint siegewarId, uint pointId, Action? callback)
    {
        PlayerManager.LocalPlayer?.SetSiegeWarShip(shipRefID, siegewarId, pointId);
        Bus.Send(Message.BATTLESHIP_ACTIVATED, shipRefID);
        Bus.Send(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE);
        callback?.Invoke();
    }

    private static void SendVoyage(Ship ship, ServerRequest request, Action? callback) => ServerCall.Send<SSiegeWarMoveRecv>(request, answer =>
    {
        if (answer.Info is not { } move || ship.SiegeWarInfo is not { } state)
            return;
        ship.SiegeWarInfo = state with
        {
            szDepartureTime = move.szDepartureTime,
            szArrivalTime = move.szArrivalTime,
            PointId = move.CurPoint,
            DstPoint = move.DstPoint,
            MoveSpeed = move.MoveSpeed,
        };
        callback?.Invoke();
    }, ReloadMap, "WAR_MAP_WAS_OLD");

    /// <summary>Reloads the ships and the holders after a refused order, since the game may be wrong about them.</summary>
    private static void ReloadMap()
    {
        ServerCall.Load((http, answer) => http.ReqSiegeWarShipList(answer), () => Bus.Send(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE), refusalText: null);
        if (Instance is { ViewWar: { } war } system)
            system.Renew(war.Id);
    }
}
