/*
 * Defines the records for battles against other players: records, rankings, matching, and the
 * start and end of a battle. The type of battle is sent in each request and repeated in each
 * answer, so handlers need not remember it. Field order matters, as the lists are read in the
 * order of their counts.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_PVPINFO
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte PvpType;
}

public struct REQ_PVPRANK
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte PvpType;
}

public struct REQ_PVPLEAGUERANK
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte PvpType, PvpLeague;
}

public struct REQ_PVPMACHING
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// A value of 1 in bNewMatching asks for a different opponent.
    /// </summary>
    public byte PvpType, bNewMatching;
}

public struct REQ_PVPSTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string StageRefID;
    public uint TeamId;
    public byte PvpType;
}

public struct REQ_PVPEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte PvpType, Result;
    public uint PlayTime, RemainedUnit;
}

public struct ANS_PVPINFO
{
    /// <summary>
    /// A bReward other than 0 makes the handler raise the mail count.
    /// </summary>
    public byte PvpType, bReward;
    public uint Count, Win, Lose, Streak, Rank, LeagueRank, Score;
    public byte League, Tier;
    public ushort Rtn;
}

public struct ANS_PVPRANK
{
    public byte PvpType;
    public ushort RankInfoNum, Rtn;
}

public struct ANS_PVPLEAGUERANK
{
    public byte PvpType, PvpLeague;
    public ushort RankInfoNum, Rtn;
}

public struct ANS_PVPMACHING
{
    public byte PvpType, bDebuff;
    public uint MachingCount;
    /// <summary>
    /// In this answer the index, record, name and level belong to the opponent, not to the local
    /// player.
    /// </summary>
    public ulong UserIdx;
    public uint Count, Win, Lose, Streak, Rank, LeagueRank, Score;
    public byte League, Tier;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public uint Lev;
    /// <summary>
    /// Units come before points here, and AnsPvpMaching takes its lists in that order.
    /// </summary>
    public ushort ItemInfoNum, TeamInfoNum, UnitInfoNum, PointInfoNum, Rtn;
}

public struct ANS_PVPSTART
{
    public byte PvpType;
    public ushort TicketInfoNum, Rtn;
}

public struct ANS_PVPEND
{
    public byte PvpType, Result;
    /// <summary>
    /// The record after the battle; the earlier one comes from the local player.
    /// </summary>
    public uint Count, Win, Lose, Streak, Rank, LeagueRank, Score;
    public byte League, Tier;
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, UnitLevelInfoNum;
    public ushort Rtn;
}
