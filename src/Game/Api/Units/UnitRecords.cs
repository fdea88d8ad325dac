/*
 * Lays out the records for building, upgrading, promoting, selling and dressing units. Requests
 * start with the user's index and session token, and answers end with the result code Rtn. Two
 * kinds of id occur: a Text of ID_SIZE names one owned unit, while REF_ID_SIZE is used for entries
 * of the game data, such as a skin or a decal.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_UNITCOMBINE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string CombinRefId;
}

public struct REQ_UNITUPGRADE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    public uint Upgrade;
}

public struct REQ_UNITPROMOTE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
}

public struct REQ_UNITDISASSEMBLE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// The number of USEUNIT_INFO entries, which AskFor hands to the record builder.
    /// </summary>
    public ushort UseUnitInfoNum;
}

public struct REQ_UNITSELL
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ushort UseUnitInfoNum;
}

public struct REQ_DECALATTACH
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    [Text(REF_ID_SIZE)] public string DecalRefId;
}

public struct REQ_SKINCHANGE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    [Text(REF_ID_SIZE)] public string SkinRefId;
}

public struct REQ_GEARSLOTCHANGE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(ID_SIZE)] public string UnitId;
    /// <summary>
    /// Each is 1 for a locked part and 0 otherwise. The order here is arms, body, legs, while
    /// ReqGearSlotChange takes body, arms, legs, so fill these by name.
    /// </summary>
    public byte LockArms, LockBody, LockLegs;
}

public struct ANS_UNITCOMBINE
{
    public ushort PointInfoNum, UseItemInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_UNITUPGRADE
{
    [Text(ID_SIZE)] public string UnitId;
    [Text(REF_ID_SIZE)] public string UpgradeRef;
    /// <summary>
    /// The level reached, not the number of steps: AnsUnitUpgrade subtracts the old level to get
    /// the steps.
    /// </summary>
    public uint Upgrade;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_UNITPROMOTE
{
    [Text(ID_SIZE)] public string UnitId;
    /// <summary>
    /// The data id that the unit has from now on; AnsUnitPromote passes it to Promote.
    /// </summary>
    [Text(REF_ID_SIZE)] public string UnitRefId;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_UNITDISASSEMBLE
{
    public uint Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_UNITSELL
{
    public ushort PointInfoNum, UnitInfoNum, Rtn;
}

public struct ANS_DECALATTACH
{
    [Text(ID_SIZE)] public string UnitId;
    [Text(REF_ID_SIZE)] public string DecalRefId;
    public ushort PointInfoNum, Rtn;
}

public struct ANS_SKINCHANGE
{
    [Text(ID_SIZE)] public string UnitId;
    [Text(REF_ID_SIZE)] public string SkinRefId;
    public ushort PointInfoNum, Rtn;
}

public struct ANS_GEARSLOTCHANGE
{
    [Text(ID_SIZE)] public string UnitId;
    /// <summary>
    /// AnsGearSlotChange casts these numbers to GearType.
    /// </summary>
    public uint GearArms, GearBody, GearLegs;
    public ushort PointInfoNum, EquipInfoNum, Rtn;
}
