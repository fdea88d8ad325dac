/*
 * Moves the player's ships through the siege war: joining and leaving, manning, voyages, teleports
 * and arrivals. Every Req method goes through Ask with a record builder and an Ans method that
 * decodes the reply. Answers about the player's own ships and crew are written straight into
 * Local, while those about voyages become result objects for the callback. Because the handlers
 * are static and see just the bytes, they take ship, unit and point ids from the answer and not
 * from the request.
 */
using HttpRecvData;

namespace OVMod.Network;

// The player's battleships in the siege war. The siege-war system shows the answers on its map.
public partial class HttpNetworkManager
{
    public const string Cmd_OnBoardShip = "onboardship";
    public const string Cmd_SgwJon = "sgw/join";
    public const string Cmd_SgwLeave = "sgw/leave";
    public const string Cmd_SgwList = "sgw/shiplist";
    public const string Cmd_SgwSailShipList = "sgw/sailshiplist";
    public const string Cmd_SgwShipMove = "sgw/shipmove";
    public const string Cmd_SgwShipTeleport = "sgw/shipteleport";
    public const string Cmd_SgwShipArrive = "sgw/shiparrive";

    /// <summary>
    /// Joining places the ship at a point. The answer carries nothing but a code, so a caller that
    /// needs the ship's new state has to load it, for example with ReqSiegeWarShipList.
    /// </summary>
    public bool ReqSiegeWarShipJoin(uint pointId, string shipRefID, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwJon,
        (idx, token) => new REQ_SGWJOINSHIP { UserIdx = idx, szToken = token, ShipRefID = shipRefID, PointId = pointId },
        AnsSiegeWarShipJoin, ReceiveCall);

    /// <summary>
    /// Names the ship alone; the answer repeats its id so that the handler knows which crew to
    /// reset.
    /// </summary>
    public bool ReqSiegeWarShipLeave(string shipRefID, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwLeave,
        (idx, token) => new REQ_SGWLEAVESHIP { UserIdx = idx, szToken = token, ShipRefID = shipRefID }, AnsSiegeWarShipLeave, ReceiveCall);

    /// <summary>Puts a unit on a battleship; an empty ship id takes it off.</summary>
    public bool ReqSiegeWarShipBoard(string shipRefID, string unitID, uint pos, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_OnBoardShip,
        (idx, token) => new REQ_SHIPBOARD { UserIdx = idx, szToken = token, UnitIdx = unitID, ShipRefId = shipRefID, ShipPos = pos },
        AnsSiegeWarShipBoard, ReceiveCall);

