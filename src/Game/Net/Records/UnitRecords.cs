using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>One owned unit. Its EquipInfoNum <see cref="EQUIP_INFO"/> records always follow at once.</summary>
public struct UNIT_INFO
{
    [Text(ID_SIZE)] public string Idx;
    [Text(REF_ID_SIZE)] public string UnitRefId;
    public uint Lev, Exp, BaseStatKey, Upgrade;
    [Text(REF_ID_SIZE)] public string UpgradeRefId, DecalRefId, SkinRef, ShipRef;
    [Text(TIME_SIZE)] public string DurUpdatedTime, ExploreCompletionTime;
    public uint ShipPos, DurValue;
    // realm-war exploration
    public uint ExploreDestination;
    // gear types of the three parts
    public uint GearArms, GearBody, GearLegs;
    public ushort EquipInfoNum;
}

/// <summary>One filled slot of a unit.</summary>
public struct EQUIP_INFO
{
    [Text(REF_ID_SIZE)] public string Slot;
    [Text(ID_SIZE)] public string EquipId;
}

/// <summary>A unit's durability, and the moment at which it was true; requests leave the time empty.</summary>
public struct DURABILITY_INFO
{
    [Text(ID_SIZE)] public string UnitIdx;
    [Text(TIME_SIZE)] public string DurUpdatedTime;
    public uint DurValue;
}

/// <summary>A unit's new experience and level.</summary>
public struct UNITLEVEL_INFO
{
    [Text(ID_SIZE)] public string UnitIdx;
    public uint Exp, Level;
}

/// <summary>A unit to sell or to take apart.</summary>
public struct USEUNIT_INFO
{
    [Text(ID_SIZE)] public string UnitIdx;
}

/// <summary>A team of three docks.</summary>
public struct TEAM_INFO
{
    public uint TeamId;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(ID_SIZE)] public string UnitId_Dock1, UnitId_Dock2, UnitId_Dock3;
}

/// <summary>One owned battleship, its running upgrades and its nine modules.</summary>
public struct BATTLESHIP_INFO
{
    [Text(REF_ID_SIZE)] public string RefId;
    [Text(TIME_SIZE)] public string DurUpdatedTime;
    public uint DurValue, Upgrade;
    [Text(TIME_SIZE)] public string UpgradeCompletionTime;
    public uint UpgradeTarget;
    // ESHIP_MODULE_CATEGORY of the module under upgrade
    public byte UpModCategory, UpModSlot;
    [Text(TIME_SIZE)] public string UpModCompletionTime;
    public uint UpModDuration;
    // defence, support and weapon modules
    public uint DMod1Upgrade, DMod2Upgrade, DMod3Upgrade, SMod1Upgrade, SMod2Upgrade, SMod3Upgrade;
    public uint WMod1Upgrade, WMod2Upgrade, WMod3Upgrade;
}
