namespace OVMod;

// An older form of chat messages. Nothing sends or reads it today.

public sealed class OVNChatLowData
{
    public string cmd = "";
    public string dat = "";
}

public sealed class OVChatHandshake
{
    public int cn;
}

public sealed class OVChatChannel
{
    public int cn;
}

public sealed class OVChatElement
{
    public string pid = "", nam = "", typ = "", msg = "", rvrRank = "";
    public string[] parameter = [];
}
