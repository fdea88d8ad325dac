using OVMod.Network;

namespace HttpRecvData;

public struct SRvRBattlePointRecv : IRecv
{
    public CRvRBattlePoint? Point;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRBattlePointRecv Create(ushort Rtn, CRvRBattlePoint? Point) =>
        new() { Point = Point, DataRtn = Rtn };
}

public struct SRvRMoveRecv : IRecv
{
    public RVR_MOVE_INFO Info;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRMoveRecv Create(ushort Rtn, RVR_MOVE_INFO Info) =>
        new() { Info = Info, DataRtn = Rtn };
}

public struct SRvRTeleportRecv : IRecv
{
    public uint PointId;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRTeleportRecv Create(ushort Rtn, uint PointId) =>
        new() { PointId = PointId, DataRtn = Rtn };
}

public struct SRvRReportRecv : IRecv
{
    public string EventId;
    public SAsset? Reward;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRReportRecv Create(ushort Rtn, string EventId, SAsset? Reward) =>
        new() { EventId = EventId, Reward = Reward, DataRtn = Rtn };
}

/// <summary>PlayerInfo is the opponent.</summary>
public struct SRvRStartRecv : IRecv
{
    public uint PointId;
    public SPlayerInfo? PlayerInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRStartRecv Create(ushort Rtn, uint PointId, SPlayerInfo? PlayerInfo) =>
        new() { PointId = PointId, PlayerInfo = PlayerInfo, DataRtn = Rtn };
}

public struct SRvREndRecv : IRecv
{
    public SAsset? Reward;
    public ERESULT_TYPE Result;
    public CRvRBattlePoint? Point;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvREndRecv Create(ushort Rtn, ERESULT_TYPE Result, CRvRBattlePoint? Point, SAsset? Reward) =>
        new() { Result = Result, Point = Point, Reward = Reward, DataRtn = Rtn };
}

public struct SRvRTechListRecv : IRecv
{
    public List<CRvRTechnology>? TechList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRTechListRecv Create(ushort Rtn, List<CRvRTechnology>? TechList) =>
        new() { TechList = TechList, DataRtn = Rtn };
}

public struct SRvRRankListRecv : IRecv
{
    public List<CRanker>? RedRankerList, BlueRankerList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRRankListRecv Create(ushort Rtn, List<CRanker>? RedRankerList, List<CRanker>? BlueRankerList) =>
        new() { RedRankerList = RedRankerList, BlueRankerList = BlueRankerList, DataRtn = Rtn };
}

public struct SRvRStationedListRecv : IRecv
{
    public List<CConsociate>? RedList, BlueList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRStationedListRecv Create(ushort Rtn, List<CConsociate>? RedList, List<CConsociate>? BlueList) =>
        new() { RedList = RedList, BlueList = BlueList, DataRtn = Rtn };
}

public struct SSiegeWarMoveRecv : IRecv
{
    public SGW_SHIPMOVE_INFO? Info;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarMoveRecv Create(ushort Rtn, SGW_SHIPMOVE_INFO? Info) =>
        new() { Info = Info, DataRtn = Rtn };
}

public struct SSiegeWarArriveRecv : IRecv
{
    public uint PointId;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarArriveRecv Create(ushort Rtn, uint PointId) =>
        new() { PointId = PointId, DataRtn = Rtn };
}

public struct SSiegeWarSailShipListRecv : IRecv
{
    public List<SGW_SAILSHIP_INFO>? ShipInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarSailShipListRecv Create(ushort Rtn, List<SGW_SAILSHIP_INFO>? ShipInfo) =>
        new() { ShipInfo = ShipInfo, DataRtn = Rtn };
}

public struct SSiegeWarPlanetListRecv : IRecv
{
    public List<SGW_PLANET_INFO>? PlanetInfo;
    public List<SGW_SAILSHIP_INFO>? ShipInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarPlanetListRecv Create(
        ushort Rtn, List<SGW_PLANET_INFO>? PlanetInfo, List<SGW_SAILSHIP_INFO>? ShipInfo) =>
        new() { PlanetInfo = PlanetInfo, ShipInfo = ShipInfo, DataRtn = Rtn };
}

public struct SSiegeWarPlanetInfoRecv : IRecv
{
    public List<SUnitInfo>? UnitInfo;
    public SGW_PLANETOCCUPY_INFO? Info;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarPlanetInfoRecv Create(ushort Rtn, List<SUnitInfo>? UnitInfo, SGW_PLANETOCCUPY_INFO? Info) =>
        new() { UnitInfo = UnitInfo, Info = Info, DataRtn = Rtn };
}

public struct SSiegeWarPlanetRewardRecv : IRecv
{
    public SGW_PLANETOCCUPY_INFO? Info;
    public SAsset? DataAsset;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarPlanetRewardRecv Create(ushort Rtn, SGW_PLANETOCCUPY_INFO? Info, SAsset? DataAsset) =>
        new() { Info = Info, DataAsset = DataAsset, DataRtn = Rtn };
}

public struct SSiegeWarRankListRecv : IRecv
{
    public List<SGW_RANKER_INFO>? RankList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarRankListRecv Create(ushort Rtn, List<SGW_RANKER_INFO>? RankList) =>
        new() { RankList = RankList, DataRtn = Rtn };
}

public struct SSiegeWarRankRewardRecv : IRecv
{
    public List<SGW_RANK_INFO>? RankList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarRankRewardRecv Create(ushort Rtn, List<SGW_RANK_INFO>? RankList) =>
        new() { RankList = RankList, DataRtn = Rtn };
}

/// <summary>PlayerInfo is the defender.</summary>
public struct SSiegeWarBattelStartRecv : IRecv
{
    public SPlayerInfo? PlayerInfo;
    public uint PointId;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarBattelStartRecv Create(ushort Rtn, SPlayerInfo? PlayerInfo, uint PointId) =>
        new() { PlayerInfo = PlayerInfo, PointId = PointId, DataRtn = Rtn };
}

public struct SSiegeWarBattelEndRecv : IRecv
{
    public ERESULT_TYPE Result;
    public SAsset? Reward;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SSiegeWarBattelEndRecv Create(ushort Rtn, SAsset? Reward, ERESULT_TYPE Result) =>
        new() { Reward = Reward, Result = Result, DataRtn = Rtn };
}
