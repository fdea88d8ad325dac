using OVMod.Network;

namespace HttpRecvData;

public struct SAssetRecv : IRecv
{
    public SAsset? DataAsset;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SAssetRecv Create(ushort Rtn, SAsset? DataAsset) =>
        new() { DataAsset = DataAsset, DataRtn = Rtn };
}

public struct SContactRecv : IRecv
{
    public uint PlayTime;
    public SAsset? DataAsset;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SContactRecv Create(ushort Rtn, uint PlayTime, SAsset? DataAsset) =>
        new() { PlayTime = PlayTime, DataAsset = DataAsset, DataRtn = Rtn };
}

/// <summary>The new unit's instance id.</summary>
public struct SUnitCombinRecv : IRecv
{
    public string Idx;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SUnitCombinRecv Create(ushort Rtn, string Idx) =>
        new() { Idx = Idx, DataRtn = Rtn };
}

public struct STeamInfoRecv : IRecv
{
    public uint TeamId;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static STeamInfoRecv Create(ushort Rtn, uint TeamId) =>
        new() { TeamId = TeamId, DataRtn = Rtn };
}

public struct SMailInfoRecv : IRecv
{
    public List<MAIL_INFO>? MailInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SMailInfoRecv Create(ushort Rtn, List<MAIL_INFO>? MailInfo) =>
        new() { MailInfo = MailInfo, DataRtn = Rtn };
}

public struct SMailIdInfoRecv : IRecv
{
    public SAsset DataAsset;
    public List<MAILID_INFO>? MailInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SMailIdInfoRecv Create(ushort Rtn, List<MAILID_INFO>? MailInfo, SAsset DataAsset) =>
        new() { MailInfo = MailInfo, DataAsset = DataAsset, DataRtn = Rtn };
}

public struct SResearchStartRecv : IRecv
{
    public string ResearchRefId;
    public uint TargetLevel, TimeRequired;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SResearchStartRecv Create(ushort Rtn, string ResearchRefId, uint TargetLevel, uint TimeRequired) =>
        new() { ResearchRefId = ResearchRefId, TargetLevel = TargetLevel, TimeRequired = TimeRequired, DataRtn = Rtn };
}

public struct SResearchEndRecv : IRecv
{
    public string ResearchRefId;
    public uint Level;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SResearchEndRecv Create(ushort Rtn, string ResearchRefId, uint Level) =>
        new() { ResearchRefId = ResearchRefId, Level = Level, DataRtn = Rtn };
}

public struct SModeEndRecv : IRecv
{
    public SAsset DataAsset;
    public byte Result;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SModeEndRecv Create(ushort Rtn, SAsset DataAsset, byte Result) =>
        new() { DataAsset = DataAsset, Result = Result, DataRtn = Rtn };
}

/// <summary>Has no Create method: its decoder fills the fields.</summary>
public struct SPveEndRecv : IRecv
{
    public bool DoubleExp, DoubleGamePoint, DoubleItem;
    public uint Grade;
    public ERESULT_TYPE Result;
    public SAsset Reward;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;
}

public struct SPvpInfoRecv : IRecv
{
    public byte Rewarded;
    public CPvPInfo? PvpInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SPvpInfoRecv Create(ushort Rtn, CPvPInfo? PvpInfo, byte Rewarded) =>
        new() { PvpInfo = PvpInfo, Rewarded = Rewarded, DataRtn = Rtn };
}

public struct SRankRecv : IRecv
{
    public List<CRanker>? RankerList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRankRecv Create(ushort Rtn, List<CRanker>? RankerList) =>
        new() { RankerList = RankerList, DataRtn = Rtn };
}

public struct SPvPEndRecv : IRecv
{
    public ERESULT_TYPE Result;
    public SAsset Reward;
    public CPvPInfo? PvpInfo, BefPvpInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SPvPEndRecv Create(ushort Rtn, ERESULT_TYPE Result, CPvPInfo? BefPvpInfo, CPvPInfo? PvpInfo, SAsset Reward) =>
        new() { Result = Result, BefPvpInfo = BefPvpInfo, PvpInfo = PvpInfo, Reward = Reward, DataRtn = Rtn };
}

public struct SViewPlayerRecv : IRecv
{
    public SPlayerInfo PlayerInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SViewPlayerRecv Create(ushort Rtn, SPlayerInfo PlayerInfo) =>
        new() { PlayerInfo = PlayerInfo, DataRtn = Rtn };
}

public struct SGeneralProductPurchaseRecv : IRecv
{
    public string ProductId;
    public SAsset DataAsset;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SGeneralProductPurchaseRecv Create(ushort Rtn, string ProductId, SAsset DataAsset) =>
        new() { ProductId = ProductId, DataAsset = DataAsset, DataRtn = Rtn };
}

public struct SProductListRecv : IRecv
{
    public List<PRODUCT_INFO>? Info;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SProductListRecv Create(ushort Rtn, List<PRODUCT_INFO>? Info) =>
        new() { Info = Info, DataRtn = Rtn };
}

public struct SProductPurchaseRecv : IRecv
{
    public string ProductRefId, PurchasedTime, RefreshTime;
    public uint PurchasedCount;
    public SAsset DataAsset;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SProductPurchaseRecv Create(
        ushort Rtn, string ProductRefId, uint PurchasedCount, string PurchasedTime, string RefreshTime, SAsset DataAsset) =>
        new() { ProductRefId = ProductRefId, PurchasedCount = PurchasedCount, PurchasedTime = PurchasedTime, RefreshTime = RefreshTime, DataAsset = DataAsset, DataRtn = Rtn };
}
