/*
 * Defines the records for building, activating and upgrading ships and their modules. Each request
 * names the user, his token and a ship, and those for modules add a category and a slot. Answers
 * repeat the ship's id, by which the handlers find the ship again, and count the lists that follow
 * in the order in which the handlers read them.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_SHIPBUILDSTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
}

public struct REQ_SHIPBUILDEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
}

public struct REQ_SHIPACTIVE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
}

public struct REQ_SHIPUPGRADE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
}

public struct REQ_SHIPUPGRADEEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
}

public struct REQ_SHIPMODULEUPGRADE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public byte Category, Slot;
}

public struct REQ_SHIPMODULEUPGRADEEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public byte Category, Slot;
}

public struct ANS_SHIPBUILDSTART
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    /// <summary>
    /// Minutes until the ship is finished, which the handler turns into a clock time.
    /// </summary>
    public uint LifeTime;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_SHIPBUILDEND
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public ushort PointInfoNum, BattleShipInfoNum, Rtn;
}

public struct ANS_SHIPACTIVE
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public ushort Rtn;
}

public struct ANS_SHIPUPGRADE
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    /// <summary>
    /// CompletTime is in minutes. Upgrade is one below the level being built: the handler adds 1,
    /// so 3 starts the upgrade to 4.
    /// </summary>
    public uint CompletTime, Upgrade;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_SHIPUPGRADEEND
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    /// <summary>
    /// The level reached, used without adding 1, unlike the field of the same name in
    /// ANS_SHIPUPGRADE.
    /// </summary>
    public uint Upgrade;
    public ushort PointInfoNum, Rtn;
}

public struct ANS_SHIPMODULEUPGRADE
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    /// <summary>
    /// Both are minutes, but only CompletTime becomes a clock time; LifeTime is passed on as a
    /// number.
    /// </summary>
    public uint CompletTime, LifeTime;
    public byte Category, Slot;
    public ushort PointInfoNum, UseItemInfoNum, Rtn;
}

public struct ANS_SHIPMODULEUPGRADEEND
{
    [Text(REF_ID_SIZE)] public string ShipRefID;
    public byte Category, Slot;
    public ushort PointInfoNum, Rtn;
}
