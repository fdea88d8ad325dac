using System.Security.Cryptography;
using System.Text;
using HttpRecvData;

namespace OVMod.Network;

/// <summary>The requests of a session: server search, login, renewal, options and logout.</summary>
public partial class HttpNetworkManager
{
    /// <summary>Finds the server of the game requests.</summary>
    public bool ReqSearchSessionServer(ReceiveCallback? ReceiveCall) =>
        Send(EHttpVer.POST, Cmd_Search, () => CPacket.PacketToBytes(new REQ_SEARCHSERVER { bSession = 1 }), AnsSearchSessionServer, ReceiveCall);

    /// <summary>Finds the real-time server.</summary>
    public bool ReqSearchServer(ReceiveCallback? ReceiveCall) =>
        Send(EHttpVer.POST, Cmd_Search, () => CPacket.PacketToBytes(new REQ_SEARCHSERVER { bSession = 0 }), AnsSearchServer, ReceiveCall);

    /// <summary>The device id is the push token, given only when it has changed.</summary>
    public bool ReqLogin(string accessId, string accessToken, string email, string? deviceId, ReceiveCallback? ReceiveCall) =>
        Send(EHttpVer.POST, Cmd_Login, () => LoginBody(accessId, deviceId), AnsLogin, ReceiveCall);

    public bool ReqUpdateSession(ReceiveCallback? ReceiveCall, bool Quiet = false) => Send(
        EHttpVer.PUT,
        Cmd_Login,
        () => CPacket.PacketToBytes(new REQ_UPDATESESSION { UserIdx = User.UserIdx, szToken = User.UserToken! }),
        AnsUpdateSession,
        ReceiveCall,
        Quiet: Quiet);

    /// <summary>Ends the session. Then the game restarts, unless Restart is false because the program is about to end.</summary>
    public bool ReqLogout(ReceiveCallback? ReceiveCall, bool Restart = true) => Send(
        EHttpVer.DELETE,
        Cmd_Login,
        () => CPacket.PacketToBytes(new REQ_LOGOUT { Idx = User.UserIdx, szToken = User.UserToken! }),
        data => AnsLogout(data, Restart),
        ReceiveCall);

    public bool Req_UpdateOption(ReceiveCallback? ReceiveCall) => User.UserIdx != 0 && Send(
        EHttpVer.POST,
        Cmd_Option,
        () => CPacket.PacketToBytes(new REQ_UPDATEOPTION { UserIdx = User.UserIdx, szToken = User.UserToken!, Options = User.Option }),
        Ans_UpdateOption,
        ReceiveCall);

    /// <summary>The MD5 hash of a text, as 32 lower-case hexadecimal digits.</summary>
    public static string GetMd5String(string str) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(str)));

    private static NetworkUserInfo User => NetworkUserInfo.Instance;

    private static byte[]? LoginBody(string accessId, string? pushToken)
    {
        var hasPush = !string.IsNullOrEmpty(pushToken);
        var writer = new CPacketWriter();
        writer.Write(new REQ_LOGIN { szUId = accessId, szPwd = GetMd5String(accessId), bPushInfo = (byte)(hasPush ? 1 : 0) });
        if (hasPush)
            writer.Write(new PUSH_INFO { szToken = pushToken! });
        return writer.Buff;
    }

    private static void ApplyNotification()
    {
        if (FirebaseManager.IsValidInstance)
            FirebaseManager.Instance!.UpdateAllowNotification();
    }

    /// <summary>Reads an answer that has no lists. Returns false when it is too short.</summary>
    private static bool Read<T>(byte[] data, out T head)
        where T : struct
    {
        var reader = new CPacketReader(data);
        head = reader.Read<T>();
        return !reader.IsShort;
    }

    private static IRecv AnsSearchSessionServer(byte[] data)
    {
        if (!Read<ANS_SEARCHSERVER>(data, out var ans))
            return SRecv.Create(ERROR);
        if (ans.Rtn < 2)
        {
            var scheme = ans.AddrInfo.szIp.Contains("http://", StringComparison.Ordinal) ? "" : "http://";
            App.CurrentHttpServer.m_address = $"{scheme}{ans.AddrInfo.szIp}:{ans.AddrInfo.Port}";
        }

        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsSearchServer(byte[] data)
    {
        if (!Read<ANS_SEARCHSERVER>(data, out var ans))
            return SRecv.Create(ERROR);
        if (ans.Rtn < 2)
            App.CurrentTcpServer = new App.TcpServer { m_address = ans.AddrInfo.szIp, m_port = ans.AddrInfo.Port };
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsLogin(byte[] data)
    {
        if (!Read<ANS_LOGIN>(data, out var ans))
            return SRecv.Create(ERROR);
        User.UserIdx = ans.Idx;
        User.UserToken = ans.szToken;
        User.Option = ans.Options;
        User.IsNewAccount = ans.Rtn == SUCCESS_WITHINFO;
        ApplyNotification();
        if (UCTime.TryParse(ans.szServerTime, out var time))
            UCTime.SetOffsetTime((time - DateTime.UtcNow).TotalSeconds);
        if (ans.Rtn == SUCCESS_WITHINFO)
        {
            IgawrksManager.FirstTimeExperience("join_try");
            IgawrksManager.FirstTimeExperience("join_complete");
        }

        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsUpdateSession(byte[] data)
    {
        if (!Read<ANS_UPDATESESSION>(data, out var ans))
            return SRecv.Create(ERROR);
        if (ans.Rtn < 2)
        {
            User.UserIdx = ans.UserIdx;
            User.UserToken = ans.szToken;
        }

        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsLogout(byte[] data, bool restart)
    {
        Logger.Trace("Logout!!!");
        // A short answer is not asked for again: the session has ended, and its token with it.
        Read<ANS_LOGOUT>(data, out var ans);
        User.Forget();
        if (restart)
            App.Restart();
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv Ans_UpdateOption(byte[] data)
    {
        if (!Read<ANS_UPDATEOPTION>(data, out var ans))
            return SRecv.Create(ERROR);
        if (ans.Rtn < 2)
        {
            User.Option = ans.Options;
            ApplyNotification();
        }

        return SRecv.Create(ans.Rtn);
    }
}
