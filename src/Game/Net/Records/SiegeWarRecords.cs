using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>Where one of the player's battleships is in the siege war.</summary>
public struct SGW_SHIP_INFO
{
    [Text(REF_ID_SIZE)] public string szRefId;
    [Text(TIME_SIZE)] public string szDepartureTime, szArrivalTime;
    public uint MapId, PointId, DstPoint;
    public double MoveSpeed;
}

/// <summary>Another player's battleship under way.</summary>
public struct SGW_SAILSHIP_INFO
{
    [Text(REF_ID_SIZE)] public string szRefId;
    [Text(TIME_SIZE)] public string szDepartureTime, szArrivalTime;
    public uint CurPoint, DstPoint;
    public double MoveSpeed;
    public ulong UserIdx;
}

/// <summary>A voyage on a siege-war map.</summary>
public struct SGW_SHIPMOVE_INFO
{
    [Text(TIME_SIZE)] public string szDepartureTime, szArrivalTime;
    public uint CurPoint, DstPoint;
    public double MoveSpeed;
}

/// <summary>Who holds a planet or station.</summary>
public struct SGW_PLANET_INFO
{
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public uint PointId;
    public ulong UserIdx;
}

/// <summary>The garrison of one planet; a UserIdx of 0 means that no player holds it.</summary>
public struct SGW_PLANETOCCUPY_INFO
{
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string szIcon, szShipRefId;
    public uint Lev, Win, Reward;
    // seconds held, and seconds that count toward the time reward
    public int OccupyTime, RewardTime;
    public ulong UserIdx;
}

/// <summary>One line of a siege-war ranking.</summary>
public struct SGW_RANKER_INFO
{
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string szIcon;
    public uint Rank, Score;
    public ulong UserIdx;
}

/// <summary>The player's own place in a siege-war ranking.</summary>
public struct SGW_RANK_INFO
{
    public uint Rank, Score;
    // EPOINT_RANK_TYPE
    public byte Type;
}

/// <summary>A season's reward for a place in a ranking.</summary>
public struct SGW_RANKREWARD_INFO
{
    public uint Rank, Season;
    public byte Type;
}
