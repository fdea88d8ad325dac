using HttpRecvData;
using OVMod.Data;
using OVMod.Network;
using Ship = OVMod.Instance.Ship;

namespace OVMod.SubSystem;

// The player's ships: into the war and out of it, crews, voyages.
public sealed partial class SiegeWarSystem
{
    /// <summary>Fetches what the player's ships do in the war, and says whether that went well.</summary>
    public bool SiegeWarShipList(Action<bool>? callback) =>
        Http?.ReqSiegeWarShipList(Answer<IRecv>(_ => callback?.Invoke(true), "SIEGE_NO_ANSWER", () => callback?.Invoke(false))) == true;

    public bool SiegeWarShipJoin(uint siegewarId, uint pointId, string shipRefID, Action? callback) =>
        Http?.ReqSiegeWarShipJoin(pointId, shipRefID, Order<IRecv>(_ => Place(shipRefID, siegewarId, pointId, callback), "SIEGE_NO_BERTH")) == true;

    public bool SiegeWarShipLeave(string shipRefID, Action? callback) => Http?.ReqSiegeWarShipLeave(shipRefID, Order<IRecv>(_ =>
    {
        if (SelectShip?.RefId == shipRefID)
            SelectShip = null;
        Place(shipRefID, 0, 0, callback);
    }, "SIEGE_NOT_IN_PORT")) == true;

    /// <summary>Without a ship the unit gets off.</summary>
    public bool SiegeWarShipBoard(string shipRefID, string unitID, uint shipPos, Action? callback) =>
        Http?.ReqSiegeWarShipBoard(shipRefID, unitID, shipPos, Order<IRecv>(_ => callback?.Invoke(), "SIEGE_NO_SEAT")) == true;

    public bool MoveToPoint(uint siegewarId, Ship? ship, Point fromPoint, Point toPoint, bool isBoost, Action? callback) =>
        Plan(siegewarId, ship, fromPoint, toPoint) is var (voyage, goal)
        && Http?.ReqSiegeWarShipMove(ship!.RefId, goal.Id, voyage.Seconds(false), voyage.Ship.Speed, isBoost ? (byte)1 : (byte)0, UnderWay(ship, callback)) == true;

    public bool TeleportToPoint(uint siegewarId, Ship? ship, Point fromPoint, Point toPoint, Action? callback) =>
        Plan(siegewarId, ship, fromPoint, toPoint) is var (voyage, goal)
        && Http?.ReqSiegeWarShipTeleport(ship!.RefId, goal.Id, voyage.Seconds(false), UnderWay(ship, callback)) == true;

    /// <summary>Reports that a voyage is over. The server's clock decides that, so the caller may have to try again.</summary>
    public bool ShipArrive(Ship ship, Action? callback = null) => Http?.ReqSiegeWarShipArrive(ship.RefId, Answer<SSiegeWarArriveRecv>(answer =>
    {
        PlayerManager.LocalPlayer?.SetSiegeWarShip(ship.RefId, ship.SiegeWarMap, answer.PointId);
        Bus.Send(Message.SGW_SHIP_ARRIVE);
        callback?.Invoke();
    }, null)) == true;

    /// <summary>The way from one cell to a point; none when there is no way or no point at either end.</summary>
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

    private ReceiveCallback UnderWay(Ship ship, Action? callback) => Order<SSiegeWarMoveRecv>(answer =>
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
    }, "SIEGE_NO_VOYAGE");

    /// <summary>An order fails when the game is wrong about its ships, or its answer was lost: it looks where they really are.</summary>
    private ReceiveCallback Order<T>(Action<T> success, string refusalText) where T : IRecv => Answer(success, refusalText, () =>
        Http?.ReqSiegeWarShipList(Answer<IRecv>(_ => Bus.Send(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE), null)));
}
