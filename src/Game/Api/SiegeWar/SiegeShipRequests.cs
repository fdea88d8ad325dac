using HttpRecvData;

namespace OVMod.Network;

// The player's battleships in the siege war. The siege-war system shows the answers on its map.
public partial class HttpNetworkManager
{
    public bool ReqSiegeWarShipJoin(uint pointId, string shipRefID, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwJon,
        (idx, token) => new REQ_SGWJOINSHIP { UserIdx = idx, szToken = token, ShipRefID = shipRefID, PointId = pointId },
        AnsSiegeWarShipJoin, ReceiveCall);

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

    public bool ReqSiegeWarShipTeleport(string shipRefID, uint pointId, uint time, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwShipTeleport,
        (idx, token) => new REQ_SGWSHIPTELEPORT { UserIdx = idx, szToken = token, ShipRefId = shipRefID, PointId = pointId, Time = time },
        AnsSiegeWarShipTeleport, ReceiveCall);

    /// <summary>Loads the ships of all players that are on a voyage.</summary>
    public bool ReqSiegeWarSailShipList(uint siegewarId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwSailShipList,
        (idx, token) => new REQ_SGWSAILSHIPLIST { UserIdx = idx, szToken = token, MapId = siegewarId }, AnsSiegeWarSailShipList, ReceiveCall);

    public bool ReqSiegeWarShipArrive(string shipRefID, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwShipArrive,
        (idx, token) => new REQ_SGWSHIPARRIVE { UserIdx = idx, szToken = token, szShipRefId = shipRefID }, AnsSiegeWarShipArrive, ReceiveCall, Quiet: true);

    private static IRecv AnsSiegeWarShipJoin(byte[] data) => Read<ANS_SGWJOINSHIP>(data, out var ans) ? SRecv.Create(ans.Rtn) : Cut(ans.Rtn);

    private static IRecv AnsSiegeWarShipLeave(byte[] data)
    {
        if (!Read<ANS_SGWLEAVESHIP>(data, out var ans))
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Local?.CharacterInventory.InitShipUnit(ans.ShipRefID);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsSiegeWarShipBoard(byte[] data)
    {
        if (!Read<ANS_SHIPBOARD>(data, out var ans))
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Local?.CharacterInventory.SetShipUnit(ans.UnitIdx, ans.ShipRefId, ans.ShipPos);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsSiegeWarShipList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWSHIPLIST>();
        var ships = reader.ReadList<SGW_SHIP_INFO>(IsSuccess(ans.Rtn) ? ans.ShipInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        foreach (var ship in ships)
            Local?.SetSiegeWarShip(ship.szRefId, ship);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsSiegeWarShipMove(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWSHIPMOVE>();
        var used = reader.ReadList<USEITEM_INFO>(IsSuccess(ans.Rtn) ? ans.UseItemInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Apply([], used);
        return SSiegeWarMoveRecv.Create(ans.Rtn, ans.MoveInfo);
    }

    private static IRecv AnsSiegeWarShipTeleport(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWSHIPTELEPORT>();
        var points = reader.ReadList<POINT_INFO>(IsSuccess(ans.Rtn) ? ans.PointInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Apply(points);
        return SSiegeWarMoveRecv.Create(ans.Rtn, ans.MoveInfo);
    }

    private static IRecv AnsSiegeWarSailShipList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWSAILSHIPLIST>();
        var ships = reader.ReadList<SGW_SAILSHIP_INFO>(IsSuccess(ans.Rtn) ? ans.ShipInfoNum : 0);
        return reader.IsShort ? Cut(ans.Rtn) : SSiegeWarSailShipListRecv.Create(ans.Rtn, IsSuccess(ans.Rtn) ? ships : null);
    }

    private static IRecv AnsSiegeWarShipArrive(byte[] data) => Read<ANS_SGWSHIPARRIVE>(data, out var ans)
        ? SSiegeWarArriveRecv.Create(ans.Rtn, ans.PointId)
        : Cut(ans.Rtn);
}
