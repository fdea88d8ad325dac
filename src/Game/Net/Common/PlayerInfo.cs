namespace Common;

/// <summary>One owned unit as it travels: its record and as many equipment entries as the record says.</summary>
public struct SUnitInfo
{
    public UNIT_INFO UnitInfo;
    public List<EQUIP_INFO>? EquipInfo;
}

/// <summary>A player's whole state: what the local player and every opponent are built from.</summary>
public struct SPlayerInfo
{
    public string PlayerId, Name, Icon;
    public uint Lev, Exp, ItemInvenSize, UnitInvenSize, ActiveTeam, RequiredFriends;
    public string PveArrival, ShipRefId, ShipBuildRefId, ShipBuildTime, TutorialChapterRefId;
    public REALM_INFO? RealmInfo;
    public List<TICKET_INFO>? TicketInfo;
    public List<POINT_INFO>? PointInfo;
    public List<ITEM_INFO>? ItemInfo;
    public List<TEAM_INFO>? TeamInfo;
    public List<BATTLESHIP_INFO>? BattleShipInfo;
    public List<SUnitInfo>? UnitInfo;
}
