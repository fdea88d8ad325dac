/*
 * Defines the records for achievements, friends and mails, filled or read by the matching methods
 * of HttpNetworkManager. Fields ending in Num count the records of lists that travel beside the
 * struct, in the order in which the answer handlers name those lists. Rtn is the result code of an
 * answer.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_ACHIEVELIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_ACHIEVELIST
{
    /// <summary>
    /// Overwrites the manager's count when the list is loaded. ANS_ACHIEVEREWARD carries the same
    /// count, so it stays right between two loads.
    /// </summary>
    public uint DailyReward;
    public ushort AchieveInfoNum, Rtn;
}

public struct REQ_ACHIEVERESET
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// Type is set to daily by ReqAchieveReset; bCash comes from its caller.
    /// </summary>
    public byte Type, bCash;
}

public struct ANS_ACHIEVERESET
{
    public byte Type;
    /// <summary>
    /// Points come before achievements, as in the parameters of AnsAchieveReset.
    /// </summary>
    public ushort PointInfoNum, AchieveInfoNum, Rtn;
}

public struct REQ_ACHIEVEUPDATE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// Taken from the list of reports that is written after this struct, so the two must not be
    /// filled from different sources.
    /// </summary>
    public ushort AchieveInfoNum;
}

public struct ANS_ACHIEVEUPDATE
{
    public ushort AchieveInfoNum, Rtn;
}

public struct REQ_ACHIEVEREWARD
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string RefId;
}

public struct ANS_ACHIEVEREWARD
{
    [Text(REF_ID_SIZE)] public string RefId;
    /// <summary>
    /// DailyReward is read on a refusal as well, before the result code is tested.
    /// </summary>
    public uint DailyReward, Lev, Exp;
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}

public struct REQ_FRIENDLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte Type;
}

public struct ANS_FRIENDLIST
{
    public byte Type;
    public ushort FriendInfoNum, Rtn;
}

public struct REQ_FRIENDACCEPT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// A number here, although the game passes friend ids as text; TryParseIdx converts it before
    /// the record is built.
    /// </summary>
    public ulong FriendId;
}

public struct ANS_FRIENDACCEPT
{
    public byte Type;
    public ushort FriendInfoNum, Rtn;
}

public struct REQ_FRIENDDELETE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public byte Type;
    public ulong FriendId;
}

public struct ANS_FRIENDDELETE
{
    public byte Type;
    public ulong FriendId;
    public ushort Rtn;
}

public struct REQ_FRIENDGIFT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// Counts the ids that could be parsed, not the texts that were passed in.
    /// </summary>
    public ushort FriendIdInfoNum;
}

public struct ANS_FRIENDGIFT
{
    public ushort FriendGiftInfoNum, Rtn;
}

public struct REQ_FRIENDCLAIM
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ushort FriendIdInfoNum;
}

public struct ANS_FRIENDCLAIM
{
    /// <summary>
    /// The gifts and the points are counted apart: one claim can bring, say, 3 gift records and 1
    /// point record.
    /// </summary>
    public ushort FriendGiftInfoNum, PointInfoNum, Rtn;
}

public struct REQ_MAILLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_MAILLIST
{
    public ushort MailInfoNum, Rtn;
}

public struct REQ_MAILDELETE
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// Filled with the count that AskFor hands to the record builder for the list of mail ids.
    /// </summary>
    public ushort MailDeleteInfoNum;
}

public struct ANS_MAILDELETE
{
    public uint Lev, Exp;
    /// <summary>
    /// The counts from tickets to units make up the SAsset reward; MailIdInfoNum counts the mails
    /// that were removed.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, MailIdInfoNum, Rtn;
}

public struct REQ_SELECTGIFT
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_SELECTGIFT
{
    public ushort GiftNum, Rtn;
}
