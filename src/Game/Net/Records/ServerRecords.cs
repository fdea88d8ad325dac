using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>The device's push token; follows the login request when that says so.</summary>
public struct PUSH_INFO
{
    [Text(PUSH_TOKEN_SIZE)] public string szToken;
}

/// <summary>The address of a server.</summary>
public struct SERVERADDR_INFO
{
    public ulong Idx;
    public ushort Port;
    // may already begin with "http://"
    [Text(SERVER_IP_SIZE)] public string szIp;
}

/// <summary>One scrolling notice, the only text that travels as UTF-16.</summary>
public struct NOTICE_INFO
{
    [WideText(NOTICE_SIZE)] public string Notice;
}

/// <summary>A boosting campaign and its span of days.</summary>
public struct BOOST_INFO
{
    [Text(TIME_SIZE)] public string StartDateTime, EndDateTime;
    // EBOOSTING_TYPE
    public byte Type;
}

/// <summary>The counters of one kind of rewarded video.</summary>
public struct WATCHAD_INFO
{
    // EWATCHAD_TYPE
    public byte Type;
    public uint Count, MaxCount;
    // seconds; the next reward is due in RewardTime - Time
    public uint Time, RewardTime;
}
