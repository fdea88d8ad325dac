using System.Security.Cryptography;
using System.Text;
using HttpRecvData;
using OVMod.Engine;

namespace OVMod.Network;

/// <summary>The requests of a session: server search, login, renewal, options and logout.</summary>
public partial class HttpNetworkManager
{
    public const string Cmd_Login = "session";
    public const string Cmd_Search = "server/search";
    public const string Cmd_Option = "option";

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

    private static IRecv AnsSearchSessionServer(byte[] data) => Decode(data, (ANS_SEARCHSERVER ans) =>
    {
        var scheme = ans.AddrInfo.szIp.Contains("http://", StringComparison.Ordinal) ? "" : "http://";
        App.CurrentHttpServer.m_address = $"{scheme}{ans.AddrInfo.szIp}:{ans.AddrInfo.Port}";
    });

    private static IRecv AnsSearchServer(byte[] data) => Decode(data, (ANS_SEARCHSERVER ans) =>
        App.CurrentTcpServer = new App.TcpServer { m_address = ans.AddrInfo.szIp, m_port = ans.AddrInfo.Port });

    private static IRecv AnsLogin(byte[] data) => DecodeAny(data, (ANS_LOGIN ans) =>
    {
        User.UserIdx = ans.Idx;
        User.UserToken = ans.szToken;
        User.Option = ans.Options;
        User.IsNewAccount = ans.Rtn == SUCCESS_WITHINFO;
        ApplyNotification();
        if (UCTime.TryParse(ans.szServerTime, out var time))
            UCTime.SetOffsetTime((time - SystemClock.UtcNow).TotalSeconds);
        if (ans.Rtn == SUCCESS_WITHINFO)
        {
            IgawrksManager.FirstTimeExperience("join_try");
            IgawrksManager.FirstTimeExperience("join_complete");
        }
    });

    /// <summary>A refusal that says nothing about the session is the server's own fault. Then the session stays, and its renewal is tried again.</summary>
    private static IRecv AnsUpdateSession(byte[] data)
    {
        var hasFailed = false;
        var result = DecodeAny(data, (ANS_UPDATESESSION ans) =>
        {
            hasFailed = ans.Rtn is not (SUCCESS or SUCCESS_WITHINFO or (>= global::ERROR.DEF.MISMATCH_PWD and <= global::ERROR.DEF.INVALID_USER));
            if (hasFailed)
                return;
            User.UserIdx = ans.UserIdx;
            User.UserToken = ans.szToken;
        });
        return hasFailed ? SRecv.Create(ERROR) : result;
    }

    private static IRecv AnsLogout(byte[] data, bool restart)
    {
        Logger.Trace("Logout!!!");
        User.Forget();
        if (restart)
            App.Restart();
        // A short answer is not asked for again: the session has ended, and its token with it.
        return Decode(data, (ANS_LOGOUT _) => { }) is { Code: not ERROR } whole ? whole : SRecv.Create(SUCCESS);
    }

    private static IRecv Ans_UpdateOption(byte[] data) => Decode(data, (ANS_UPDATEOPTION ans) =>
    {
        User.Option = ans.Options;
        ApplyNotification();
    });
}
