using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>One mail with up to four things attached.</summary>
public struct MAIL_INFO
{
    [Text(ID_SIZE)] public string MailId;
    [Text(REF_ID_SIZE)] public string szArticleType1;
    public uint ArticleValue1;
    [Text(REF_ID_SIZE)] public string szArticleType2;
    public uint ArticleValue2;
    [Text(REF_ID_SIZE)] public string szArticleType3;
    public uint ArticleValue3;
    [Text(REF_ID_SIZE)] public string szArticleType4;
    public uint ArticleValue4;
    [Text(TIME_SIZE)] public string ExpireDate;
    // a text id, and what to put into that text
    [Text(REF_ID_SIZE)] public string Message, Param;
}

/// <summary>A mail to take, or taken.</summary>
public struct MAILID_INFO
{
    [Text(ID_SIZE)] public string MailId;
}

/// <summary>Another player in one of the friend lists.</summary>
public struct FRIEND_INFO
{
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string Icon;
    [Text(TIME_SIZE)] public string LoginDate, ClaimDate, GiftDate;
    // EFRIEND_TYPE
    public byte Type;
    public uint Level;
    public ulong UserIdX;
}

/// <summary>The friend to give to or to claim from.</summary>
public struct FRIEND_ID_INFO
{
    public ulong UserIdx;
}

/// <summary>When a gift or claim took place.</summary>
public struct FRIEND_GIFT_INFO
{
    [Text(TIME_SIZE)] public string DateTime;
    public ushort padding;
    public ulong UserIdx;
}

/// <summary>One line of a ranking.</summary>
public struct RANK_INFO
{
    [Text(PLAYER_NAME_SIZE)] public string szName;
    [Text(REF_ID_SIZE)] public string Icon;
    public ulong UserIdx;
    public uint Rank, Score;
    // EPVP_LEAGUE
    public byte League, Tier;
}
