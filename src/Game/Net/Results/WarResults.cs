/*
 * Carries the answers to war requests, each as a record around the result code it inherits from
 * Recv. Create only stores its arguments: a null list or object stays null, unlike in
 * SRvRPointListRecv, which puts an empty list in its place. Callers therefore need to read
 * isSuccess first and still check the nullable fields before use. The lists are held by reference,
 * so a change made through a result reaches everyone who shares the list.
 */
namespace HttpRecvData;

public sealed record SRvRBattlePointRecv : Recv
{
    public CRvRBattlePoint? Point;

    public static SRvRBattlePointRecv Create(ushort Rtn, CRvRBattlePoint? Point) =>
        new() { DataRtn = Rtn, Point = Point };
}

public sealed record SRvRMoveRecv : Recv
{
    /// <summary>
    /// Not nullable, so it cannot show that a move is missing; only the code tells whether the
    /// request succeeded.
    /// </summary>
    public RVR_MOVE_INFO Info;

    public static SRvRMoveRecv Create(ushort Rtn, RVR_MOVE_INFO Info) =>
        new() { DataRtn = Rtn, Info = Info };
}

public sealed record SRvRTeleportRecv : Recv
{
    public uint PointId;

    /// <summary>
    /// The id is stored whatever the code is: Rtn 2 with PointId 7 keeps the 7, yet isSuccess is
    /// false.
    /// </summary>
    public static SRvRTeleportRecv Create(ushort Rtn, uint PointId) =>
        new() { DataRtn = Rtn, PointId = PointId };
}

public sealed record SRvRReportRecv : Recv
{
    public string EventId = "";
    /// <summary>
    /// Nothing ties this to the code, so check for null even after a success.
    /// </summary>
    public SAsset? Reward;

    public static SRvRReportRecv Create(ushort Rtn, string EventId, SAsset? Reward) =>
        new() { DataRtn = Rtn, EventId = EventId, Reward = Reward };
}

/// <summary>PlayerInfo is the opponent.</summary>
public sealed record SRvRStartRecv : Recv
{
    public uint PointId;
    public SPlayerInfo? PlayerInfo;

    public static SRvRStartRecv Create(ushort Rtn, uint PointId, SPlayerInfo? PlayerInfo) =>
        new() { DataRtn = Rtn, PointId = PointId, PlayerInfo = PlayerInfo };
}

public sealed record SRvREndRecv : Recv
{
    public SAsset? Reward;
    /// <summary>
    /// Separate from the result code: with Rtn 0 isSuccess is true whatever is stored here.
    /// </summary>
    public ERESULT_TYPE Result;
    public CRvRBattlePoint? Point;

    public static SRvREndRecv Create(ushort Rtn, ERESULT_TYPE Result, CRvRBattlePoint? Point, SAsset? Reward) =>
        new() { DataRtn = Rtn, Result = Result, Point = Point, Reward = Reward };
}

public sealed record SRvRTechListRecv : Recv
{
    /// <summary>
    /// Null is kept here, so check it before looping over the list.
    /// </summary>
    public List<CRvRTechnology>? TechList;

    public static SRvRTechListRecv Create(ushort Rtn, List<CRvRTechnology>? TechList) =>
        new() { DataRtn = Rtn, TechList = TechList };
}

public sealed record SRvRRankListRecv : Recv
{
    /// <summary>
    /// Each side can be null on its own, so a check of one does not cover the other.
    /// </summary>
    public List<CRanker>? RedRankerList, BlueRankerList;

    public static SRvRRankListRecv Create(ushort Rtn, List<CRanker>? RedRankerList, List<CRanker>? BlueRankerList) =>
        new() { DataRtn = Rtn, RedRankerList = RedRankerList, BlueRankerList = BlueRankerList };
}

public sealed record SRvRStationedListRecv : Recv
{
    public List<CConsociate>? RedList, BlueList;

    /// <summary>
    /// Both lists have the same type, so the compiler does not catch red and blue passed in the
    /// wrong order.
    /// </summary>
    public static SRvRStationedListRecv Create(ushort Rtn, List<CConsociate>? RedList, List<CConsociate>? BlueList) =>
        new() { DataRtn = Rtn, RedList = RedList, BlueList = BlueList };
}

public sealed record SSiegeWarMoveRecv : Recv
{
    /// <summary>
    /// Nullable, unlike the Info of SRvRMoveRecv, so code that handles both kinds of move needs a
    /// null check only here.
    /// </summary>
    public SGW_SHIPMOVE_INFO? Info;

