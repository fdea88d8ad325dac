/*
 * Defines the request and answer records of the player, check-in, play-time and team commands. A
 * request opens with the user index and carries the session token at a place counted in bytes, so
 * the order and width of the fields are part of the format. An answer ends with Rtn, and its Num
 * fields stand in the order in which the handler takes its lists. A change to a record must be
 * matched by its builder or handler and by the server.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_PLAYERINFO
{
    /// <summary>
    /// The index fills bytes 0 to 7, which is why the token begins at byte 8; a field put between
    /// them would move it.
    /// </summary>
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

/// <summary>The whole state of the player; the counted lists follow only on success.</summary>
public struct ANS_PLAYERINFO
{
    [Text(ID_SIZE)] public string szPlayerId;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string szIcon;
    public uint Lev, Exp, ItemInvenSize, UnitInvenSize, ActiveTeam, RequiredFriends;
    [Text(REF_ID_SIZE)] public string PveArrival, ShipRefId, ShipBuildRefId;
    [Text(TIME_SIZE)] public string ShipBuildTime;
    [Text(REF_ID_SIZE)] public string TutorialChapterRefId;
    /// <summary>
    /// Together with UnitInfoNum below, these follow the order of the list parameters in
    /// AnsPlayerInfo. The realm is counted like a list, though the handler keeps just its first
    /// entry.
    /// </summary>
    public ushort RealmInfoNum, TicketInfoNum, PointInfoNum, ItemInfoNum, TeamInfoNum, BattleShipInfoNum;
    public ushort UnitInfoNum, Rtn;
}

public struct REQ_PLAYERNAME
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(PLAYER_NAME_SIZE)] public string Name;
}

public struct ANS_PLAYERNAME
{
    /// <summary>
    /// The handler stores this name, not the one that was sent.
    /// </summary>
    [Text(PLAYER_NAME_SIZE)] public string Name;
    public ushort Rtn;
}

public struct REQ_EXPANSIONINVEN
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte bItem;
}

public struct ANS_EXPANSIONINVEN
{
    /// <summary>
    /// Repeats the choice made in the request, so the handler can tell which capacity to set
    /// without remembering what was asked.
    /// </summary>
    public byte bItem;
    /// <summary>
    /// The new total, not the number of places added: the handler assigns it.
    /// </summary>
    public uint InvenSize;
    public ushort PointInfoNum, Rtn;
}

public struct REQ_VIEWPLAYERINFO
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ulong OtherUserIdx;
}

public struct ANS_VIEWPLAYERINFO
{
    public ulong OtherUserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public uint Lev, Exp;
    [Text(REF_ID_SIZE)] public string ShipRefId, Icon;
    public ushort RealmInfoNum, ItemInfoNum, TeamInfoNum, BattleShipInfoNum, UnitInfoNum, Rtn;
}

public struct REQ_DECALCOLLECTION
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_DECALCOLLECTION
{
    public ushort DecalInfoNum, Rtn;
}

public struct REQ_NOTICELIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_NOTICELIST
{
    public ushort NoticeInfoNum, Rtn;
}

public struct REQ_BOOSTING
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_BOOSTING
{
    public byte isRewarded;
    public ushort BoostInfoNum, Rtn;
}

/// <summary>The only request whose token does not begin at byte 8.</summary>
public struct REQ_ATTEND
{
    public ulong UserIdx;
    /// <summary>
    /// This one byte comes before the token and moves it to byte 9.
    /// </summary>
    public byte Type;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

/// <summary>Rtn is 1 if this request was the day's first check-in.</summary>
public struct ANS_ATTEND
{
    public byte Type, Days;
    public ushort Rtn;
}

public struct REQ_CONTACT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint PlayTime;
    public byte bReward;
}

public struct ANS_CONTACT
{
    public uint Count, PlayTime;
    public byte bReward;
    public uint Lev, Exp;
    /// <summary>
    /// The first five counts have the same order as in the other answers that are decoded with an
    /// SAsset, such as ANS_PVPEND.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct REQ_UPDATETEAM
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint TeamId;
    /// <summary>
    /// Unit ids travel as text here, one for each dock, taken from member places 0, 1 and 2.
    /// </summary>
    [Text(ID_SIZE)] public string UnitIdx_Dock1, UnitIdx_Dock2, UnitIdx_Dock3;
}

public struct ANS_UPDATETEAM
{
    public uint TeamId;
    [Text(ID_SIZE)] public string UnitIdx_Dock1, UnitIdx_Dock2, UnitIdx_Dock3;
    public ushort Rtn;
}

public struct REQ_CREATETEAM
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint TeamId;
    [Text(PLAYER_NAME_SIZE)] public string szTeamName;
}

public struct ANS_CREATETEAM
{
    public uint TeamId;
    [Text(PLAYER_NAME_SIZE)] public string szTeamName;
    public ushort Rtn;
}

public struct REQ_TEAMACTIVE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint TeamId;
}

public struct ANS_TEAMACTIVE
{
    public uint TeamId;
    public ushort Rtn;
}
