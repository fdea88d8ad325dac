using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>A player's standing in the realm war and the move under way.</summary>
public struct REALM_INFO
{
    [Text(TIME_SIZE)] public string DepartureTime, ArrivalTime;
    // EREALM_TYPE
    public byte Type;
    public uint Rank, Tier, Exp;
    public double MoveSpeed;
    public uint CurPoint, DstPoint;
}

/// <summary>A move on the realm-war map.</summary>
public struct RVR_MOVE_INFO
{
    [Text(TIME_SIZE)] public string DepartureTime, TimeOfArrival;
    public uint CurPoint, DstPoint;
    public double MoveSpeed;
}

/// <summary>Both realms' points and supplies at one battle point.</summary>
public struct RVR_BATTLEPOINT_INFO
{
    [Text(ID_SIZE)] public string Id;
    public uint MaxPoints, PointId, RedPoints, RedSupSlot1, RedSupSlot2, RedSupSlot3, BluePoints;
    public uint BlueSupSlot1, BlueSupSlot2, BlueSupSlot3;
    [Text(ID_SIZE)] public string SpotEvent;
}

/// <summary>A technology of a whole realm.</summary>
public struct RVR_TECHNOLOGY_INFO
{
    [Text(ID_SIZE)] public string RefId;
    public uint Exp, Level;
}

/// <summary>A player stationed at a battle point.</summary>
public struct RVR_CONSOCIATE_INFO
{
    [Text(REF_ID_SIZE)] public string Icon;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public ulong UserIdx;
}
