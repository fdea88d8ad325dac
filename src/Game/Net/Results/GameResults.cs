/*
 * Carries the outcome of server calls as typed results, one record for each shape of answer. Each
 * derives from Recv and keeps the result code in DataRtn, next to the data of that answer. The
 * static Create methods only copy their arguments into the fields; they check nothing and pass
 * lists on by reference. The fields stay writable afterwards. Record equality compares lists by
 * reference, so two results with equal entries in separate lists are not equal.
 */
namespace HttpRecvData;

public sealed record SAssetRecv : Recv
{
    /// <summary>
    /// May be null, so test it before use; several other results here hold an SAsset that is not
    /// nullable.
    /// </summary>
    public SAsset? DataAsset;

    public static SAssetRecv Create(ushort Rtn, SAsset? DataAsset) =>
        new() { DataRtn = Rtn, DataAsset = DataAsset };
}

public sealed record SContactRecv : Recv
{
    public uint PlayTime;
    public SAsset? DataAsset;

    public static SContactRecv Create(ushort Rtn, uint PlayTime, SAsset? DataAsset) =>
        new() { DataRtn = Rtn, PlayTime = PlayTime, DataAsset = DataAsset };
}

/// <summary>The new unit's instance id.</summary>
public sealed record SUnitCombinRecv : Recv
{
    public string Idx = "";

    public static SUnitCombinRecv Create(ushort Rtn, string Idx) =>
        new() { DataRtn = Rtn, Idx = Idx };
}

public sealed record STeamInfoRecv : Recv
{
    public uint TeamId;

    public static STeamInfoRecv Create(ushort Rtn, uint TeamId) =>
        new() { DataRtn = Rtn, TeamId = TeamId };
}

public sealed record SMailInfoRecv : Recv
{
    /// <summary>
    /// Null and an empty list are different values here, so check for null before enumerating.
    /// </summary>
    public List<MAIL_INFO>? MailInfo;

    public static SMailInfoRecv Create(ushort Rtn, List<MAIL_INFO>? MailInfo) =>
        new() { DataRtn = Rtn, MailInfo = MailInfo };
}

public sealed record SMailIdInfoRecv : Recv
{
    public SAsset DataAsset;
    public List<MAILID_INFO>? MailInfo;

    /// <summary>
    /// Takes the list before the asset, the reverse of the field order; the named initialisers put
    /// each in its place.
    /// </summary>
    public static SMailIdInfoRecv Create(ushort Rtn, List<MAILID_INFO>? MailInfo, SAsset DataAsset) =>
        new() { DataRtn = Rtn, MailInfo = MailInfo, DataAsset = DataAsset };
}

public sealed record SResearchStartRecv : Recv
{
    public string ResearchRefId = "";
    public uint TargetLevel, TimeRequired;

    /// <summary>
    /// The last two arguments are both uint, so swapping them still compiles. Create(rtn, id, 3,
    /// 600) means level 3 and a required time of 600.
    /// </summary>
    public static SResearchStartRecv Create(ushort Rtn, string ResearchRefId, uint TargetLevel, uint TimeRequired) =>
        new() { DataRtn = Rtn, ResearchRefId = ResearchRefId, TargetLevel = TargetLevel, TimeRequired = TimeRequired };
}

public sealed record SResearchEndRecv : Recv
{
    public string ResearchRefId = "";
    public uint Level;

    public static SResearchEndRecv Create(ushort Rtn, string ResearchRefId, uint Level) =>
        new() { DataRtn = Rtn, ResearchRefId = ResearchRefId, Level = Level };
}

public sealed record SModeEndRecv : Recv
{
    public SAsset DataAsset;
    /// <summary>
    /// A plain byte, whereas the PvE and PvP results use ERESULT_TYPE, so comparing them needs a
    /// cast.
    /// </summary>
    public byte Result;