    public bool ReqSiegeWarShipList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwList,
        (idx, token) => new REQ_SGWSHIPLIST { UserIdx = idx, szToken = token }, AnsSiegeWarShipList, ReceiveCall);

    /// <summary>Starts a voyage. The time is the seconds for the whole way, the speed the seconds for one tile.</summary>
    public bool ReqSiegeWarShipMove(string shipRefID, uint pointId, uint time, double speed, byte bBoost, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.POST, Cmd_SgwShipMove, (idx, token) => new REQ_SGWSHIPMOVE
        {
            UserIdx = idx,
            szToken = token,
            ShipRefId = shipRefID,
            PointId = pointId,
            Speed = speed,
            Time = time,
            bBoost = bBoost,
        }, AnsSiegeWarShipMove, ReceiveCall);

    /// <summary>
    /// Shares its result type with ReqSiegeWarShipMove, so one callback can serve both. It sends a
    /// time but no speed and no boost flag.
    /// </summary>
    public bool ReqSiegeWarShipTeleport(string shipRefID, uint pointId, uint time, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwShipTeleport,
        (idx, token) => new REQ_SGWSHIPTELEPORT { UserIdx = idx, szToken = token, ShipRefId = shipRefID, PointId = pointId, Time = time },
        AnsSiegeWarShipTeleport, ReceiveCall);

    /// <summary>Loads the ships of all players that are on a voyage.</summary>
    public bool ReqSiegeWarSailShipList(uint siegewarId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwSailShipList,
        (idx, token) => new REQ_SGWSAILSHIPLIST { UserIdx = idx, szToken = token, MapId = siegewarId }, AnsSiegeWarSailShipList, ReceiveCall);

    /// <summary>
    /// Reports that a voyage has ended. The request names just the ship, and the point comes back
    /// in the answer. Unlike the other requests here it is sent with Quiet set.
    /// </summary>
    public bool ReqSiegeWarShipArrive(string shipRefID, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwShipArrive,
        (idx, token) => new REQ_SGWSHIPARRIVE { UserIdx = idx, szToken = token, szShipRefId = shipRefID }, AnsSiegeWarShipArrive, ReceiveCall, Quiet: true);

    /// <summary>
    /// There is nothing to store from a join, so the handler is empty; it still has to be given,
    /// because Decode takes the answer's record type from it.
    /// </summary>
    private static IRecv AnsSiegeWarShipJoin(byte[] data) => Decode(data, (ANS_SGWJOINSHIP _) => { });

    /// <summary>
    /// Resets the units of the ship in the local inventory, so that they do not stay assigned to a
    /// ship that has left. Without a local player nothing happens.
    /// </summary>
    private static IRecv AnsSiegeWarShipLeave(byte[] data) => Decode(data, (ANS_SGWLEAVESHIP ans) => Local?.CharacterInventory.InitShipUnit(ans.ShipRefID));

    /// <summary>
    /// Stores unit, ship and position as the answer states them. The same call serves boarding and
    /// taking off, since an empty ship id comes back in the same field.
    /// </summary>
    private static IRecv AnsSiegeWarShipBoard(byte[] data) => Decode(data, (ANS_SHIPBOARD ans) =>
        Local?.CharacterInventory.SetShipUnit(ans.UnitIdx, ans.ShipRefId, ans.ShipPos));

    /// <summary>
    /// Stores the ships one by one under their reference id. A ship that is missing from the answer
    /// is not removed here, and an empty list changes nothing.
    /// </summary>
    private static IRecv AnsSiegeWarShipList(byte[] data) => Decode(data, (ANS_SGWSHIPLIST _, List<SGW_SHIP_INFO> ships) =>
        ships.ForEach(ship => Local?.SetSiegeWarShip(ship.szRefId, ship)));

    private static IRecv AnsSiegeWarShipMove(byte[] data) => Decode(data, (ANS_SGWSHIPMOVE ans, List<USEITEM_INFO> used) =>
    {
        // A voyage can use up items, and these must leave the inventory before the callback runs.
        // The first list is empty because this answer has used items alone.
        Apply([], used);
        return SSiegeWarMoveRecv.Create(ans.Rtn, ans.MoveInfo);
    });

    /// <summary>
    /// Teleporting is settled in points where a voyage is settled in items, so the point records
    /// are applied before the move is passed on.
    /// </summary>
    private static IRecv AnsSiegeWarShipTeleport(byte[] data) => Decode(data, (ANS_SGWSHIPTELEPORT ans, List<POINT_INFO> points) =>
    {
        Apply(points);
        return SSiegeWarMoveRecv.Create(ans.Rtn, ans.MoveInfo);
    });

    private static IRecv AnsSiegeWarSailShipList(byte[] data) => Decode(data, (ANS_SGWSAILSHIPLIST ans, List<SGW_SAILSHIP_INFO> ships) =>
        SSiegeWarSailShipListRecv.Create(ans.Rtn, ships));

    /// <summary>
    /// The ship id is not part of the result; a callback that needs it must keep it from its own
    /// request.
    /// </summary>
    private static IRecv AnsSiegeWarShipArrive(byte[] data) => Decode(data, (ANS_SGWSHIPARRIVE ans) => SSiegeWarArriveRecv.Create(ans.Rtn, ans.PointId));
}
