/*
 * Holds the records for the item and point commands: a REQ struct is filled by a request method,
 * and the ANS struct of the same name is what its handler receives. Strings carry a Text attribute
 * with a size constant from the static import. Fields that end in InfoNum are counts for lists
 * that travel beside the record, such as the used items or points that the handlers take as
 * further parameters.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

/// <summary>
/// Serves equipping and unequipping alike; for the latter, Slot is the one the item sits in at that
/// moment.
/// </summary>
public struct REQ_UPDATEEQUIP
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// One attribute on a declaration with two names applies to both fields.
    /// </summary>
    [Text(ID_SIZE)] public string UnitIdx, ItemIdx;
    [Text(REF_ID_SIZE)] public string Slot;
}

public struct ANS_UPDATEEQUIP
{
    [Text(ID_SIZE)] public string UnitIdx, ItemIdx;
    [Text(REF_ID_SIZE)] public string Slot;
    public ushort Rtn;
}

public struct REQ_ITEMUPGRADE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string ItemId;
    public uint Upgrade;
}

/// <summary>
/// Upgrade is the level the item has now, not the gain; it is set together with UpgradeRef.
/// </summary>
public struct ANS_ITEMUPGRADE
{
    [Text(ID_SIZE)] public string ItemId;
    [Text(REF_ID_SIZE)] public string UpgradeRef;
    public uint Upgrade;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct REQ_ITEMPROMOTE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string ItemId;
}

/// <summary>
/// ItemId finds the item that is held, and ItemRefId is the reference it is promoted to.
/// </summary>
public struct ANS_ITEMPROMOTE
{
    [Text(ID_SIZE)] public string ItemId;
    [Text(REF_ID_SIZE)] public string ItemRefId;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct REQ_ITEMDISASSEMBLE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ushort UseItemInfoNum;
}

public struct ANS_ITEMDISASSEMBLE
{
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct REQ_ITEMSELL
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ushort UseItemInfoNum;
}

public struct ANS_ITEMSELL
{
    public ushort PointInfoNum, ItemInfoNum, Rtn;
}

public struct REQ_ITEMPACKAGE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string ItemId;
    [Text(REF_ID_SIZE)] public string SelectRefId;
}

public struct ANS_ITEMPACKAGE
{
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct REQ_ITEMUSEEXP
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    public ushort UseItemInfoNum;
}

/// <summary>
/// Level and Exp are set on the unit as they stand, not added. UnitIdx here and UnitId in the
/// request both name the unit by its id.
/// </summary>
public struct ANS_ITEMUSEEXP
{
    [Text(ID_SIZE)] public string UnitIdx;
    public uint Level, Exp;
    public ushort UseItemInfoNum, Rtn;
}

public struct REQ_ITEMUSEREPAIR
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    public ushort UseItemInfoNum;
}

/// <summary>
/// DurValue belongs to the moment in DurUpdatedTime, so both are handed to SetDurability together.
/// </summary>
public struct ANS_ITEMUSEREPAIR
{
    [Text(ID_SIZE)] public string UnitIdx;
    [Text(TIME_SIZE)] public string DurUpdatedTime;
    public uint DurValue;
    public ushort UseItemInfoNum, Rtn;
}

public struct REQ_ITEMUSE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ushort UseItemInfoNum;
}

public struct ANS_ITEMUSE
{
    public ushort UseItemInfoNum, Rtn;
}

/// <summary>
/// The point kind travels as text: ReqPointUse fills szPointId with the name of the EPOINT_TYPE
/// member, so renaming a member changes what is sent.
/// </summary>
public struct REQ_POINTUSE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string szPointId;
    public uint Value;
}

public struct ANS_POINTUSE
{
    public ushort PointInfoNum, Rtn;
}
