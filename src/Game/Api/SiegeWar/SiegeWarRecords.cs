/*
 * Defines the records exchanged for siege-war ships and planets: REQ structs are filled by the Req
 * methods of HttpNetworkManager, ANS structs are what its handlers decode. Requests begin with the
 * user index and the session token, which Ask supplies to the record builder. Texts carry a size
 * from the shared constants through the Text attribute. A field ending in Num counts the records
 * of a list that travels beside the struct, and in answers Rtn holds the result code. Keep names,
 * types and order of the fields as they are unless the other side changes too.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_SGWJOINSHIP
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public uint PointId;
}

/// <summary>
/// Has no point id, in contrast to REQ_SGWJOINSHIP: the ship is enough to say what leaves.
/// </summary>
public struct REQ_SGWLEAVESHIP
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
}

/// <summary>
/// UnitIdx is sized by ID_SIZE and ShipRefId by REF_ID_SIZE, so the two ids are not
/// interchangeable.
/// </summary>
public struct REQ_SHIPBOARD
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitIdx;
    [Text(REF_ID_SIZE)] public string ShipRefId;
    public uint ShipPos;
}

public struct REQ_SGWSHIPLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_SGWSHIPMOVE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefId;
    public uint PointId;
    /// <summary>
    /// Seconds for one tile, so a larger value means a slower ship. With a way of 10 tiles, 2.5
    /// here goes with a Time of 25; the caller works out both, and nothing in the request method
    /// checks that they agree.
    /// </summary>
    public double Speed;
    public uint Time;
    public byte bBoost;
}

public struct REQ_SGWSHIPTELEPORT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefId;
    public uint PointId, Time;
}

public struct REQ_SGWSAILSHIPLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint MapId;
}

public struct REQ_SGWSHIPARRIVE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string szShipRefId;
}

public struct ANS_SGWJOINSHIP
{
    public ushort Rtn;
}

/// <summary>
/// The ship id is repeated because the handler resets that ship's crew from it.
/// </summary>
public struct ANS_SGWLEAVESHIP
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public ushort Rtn;
}

/// <summary>
/// Repeats the whole assignment, which the handler copies into the inventory without looking at the
/// request.
/// </summary>
public struct ANS_SHIPBOARD
{
    [Text(ID_SIZE)] public string UnitIdx;
    [Text(REF_ID_SIZE)] public string ShipRefId;
    public uint ShipPos;
    public ushort Rtn;
}

public struct ANS_SGWSHIPLIST
{
    /// <summary>
    /// Counts SGW_SHIP_INFO records, the player's own ships. The field of the same name in
    /// ANS_SGWSAILSHIPLIST counts SGW_SAILSHIP_INFO records instead.
    /// </summary>
    public ushort ShipInfoNum, Rtn;
}

public struct ANS_SGWSHIPMOVE
{
    public SGW_SHIPMOVE_INFO MoveInfo;
    /// <summary>
    /// Counts the items that the voyage used up.
    /// </summary>
    public ushort UseItemInfoNum, Rtn;
}

public struct ANS_SGWSHIPTELEPORT
{
    public SGW_SHIPMOVE_INFO MoveInfo;
    /// <summary>
    /// Counts the point records that the handler applies to the player.
    /// </summary>
    public ushort PointInfoNum, Rtn;
}

public struct ANS_SGWSAILSHIPLIST
{
    public ushort ShipInfoNum, Rtn;
}

public struct ANS_SGWSHIPARRIVE
{
    public uint PointId;
    public ushort Rtn;
}

public struct REQ_SGWPLANETLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint MapId;
}

public struct REQ_SGWPLANETINFO
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
}

public struct REQ_SGWPLANETREWARD
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
}

public struct REQ_SGWBATTLESTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string szShipRefId;
    public uint PointId;
    /// <summary>
    /// Must equal the number of DURABILITY_INFO records written after this struct;
    /// ReqSiegeWarBattleStart takes both from one list.
    /// </summary>
    public ushort DurabilityInfoNum;
}

public struct REQ_SGWBATTLEEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string szShipRefId;
    public uint PlayTime;
    public byte Result;
}

public struct REQ_SGWRANKLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte Type;
}

public struct REQ_SGWRANKREWARD
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_SGWPLANETLIST
{
    /// <summary>
    /// ShipInfoNum belongs to the ships under way, SGW_SAILSHIP_INFO, and follows the planets in
    /// the handler's parameters too.
    /// </summary>
    public ushort PlanetInfoNum, ShipInfoNum, Rtn;
}

public struct ANS_SGWPLANETINFO
{
    public SGW_PLANETOCCUPY_INFO PlanetInfo;
    public ushort UnitInfoNum, Rtn;
}

public struct ANS_SGWPLANETREWARD
{
    public SGW_PLANETOCCUPY_INFO PlanetInfo;
    public uint Lev, Exp;
    /// <summary>
    /// The counts from tickets to units belong to the reward, which the handler receives as one
    /// SAsset; UnitLevelInfoNum belongs to the separate list of unit levels.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}

/// <summary>
/// Name, icon, level and the lists of items, ships and units describe the opponent. The
/// durabilities are the exception: they are for the player's own units.
/// </summary>
public struct ANS_SGWBATTLESTART
{
    public uint PointId;
    public ulong UserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string szIcon;
    public uint Lev;
    public ushort ItemInfoNum, BattleShipInfoNum, UnitInfoNum, DurabilityInfoNum, Rtn;
}

public struct ANS_SGWBATTLEEND
{
    /// <summary>
    /// Cast to ERESULT_TYPE by the handler before the callback sees it.
    /// </summary>
    public byte Result;
    public SGW_PLANETOCCUPY_INFO PlanetInfo;
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}

public struct ANS_SGWRANKLIST
{
    public ushort RankerInfoNum, Rtn;
}

public struct ANS_SGWRANKREWARD
{
    public ushort RankInfoNum, Rtn;
}