    public static SModeEndRecv Create(ushort Rtn, SAsset DataAsset, byte Result) =>
        new() { DataRtn = Rtn, DataAsset = DataAsset, Result = Result };
}

/// <summary>Has no Create method: its decoder fills the fields.</summary>
public sealed record SPveEndRecv : Recv
{
    /// <summary>
    /// These stay false until the decoder sets them. With no Create to copy the result code, the
    /// decoder has to set DataRtn as well.
    /// </summary>
    public bool DoubleExp, DoubleGamePoint, DoubleItem;
    public uint Grade;
    public ERESULT_TYPE Result;
    public SAsset Reward;
}

public sealed record SPvpInfoRecv : Recv
{
    public byte Rewarded;
    public CPvPInfo? PvpInfo;

    public static SPvpInfoRecv Create(ushort Rtn, CPvPInfo? PvpInfo, byte Rewarded) =>
        new() { DataRtn = Rtn, PvpInfo = PvpInfo, Rewarded = Rewarded };
}

public sealed record SRankRecv : Recv
{
    public List<CRanker>? RankerList;

    public static SRankRecv Create(ushort Rtn, List<CRanker>? RankerList) =>
        new() { DataRtn = Rtn, RankerList = RankerList };
}

public sealed record SPvPEndRecv : Recv
{
    public ERESULT_TYPE Result;
    public SAsset Reward;
    public CPvPInfo? PvpInfo, BefPvpInfo;

    /// <summary>
    /// BefPvpInfo comes before PvpInfo here, although the fields are declared the other way round.
    /// Both have the same type, so a swapped call compiles and puts each in the other's field.
    /// </summary>
    public static SPvPEndRecv Create(ushort Rtn, ERESULT_TYPE Result, CPvPInfo? BefPvpInfo, CPvPInfo? PvpInfo, SAsset Reward) =>
        new() { DataRtn = Rtn, Result = Result, BefPvpInfo = BefPvpInfo, PvpInfo = PvpInfo, Reward = Reward };
}

public sealed record SViewPlayerRecv : Recv
{
    /// <summary>
    /// Not nullable, so a null test cannot show that the player is missing.
    /// </summary>
    public SPlayerInfo PlayerInfo;

    public static SViewPlayerRecv Create(ushort Rtn, SPlayerInfo PlayerInfo) =>
        new() { DataRtn = Rtn, PlayerInfo = PlayerInfo };
}

public sealed record SGeneralProductPurchaseRecv : Recv
{
    public string ProductId = "";
    public SAsset DataAsset;

    public static SGeneralProductPurchaseRecv Create(ushort Rtn, string ProductId, SAsset DataAsset) =>
        new() { DataRtn = Rtn, ProductId = ProductId, DataAsset = DataAsset };
}

public sealed record SProductListRecv : Recv
{
    public List<PRODUCT_INFO>? Info;

    public static SProductListRecv Create(ushort Rtn, List<PRODUCT_INFO>? Info) =>
        new() { DataRtn = Rtn, Info = Info };
}

public sealed record SProductPurchaseRecv : Recv
{
    public string ProductRefId = "", PurchasedTime = "", RefreshTime = "";
    /// <summary>
    /// This count, the two times and ProductRefId have the names and types of fields in
    /// PRODUCT_INFO, so they can be copied into a listed product without conversion.
    /// </summary>
    public uint PurchasedCount;
    public SAsset DataAsset;

    /// <summary>
    /// PurchasedTime and RefreshTime are neighbouring strings, so the compiler does not notice if a
    /// caller swaps them.
    /// </summary>
    public static SProductPurchaseRecv Create(
        ushort Rtn, string ProductRefId, uint PurchasedCount, string PurchasedTime, string RefreshTime, SAsset DataAsset) =>
        new() { DataRtn = Rtn, ProductRefId = ProductRefId, PurchasedCount = PurchasedCount, PurchasedTime = PurchasedTime, RefreshTime = RefreshTime, DataAsset = DataAsset };
}
