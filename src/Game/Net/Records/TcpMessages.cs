/*
 * Describes the messages of the real-time link: channel entry, chat, matching, battle rooms and
 * short notices. Each message begins with a head whose Cmd tells the kinds apart, which matters
 * because several of them have identical fields. A REQ_ is paired with an ANS_ that carries a
 * result code, while a SYN_ has none. Some records are only the fixed front of a message, and a
 * count or result in them tells what follows.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

/// <summary>Head of every message of the real-time link.</summary>
public struct PACKET_HEADER
{
    public ushort Cmd;
}

/// <summary>The longer head: of the channel answer, and of the local connect notice.</summary>
public struct SERVERPACKET_HEADER
{
    /// <summary>
    /// Cmd stays first, as in PACKET_HEADER, so the command is found at the same place whichever
    /// head a message has.
    /// </summary>
    public ushort Cmd, Rtn, Shd;
}

public struct SYN_HEARTBEAT
{
    public PACKET_HEADER Header;
}

public struct SYN_MAINTENANCE
{
    public PACKET_HEADER Header;
}

public struct REQ_ENTERCHANNEL
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(PLAYER_NAME_SIZE)] public string szName;
}

/// <summary>
/// The result is in Header.Rtn, because this answer has the longer head; the other answers have an
/// Rtn field of their own.
/// </summary>
public struct ANS_ENTERCHANNEL
{
    public SERVERPACKET_HEADER Header;
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(PLAYER_NAME_SIZE)] public string szName;
}

public struct REQ_EXITCHANNEL
{
    public PACKET_HEADER Header;
}

public struct ANS_EXITCHANNEL
{
    public PACKET_HEADER Header;
    public ushort Rtn;
}

public struct REQ_ENTERCHATTINGROOM
{
    public PACKET_HEADER Header;
    public uint RoomIdx;
}

public struct ANS_ENTERCHATTINGROOM
{
    public PACKET_HEADER Header;
    public uint RoomIdx;
    public ushort Rtn;
}

/// <summary>Followed by Len UTF-16 units of text; szName is the addressee of a whisper.</summary>
public struct REQ_CHATTING
{
    public PACKET_HEADER Header;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    /// <summary>
    /// Len counts UTF-16 units, not bytes: a Len of 5 means 10 bytes of text after this record.
    /// </summary>
    public ushort Type, Len;
}

/// <summary>Followed by Len UTF-16 units of text. Rtn 1 marks the copy that goes back to the sender.</summary>
public struct ANS_CHATTING
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public ushort Type, Len, Rtn;
}

public struct REQ_TRYMATCHING
{
    public PACKET_HEADER Header;
    public ushort Type;
}

/// <summary>With Rtn 1 a <see cref="SERVERADDR_INFO"/> follows: the server of the match.</summary>
public struct ANS_TRYMATCHING
{
    public PACKET_HEADER Header;
    /// <summary>
    /// A number, unlike the text token of the session; REQ_ENTERINSTANCEROOM has a Token of the
    /// same type.
    /// </summary>
    public uint Token;
    public ushort Type, Rtn;
}

public struct SYN_TRYMATCHING
{
    public PACKET_HEADER Header;
    public ushort Type, UserNum;
}

public struct REQ_CANCELMATCHING
{
    public PACKET_HEADER Header;
}

public struct ANS_CANCELMATCHING
{
    public PACKET_HEADER Header;
    public ushort Rtn;
}

public struct REQ_ENTERINSTANCEROOM
{
    public PACKET_HEADER Header;
    public uint Token;
}

public struct ANS_ENTERINSTANCEROOM
{
    public PACKET_HEADER Header;
    public ushort Type, Pos, Team, Rtn;
}

public struct SYN_ENTERINSTANCEROOM
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public ushort Pos, Team, Kill, Death, Assist;
}

public struct REQ_EXITINSTANCEROOM
{
    public PACKET_HEADER Header;
}

public struct ANS_EXITINSTANCEROOM
{
    public PACKET_HEADER Header;
    public ushort Rtn;
}

public struct SYN_EXITINSTANCEROOM
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
}

public struct REQ_PLAYINSTANCEROOM
{
    public PACKET_HEADER Header;
}

public struct ANS_PLAYINSTANCEROOM
{
    public PACKET_HEADER Header;
    public ushort Rtn;
}

/// <summary>
/// Has the same fields in the same order as SYN_ENTERINSTANCEROOM, so only Cmd separates the two; a
/// change to one layout does not reach the other.
/// </summary>
public struct SYN_INSTANCEROOMUSER
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    [Text(PLAYER_NAME_SIZE)] public string szName;
    public ushort Pos, Team, Kill, Death, Assist;
}

public struct SYN_INSTANCEROOMSTATE
{
    public PACKET_HEADER Header;
    public ushort State;
    public uint DelayTime;
}

/// <summary>
/// Matches SYN_INSTANCEROOMSTATE in field widths, but the number here is LeftTime instead of
/// DelayTime, so the two must be told apart by Cmd.
/// </summary>
public struct SYN_INSTANCEROOMSTATETIME
{
    public PACKET_HEADER Header;
    public ushort State;
    public uint LeftTime;
}

public struct SYN_INSTANCEROOMSCORE
{
    public PACKET_HEADER Header;
    public ushort Team, Score, MaxScore;
}

public struct REQ_INSTANCEROOMUSERSCORE
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    /// <summary>
    /// One byte here, although State is a ushort in the room state messages.
    /// </summary>
    public byte State;
}

public struct ANS_INSTANCEROOMUSERSCORE
{
    public PACKET_HEADER Header;
    public ushort Rtn;
}

public struct SYN_INSTANCEROOMUSERSCORE
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    public ushort Kill, Death, Assist;
}

public struct SYN_INSTANCEROOMRESULT
{
    public PACKET_HEADER Header;
    public ushort Winner;
}

/// <summary>Followed by DataLen bytes of battle-room data.</summary>
public struct SYN_INSTANCEROOMDATA
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    /// <summary>
    /// Counts bytes, unlike Len in the chat messages, and cannot exceed 65535. The block starts
    /// with INSTANCE_ROOM_DATA, whose two ushorts take the first 4 bytes.
    /// </summary>
    public ushort DataLen;
}

public struct _SYN_INSTANCEROOMDATATOTEAM
{
    public PACKET_HEADER Header;
    public ulong UserIdx;
    public ushort DataLen;
}

public struct SYN_INSERTMAIL
{
    public PACKET_HEADER Header;
    /// <summary>
    /// Limited to 64 bytes, the length of a reference id, so longer text does not fit.
    /// </summary>
    [Text(REF_ID_SIZE)] public string szMessage;
}

public struct SYN_INSERTGIFT
{
    public PACKET_HEADER Header;
}
