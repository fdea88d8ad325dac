/*
 * Lays out the records for the black market, the store, rewarded videos and coupons. Requests
 * start with the user's index and session token, and answers end with the result code Rtn. The Num
 * fields count the entries of the lists that the answer handlers take next to the record.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_GENERALPRODUCTLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_PRODUCTLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_WATCHADLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_GENERALPRODUCTRESET
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte bCash;
}

public struct REQ_GENERALPRODUCTPURCHASE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ProductId;
}

public struct REQ_PRODUCTPURCHASE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ProductRefId;
}

public struct REQ_RECVWATCHADREWARD
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// Type is an EWATCHAD_TYPE cast to a byte, and AnsRecvWatchadReward casts the answer's Type
    /// back.
    /// </summary>
    public byte Type, bCash, bWatch;
}

public struct REQ_REGISTERCOUPONSERIAL
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(COUPON_SERIAL_SIZE)] public string szSerial;
}

public struct ANS_GENERALPRODUCTLIST
{
    public uint RefreshLeftTime, RefreshCount;
    public ushort ProductInfoNum, Rtn;
}

public struct ANS_GENERALPRODUCTRESET
{
    public uint RefreshLeftTime, RefreshCount;
    /// <summary>
    /// The two counts stand in the order of the handler's lists, points before products.
    /// </summary>
    public ushort PointInfoNum, ProductInfoNum, Rtn;
}

public struct ANS_GENERALPRODUCTPURCHASE
{
    [Text(REF_ID_SIZE)] public string ProductId;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_PRODUCTLIST
{
    public ushort ProductInfoNum, Rtn;
}

public struct ANS_PRODUCTPURCHASE
{
    [Text(REF_ID_SIZE)] public string ProductRefId;
    /// <summary>
    /// AnsProductPurchase does not always use RefreshTime: for the code SUCCESS_WITHINFO it takes
    /// PurchasedTime in its place.
    /// </summary>
    [Text(TIME_SIZE)] public string PurchasedTime, RefreshTime;
    public uint PurchasedCount;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_RECVWATCHADREWARD
{
    public byte Type;
    /// <summary>
    /// The fields from Count to Reward update the counters of one video type; the reward's entries
    /// are counted below.
    /// </summary>
    public uint Count, MaxCount, Time, RewardTime, Reward, Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_WATCHADLIST
{
    public ushort InfoNum, Rtn;
}

public struct ANS_REGISTERCOUPONSERIAL
{
    public ushort Rtn;
}
