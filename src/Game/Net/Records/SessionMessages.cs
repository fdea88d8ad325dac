/*
 * Describes the requests and answers that find a server and open, renew, change and close a
 * session. ANS_LOGIN supplies the user index and token that the update and logout requests carry,
 * so a login has to come first. Each answer ends with its result code, Rtn.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_SEARCHSERVER
{
    public byte bSession;
}

public struct ANS_SEARCHSERVER
{
    public byte bSession;
    public SERVERADDR_INFO AddrInfo;
    public ushort Rtn;
}

/// <summary>A <see cref="PUSH_INFO"/> follows when bPushInfo is 1.</summary>
public struct REQ_LOGIN
{
    [Text(SESSION_UID_SIZE)] public string szUId;
    [Text(SESSION_PWD_SIZE)] public string szPwd;
    public byte bPushInfo;
}

/// <summary>Rtn 1: the account is new.</summary>
public struct ANS_LOGIN
{
    public ulong Idx;
    public uint Options;
    /// <summary>
    /// Holds up to 36 bytes of UTF-8; TextAttribute adds the closing zero, which makes the field 37
    /// bytes.
    /// </summary>
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(TIME_SIZE)] public string szServerTime;
    public ushort Rtn;
}

public struct REQ_UPDATESESSION
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_UPDATESESSION
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public ushort Rtn;
}

public struct REQ_LOGOUT
{
    public ulong Idx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct ANS_LOGOUT
{
    public ushort Rtn;
}

public struct REQ_UPDATEOPTION
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    public uint Options;
}

public struct ANS_UPDATEOPTION
{
    public uint Options;
    public ushort Rtn;
}
