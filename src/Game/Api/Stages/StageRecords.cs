/*
 * Lays out the request and answer records of the daily mode and PvE stage calls. Each request
 * opens with the user's index and session token and then adds what the call needs; each answer
 * ends with the result code Rtn. List entries are not fields of these records: the Num fields give
 * how many there are. Strings carry a Text attribute with their size constant.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_DAILYMODE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_PVERECORD
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_DAILYMODESTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string StageRefID;
    public byte Mode;
    public ushort DurabilityInfoNum;
}

public struct REQ_DAILYMODEEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string StageRefID;
    public byte Mode, Result;
}

public struct REQ_STARTPVESTAGE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string StageRefID;
    public uint TeamId;
    /// <summary>
    /// ReqPveStart fills both from the lists it writes: two boosters and five durabilities give 2
    /// and 5.
    /// </summary>
    public ushort UseItemInfoNum, DurabilityInfoNum;
}

public struct REQ_STARTPVEEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string StageRefID;
    public uint PlayTime;
    public byte Result, Grade;
    public uint TeamId;
}

public struct ANS_DAILYMODE
{
    public uint DayOfWeek;
    public ushort DailyModeInfoNum, Rtn;
}

public struct ANS_DAILYMODESTART
{
    [Text(REF_ID_SIZE)] public string StageRefID;
    public DAILYMODE_INFO DailyModeInfo;
    public ushort TicketInfoNum, DurabilityInfoNum, Rtn;
}

public struct ANS_DAILYMODEEND
{
    [Text(REF_ID_SIZE)] public string StageRefID;
    public DAILYMODE_INFO DailyModeInfo;
    public byte Result;
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}

public struct ANS_PVERECORD
{
    [Text(REF_ID_SIZE)] public string LastStageRefID;
    public ushort PveRecordInfoNum, Rtn;
}

public struct ANS_STARTPVESTAGE
{
    [Text(REF_ID_SIZE)] public string StageRefID;
    /// <summary>
    /// The first four counts stand in the order in which AnsPveStart takes its lists.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, UseItemInfoNum, DurabilityInfoNum, Rtn;
}

public struct ANS_STARTPVEEND
{
    [Text(REF_ID_SIZE)] public string StageRefID;
    public uint PlayTime;
    /// <summary>
    /// AnsPveEnd reads the three flags as true for any value but 0.
    /// </summary>
    public byte Result, Grade, isDoubleExp, isDoubleGamePoint, isDoubleItem;
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}