    public static SSiegeWarMoveRecv Create(ushort Rtn, SGW_SHIPMOVE_INFO? Info) =>
        new() { DataRtn = Rtn, Info = Info };
}

public sealed record SSiegeWarArriveRecv : Recv
{
    public uint PointId;

    public static SSiegeWarArriveRecv Create(ushort Rtn, uint PointId) =>
        new() { DataRtn = Rtn, PointId = PointId };
}

public sealed record SSiegeWarSailShipListRecv : Recv
{
    public List<SGW_SAILSHIP_INFO>? ShipInfo;

    public static SSiegeWarSailShipListRecv Create(ushort Rtn, List<SGW_SAILSHIP_INFO>? ShipInfo) =>
        new() { DataRtn = Rtn, ShipInfo = ShipInfo };
}

public sealed record SSiegeWarPlanetListRecv : Recv
{
    public List<SGW_PLANET_INFO>? PlanetInfo;
    public List<SGW_SAILSHIP_INFO>? ShipInfo;

    /// <summary>
    /// The two lists are stored independently; planets may come without ships, and neither list is
    /// matched against the other.
    /// </summary>
    public static SSiegeWarPlanetListRecv Create(
        ushort Rtn, List<SGW_PLANET_INFO>? PlanetInfo, List<SGW_SAILSHIP_INFO>? ShipInfo) =>
        new() { DataRtn = Rtn, PlanetInfo = PlanetInfo, ShipInfo = ShipInfo };
}

public sealed record SSiegeWarPlanetInfoRecv : Recv
{
    public List<SUnitInfo>? UnitInfo;
    public SGW_PLANETOCCUPY_INFO? Info;

    /// <summary>
    /// Units and Info are not checked against each other, so one may be null while the other is
    /// set.
    /// </summary>
    public static SSiegeWarPlanetInfoRecv Create(ushort Rtn, List<SUnitInfo>? UnitInfo, SGW_PLANETOCCUPY_INFO? Info) =>
        new() { DataRtn = Rtn, UnitInfo = UnitInfo, Info = Info };
}

public sealed record SSiegeWarPlanetRewardRecv : Recv
{
    public SGW_PLANETOCCUPY_INFO? Info;
    public SAsset? DataAsset;

    public static SSiegeWarPlanetRewardRecv Create(ushort Rtn, SGW_PLANETOCCUPY_INFO? Info, SAsset? DataAsset) =>
        new() { DataRtn = Rtn, Info = Info, DataAsset = DataAsset };
}

public sealed record SSiegeWarRankListRecv : Recv
{
    public List<SGW_RANKER_INFO>? RankList;

    public static SSiegeWarRankListRecv Create(ushort Rtn, List<SGW_RANKER_INFO>? RankList) =>
        new() { DataRtn = Rtn, RankList = RankList };
}

public sealed record SSiegeWarRankRewardRecv : Recv
{
    public List<SGW_RANK_INFO>? RankList;

    /// <summary>
    /// Takes a list of SGW_RANK_INFO, whereas SSiegeWarRankListRecv holds SGW_RANKER_INFO; the two
    /// lists are not interchangeable.
    /// </summary>
    public static SSiegeWarRankRewardRecv Create(ushort Rtn, List<SGW_RANK_INFO>? RankList) =>
        new() { DataRtn = Rtn, RankList = RankList };
}

/// <summary>PlayerInfo is the defender.</summary>
public sealed record SSiegeWarBattelStartRecv : Recv
{
    public SPlayerInfo? PlayerInfo;
    public uint PointId;

    /// <summary>
    /// PlayerInfo comes before PointId here, the reverse of SRvRStartRecv.Create.
    /// </summary>
    public static SSiegeWarBattelStartRecv Create(ushort Rtn, SPlayerInfo? PlayerInfo, uint PointId) =>
        new() { DataRtn = Rtn, PlayerInfo = PlayerInfo, PointId = PointId };
}

public sealed record SSiegeWarBattelEndRecv : Recv
{
    public ERESULT_TYPE Result;
    public SAsset? Reward;

    /// <summary>
    /// Reward comes before Result, the reverse of SRvREndRecv.Create, and there is no point to
    /// pass.
    /// </summary>
    public static SSiegeWarBattelEndRecv Create(ushort Rtn, SAsset? Reward, ERESULT_TYPE Result) =>
        new() { DataRtn = Rtn, Reward = Reward, Result = Result };
}
