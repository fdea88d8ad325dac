/*
 * Lets a client find the servers, log in, renew or close its session and save its options. Each
 * method reads its request from the call, works through the server's accounts and packs the reply
 * with Answer.Of. A failed Refusal.Unless ends the method, so the checks stand before the lines
 * that change an account. Login, Renew and Logout take the user from the request itself, while
 * UpdateOption relies on call.User.
 */
namespace OVMod.Server.Api.Player;

/// <summary>Requests that find servers, and open, renew and close sessions.</summary>
public static class SessionRequests
{
    [Request<ANS_SEARCHSERVER>(EHttpVer.POST, HttpNetworkManager.Cmd_Search, Open = true)]
    public static byte[] Search(Call call)
    {
        // A nonzero bSession asks for the HTTP port, zero for the real-time port. The host is the
        // same for both.
        var isHttp = call.Read<REQ_SEARCHSERVER>().bSession != 0;
        var address = new Uri(call.Server.Address);
        var port = isHttp ? address.Port : call.Server.RealTime.Port;
        return Answer.Of(new ANS_SEARCHSERVER
        {
            bSession = (byte)(isHttp ? 1 : 0),
            AddrInfo = new SERVERADDR_INFO { szIp = address.Host, Port = (ushort)port },
        });
    }

    [Request<ANS_LOGIN>(EHttpVer.POST, HttpNetworkManager.Cmd_Login, Open = true)]
    public static byte[] Login(Call call)
    {
        var request = call.Read<REQ_LOGIN>();
        Refusal.Unless(request.szUId.Length > 0, DEF.INVALID_USER);
        Refusal.Unless(request.szPwd == HttpNetworkManager.GetMd5String(request.szUId), DEF.MISMATCH_PWD);

        var accounts = call.Server.Accounts;
        var user = accounts.Find(request.szUId, out var isNew);
        // Only a new account is equipped: Equip appends to the player's lists, so a second run
        // would double units, items and teams.
        if (isNew)
            Player.Starter.Equip(call, user, call.Server.Seed);
        if (request.bPushInfo != 0)
            accounts.SetPushToken(user, call.Read<PUSH_INFO>().szToken);
        return Answer.Of(new ANS_LOGIN
        {
            Idx = user,
            Options = accounts.Options(user),
            szToken = accounts.OpenSession(user),
            szServerTime = ServerClock.Text(call.Now),
            Rtn = isNew ? DEF.SUCCESS_WITHINFO : DEF.SUCCESS,
        });
    }

    /// <summary>Renews a session. The old token may have expired up to a week ago.</summary>
    [Request<ANS_UPDATESESSION>(EHttpVer.PUT, HttpNetworkManager.Cmd_Login, Open = true)]
    public static byte[] Renew(Call call)
    {
        var request = call.Read<REQ_UPDATESESSION>();
        // A null token means that renewal failed. The client then gets its old token back with
        // INVALID_TOKEN in a normal answer, not a refusal.
        return Answer.Of(call.Server.Accounts.Renew(request.UserIdx, request.szToken, call.RequestId) is { } token
            ? new ANS_UPDATESESSION { UserIdx = request.UserIdx, szToken = token }
            : new ANS_UPDATESESSION { UserIdx = request.UserIdx, szToken = request.szToken, Rtn = DEF.INVALID_TOKEN });
    }

    [Request<ANS_LOGOUT>(EHttpVer.DELETE, HttpNetworkManager.Cmd_Login, Open = true)]
    public static byte[] Logout(Call call)
    {
        var request = call.Read<REQ_LOGOUT>();
        var accounts = call.Server.Accounts;
        // Tests for a renewable token, so a session that has expired but could still be renewed
        // can also be closed.
        Refusal.Unless(accounts.IsRenewable(request.Idx, request.szToken), DEF.INVALID_TOKEN);
        accounts.CloseSession(request.Idx, request.szToken);
        return Answer.Of(default(ANS_LOGOUT));
    }

    [Request<ANS_UPDATEOPTION>(EHttpVer.POST, HttpNetworkManager.Cmd_Option)]
    public static byte[] UpdateOption(Call call)
    {
        var options = call.Read<REQ_UPDATEOPTION>().Options;
        call.Server.Accounts.SetOptions(call.User, options);
        return Answer.Of(new ANS_UPDATEOPTION { Options = options });
    }
}
