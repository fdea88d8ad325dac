/*
 * Defines the records that realm war requests and answers are made of. Ask fills the user index
 * and token of a REQ_ record, and CPacket turns the whole record into bytes. For an ANS_ record,
 * Decode takes the type from the first parameter of the handler's body, and Rtn decides whether
 * that body runs. Fields ending in Num count the lists that follow the record, and the handler
 * must name those lists in the same order. The fields are the format shared with the server, so
 * changing their order, type or text size changes what is sent or read.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_RVRJOIN
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// An EREALM_TYPE cast to a byte.
    /// </summary>
    public byte RealmType;
}

public struct REQ_RVRPOINTLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_RVRPOINTINFO
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
}

public struct REQ_RVRMOVE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
    /// <summary>
    /// Seconds for one tile, sent as a double with its fraction, unlike Time.
    /// </summary>
    public double Speed;
    /// <summary>
    /// Whole seconds for the entire way. ReqRvRMove raises negative values to 0 and the cast drops
    /// the fraction, so 90.7 is sent as 90 and -3.5 as 0.
    /// </summary>
    public uint Time;
}

public struct REQ_RVRTELEPORT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
    /// <summary>
    /// 1 to pay with cash points, otherwise 0.
    /// </summary>
    public byte UseCashPoint;
}

public struct REQ_RVRREPORT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_RVRSTATIONEDLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
}

public struct REQ_RVRRANKLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// The number of an ERVRRANK_LIST_FILTER.
    /// </summary>
    public byte Filter;
}

public struct ANS_RVRJOIN
{
    /// <summary>
    /// Also read when Rtn is a refusal: any type but REALM_NONE then tells which realm the player
    /// belongs to.
    /// </summary>
    public REALM_INFO RealmInfo;
    public ushort Rtn;
}

public struct ANS_RVRPOINTLIST
{
    /// <summary>
    /// Three lists follow: red technologies, blue technologies, points. The lists may be
    /// incomplete, and the handler fills them from the tables.
    /// </summary>
    public ushort RedTechListNum, BlueTechListNum, PointListNum, Rtn;
}

public struct ANS_RVRPOINTINFO
{
    public RVR_BATTLEPOINT_INFO Point;
    public ushort Rtn;
}

public struct ANS_RVRMOVE
{
    public RVR_MOVE_INFO MoveInfo;
    public ushort Rtn;
}

public struct ANS_RVRTELEPORT
{
    /// <summary>
    /// Handed on to the caller as the point of the result.
    /// </summary>
    public uint PointId;
    public ushort TicketInfoNum, PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_RVRREPORT
{
    [Text(REF_ID_SIZE)] public string EventId;
    public uint Point, Lev, Exp;
    /// <summary>
    /// The first five counts belong to the lists that one SAsset parameter reads; UnitLevelInfoNum
    /// belongs to a list of its own after them.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}

public struct ANS_RVRSTATIONEDLIST
{
    public uint PointId;
    public ushort RedConsociateInfoNum, BlueConsociateInfoNum, Rtn;
}

public struct ANS_RVRRANKLIST
{
    public ushort RedRankInfoNum, BlueRankInfoNum, Rtn;
}

/// <summary>
/// Has the same fields as REQ_RVRSHIPBATTLESTART, so only the type tells the two requests apart.
/// </summary>
public struct REQ_RVRTEAMPLAYSTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
}

public struct REQ_RVRTEAMPLAYEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// Both numbers are uint and stand side by side, so name them when filling the record.
    /// </summary>
    public uint PointId, PlayTime;
    public byte Result;
}

public struct REQ_RVRSHIPBATTLESTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
}

public struct REQ_RVRSHIPBATTLEEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId, PlayTime;
    public byte Result;
}

public struct REQ_RVRSUPPLYTOPOINT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PointId;
    /// <summary>
    /// One byte, narrowed from the uint that the request method takes.
    /// </summary>
    public byte Slot;
    public uint Count;
}

public struct REQ_RVRSUPPLYTOREALM
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string TechId;
    public uint Count;
}

public struct REQ_RVRPERFORMEXPLORE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    /// <summary>
    /// ExploreTime is worked out by the client from the destination, the unit and the technology
    /// bonus.
    /// </summary>
    public uint Destination, ExploreTime;
}

public struct REQ_RVRRETURNFROMEXPLORE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    /// <summary>
    /// 1 to end the exploration early, 0 for a normal return.
    /// </summary>
    public byte Immediately;
}

public struct REQ_RVRACTIVATECANNON
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint Destination;
}

public struct ANS_RVRTEAMPLAYSTART
{
    public uint PointId;
    public ulong UserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public uint Lev;
    public REALM_INFO RealmInfo;
    [Text(REF_ID_SIZE)] public string ShipRefId;
    /// <summary>
    /// Items, teams, ships and units, which is also the order in which Other takes its lists.
    /// </summary>
    public ushort ItemInfoNum, TeamInfoNum, BattleShipInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_RVRSHIPBATTLESTART
{
    public uint PointId;
    public ulong UserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public uint Lev;
    public REALM_INFO RealmInfo;
    [Text(REF_ID_SIZE)] public string ShipRefId;
    /// <summary>
    /// Starts with tickets, which ANS_RVRTEAMPLAYSTART does not have. A body written for that
    /// answer would therefore read the wrong lists here.
    /// </summary>
    public ushort TicketInfoNum, ItemInfoNum, TeamInfoNum, BattleShipInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_RVRTEAMPLAYEND
{
    public byte Result;
    public RANK_INFO RankInfo;
    public RVR_BATTLEPOINT_INFO RvRBattlePointInfo;
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}

/// <summary>
/// Has the same fields in the same order as ANS_RVRTEAMPLAYEND; a change to the layout of one does
/// not reach the other.
/// </summary>
public struct ANS_RVRSHIPBATTLEEND
{
    public byte Result;
    public RANK_INFO RankInfo;
    public RVR_BATTLEPOINT_INFO RvRBattlePointInfo;
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}

public struct ANS_RVRSUPPLYTOPOINT
{
    public RANK_INFO RankInfo;
    public RVR_BATTLEPOINT_INFO RvRBattlePointInfo;
    public ushort TicketInfoNum, PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_RVRACTIVATECANNON
{
    public RANK_INFO RankInfo;
    public RVR_BATTLEPOINT_INFO RvRBattlePointInfo;
    public ushort TicketInfoNum, PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_RVRSUPPLYTOREALM
{
    public RANK_INFO RankInfo;
    /// <summary>
    /// Technologies come before the three cost lists, so the handler's first list must be the
    /// technologies.
    /// </summary>
    public ushort TechInfoNum, TicketInfoNum, PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_RVRPERFORMEXPLORE
{
    [Text(ID_SIZE)] public string UnitId;
    /// <summary>
    /// A text that is passed to StartExploration as it stands, without conversion.
    /// </summary>
    [Text(TIME_SIZE)] public string CompletionTime;
    public uint Destination;
    public ushort TicketInfoNum, PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_RVRRETURNFROMEXPLORE
{
    [Text(ID_SIZE)] public string UnitId;
    public uint Lev, Exp;
    /// <summary>
    /// Split like the counts of ANS_RVRREPORT: five for the SAsset, then the unit levels, which are
    /// applied here.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}
