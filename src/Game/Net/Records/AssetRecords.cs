using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>One currency: the new balance, never a change.</summary>
public struct POINT_INFO
{
    // EPOINT_TYPE
    public uint Type, Value;
}

/// <summary>One ticket that refills by itself up to MaxPoint.</summary>
public struct TICKET_INFO
{
    // ETICKET_TYPE
    public uint Type, Point, MaxPoint, Added;
    // seconds for one more
    public uint FillingRate;
    // the moment at which Point was true
    [Text(TIME_SIZE)] public string UpdateTime;
}

/// <summary>One owned item in its new state; an Amount of 0 means that it is gone.</summary>
public struct ITEM_INFO
{
    [Text(ID_SIZE)] public string Idx;
    [Text(REF_ID_SIZE)] public string ItemRefId;
    public uint Amount, BaseStatKey, Upgrade;
    [Text(REF_ID_SIZE)] public string UpgradeRefId;
}

/// <summary>In requests the pieces to spend, in answers the pieces left.</summary>
public struct USEITEM_INFO
{
    [Text(ID_SIZE)] public string Idx;
    [Text(REF_ID_SIZE)] public string ItemRefId;
    public uint Amount;
}

/// <summary>One decal of the collection.</summary>
public struct DECAL_INFO
{
    [Text(REF_ID_SIZE)] public string RefId;
}
