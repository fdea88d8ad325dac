using HttpRecvData;
using OVMod.Template;
using OVMod.UI;

namespace OVMod.Network;

/// <summary>The verb of a request, sent by name. NONE marks a plain fetch.</summary>
public enum EHttpVer
{
    NONE = 0,
    DELETE = 1,
    POST = 2,
    PUT = 3,
}

/// <summary>Builds the body of a request. It is called again for each resend, so that the body has the current token.</summary>
public delegate byte[]? SendData();

/// <summary>Reads an answer, applies it to the player's state if it is a success, and returns the result.</summary>
public delegate IRecv MessageHandler(byte[] data);

public delegate void ReceiveCallback(IRecv Recv);

/// <summary>
/// Sends all HTTP requests to the game servers. Each sender gets exactly one answer: a lost, short or unreadable answer is asked
/// for again under the same request id, an expired session is renewed, and what finally fails comes back as
/// <see cref="ERROR"/>.
/// </summary>
public partial class HttpNetworkManager : SystemSingleton<HttpNetworkManager>
{
    public const ushort SUCCESS = 0;
    public const ushort SUCCESS_WITHINFO = 1;
    public const ushort EXPIRE_TOKEN = 1102;
    public const ushort OVERFLOW_INVEN = 1200;
    public const ushort ALREADY_EXISTS_NAME = 1201;
    public const ushort INVALID_PLAYER = 1202;
    public const ushort NOTENOUGH_UNIT_DURBILITY = 1203;
    public const ushort OVERFLOW_ACHIEVE_REWARD = 1204;
    public const ushort ERROR = 65535;

    /// <summary>Stays the same when a request is sent again, so that the server books a purchase once.</summary>
    public const string RequestIdHeader = "X-Request-Id";

    /// <summary>The server's time, with each of its answers.</summary>
    public const string TimeHeader = "X-Server-Time";

    private const string m_UrlVer = "v1";
    private const int RequestTimeout = 408;

    /// <summary>Seconds before each resend. Together they outlast a restart of the game's own server.</summary>
    private static readonly float[] s_resendPauses = [0.5f, 1, 2];

    private sealed class SRequest
    {
        public required EHttpVer Ver;
        public required string Cmd;
        public string Url = "";
        public SendData? DataCall;
        public MessageHandler? MsgHandlerCall;
        public ReceiveCallback? ReceiveCall;
        public int ErrCount;
        public bool Quiet;
        public readonly string Id = Guid.NewGuid().ToString("N");

        /// <summary>Null while the request waits for its resend or for the player's choice.</summary>
        public WebRequest? www;

        /// <summary>When to send it again, on the clock <see cref="GameTime.RealNow"/>.</summary>
        public double ResendAt = double.PositiveInfinity;
        public string? Token;
        public bool Renewed;
    }

    private readonly List<SRequest> m_requestList = [];

    /// <summary>Requests whose session had run out; one renewal serves them all.</summary>
    private readonly List<SRequest> m_expired = [];
    private bool m_renewing;

    /// <summary>The HTTP status with which a quiet request has last failed; 0 without an answer.</summary>
    private int m_quietStatus;

    /// <summary>Requests that found their path busy and are sent when it is free.</summary>
    private readonly List<(string Path, bool IsAction, Action Send)> m_waiting = [];

    /// <summary>The path on which <see cref="Send"/> last refused a request as busy.</summary>
    private string? m_busyPath;

    /// <summary>True while <see cref="SendInTurn"/> runs the method of a quiet request.</summary>
    private bool m_isQuiet;

    public static string GetServerUrl(string Cmd) => $"{App.CurrentHttpServer.m_address}/{m_UrlVer}/{Cmd}";

    /// <summary>
    /// Sends a request. Returns false when nothing was sent, and then there is no callback. Each path takes one request at a
    /// time, so that a double click does not pay twice. A quiet request shows no indicator and fails without a message.
    /// </summary>
    public bool Send(
        EHttpVer Ver,
        string Cmd,
        SendData? SendDataCall,
        MessageHandler? MsgHandlerCall,
        ReceiveCallback? ReceiveCall,
        int ErrCount = 0,
        bool Quiet = false)
    {
        if (IsPending(Cmd))
        {
            m_busyPath = Cmd;
            return false;
        }
        if (SendDataCall is null)
        {
            Logger.Error("Http Send Err Data1");
            return false;
        }

        return Start(new SRequest
        {
            Ver = Ver,
            Cmd = Cmd,
            DataCall = SendDataCall,
            MsgHandlerCall = MsgHandlerCall,
            ReceiveCall = ReceiveCall,
            ErrCount = ErrCount,
            Quiet = Quiet || m_isQuiet,
        });
    }

    /// <summary>Fetches an address. A fetch that finally fails answers <see cref="ERROR"/>, without a message of its own.</summary>
    public bool Get(string Url, string Cmd, MessageHandler? MsgHandlerCall, ReceiveCallback? ReceiveCall)
    {
        return !IsPending(Cmd) && Start(new SRequest
        {
            Ver = EHttpVer.NONE,
            Cmd = Cmd,
            Url = Url + Cmd,
            MsgHandlerCall = MsgHandlerCall,
            ReceiveCall = ReceiveCall,
            Quiet = true,
        });
    }

    /// <summary>
    /// Runs a request method, and runs it again later if its path is busy. <paramref name="notSent"/> is called when the
    /// method refuses for a reason of its own. <paramref name="quietly"/> makes the request a quiet one.
    /// </summary>
    public void SendInTurn(Func<bool> request, Action notSent, bool quietly = false)
    {
        m_busyPath = null;
        m_isQuiet = quietly;
        var isSent = request();
        m_isQuiet = false;
        if (isSent)
            return;
        if (m_busyPath is { } path)
            m_waiting.Add((path, false, () => SendInTurn(request, notSent, quietly)));
        else
            notSent();
    }

    /// <summary>
    /// Runs the request method of a player's action. Behind a quiet request, which the player cannot see, one action waits
    /// for the path under the progress indicator. Behind any other it is a repeated click, and <paramref name="notSent"/> is
    /// called, as it is for a double click after whose first half the answer has already come.
    /// </summary>
    public void SendAction(Func<bool> request, Action notSent)
    {
        if (Engine.Ui.Pointer.IsDoubled)
        {
            notSent();
            return;
        }
        m_busyPath = null;
        if (request())
            return;
        if (m_busyPath is not { } path || !m_requestList.Concat(m_expired).Any(r => r.Cmd == path && r.Quiet) || m_waiting.Exists(w => w is { IsAction: true } && w.Path == path))
        {
            notSent();
            return;
        }
        DialogManager.ShowProgress();
        m_waiting.Insert(0, (path, true, () =>
        {
            DialogManager.HideProgress();
            SendAction(request, notSent);
        }
        ));
    }

    /// <summary>True while a request that the player has to wait for is under way or about to be sent again.</summary>
    public static bool IsWaiting =>
        IsValidInstance && Instance!.m_requestList.Exists(r => !r.Quiet && (r.www is not null || double.IsFinite(r.ResendAt)));

    public bool IsPending(string Cmd) => m_requestList.Exists(r => r.Cmd == Cmd) || m_expired.Exists(r => r.Cmd == Cmd);

    /// <summary>Drops every pending request; none of them calls back.</summary>
    public void Clear()
    {
        foreach (var request in m_requestList)
            request.www?.Dispose();
        m_requestList.Clear();
        m_expired.Clear();
        m_waiting.Clear();
        m_renewing = false;
        m_untold = null;
    }

    protected override void OnLateUpdate()
    {
        // Callbacks may send, clear or restart during this loop.
        for (var i = 0; i < m_requestList.Count;)
        {
            var request = m_requestList[i];
            var isLate = IsLost && !SavesResult(request);
            if (GameTime.RealNow >= request.ResendAt && (isLate || Boot.Settings?.IsServerReady() != false))
            {
                m_requestList.RemoveAt(i);
                if (isLate)
                    Call(request, SRecv.Create(ERROR));
                else
                    Resend(request);
                continue;
            }
            if (request.www is not { IsDone: true } www)
            {
                i++;
                continue;
            }

            m_requestList.RemoveAt(i);
            if (!request.Quiet)
                DialogManager.HideProgress();
            UCTime.Follow(www.Header(TimeHeader), www.Age);
            if (www.IsNetworkError || www.Status != 200)
                ErrorProcess(request, www.IsNetworkError || www.Status == RequestTimeout, www.Error);
            else
                Answer(request, www.Data);
        }

        if (m_expired.Count > 0 && !m_renewing)
            Renew();
        if (m_untold is { } tell && !IsSavingResult)
        {
            m_untold = null;
            tell();
        }
        for (var i = 0; i < m_waiting.Count; i++)
        {
            var (path, _, send) = m_waiting[i];
            if (IsPending(path))
                continue;
            m_waiting.RemoveAt(i--);
            send();
        }
    }

    private bool Start(SRequest request)
    {
        var isGet = request.Ver == EHttpVer.NONE;
        var body = request.DataCall?.Invoke();
        if (!isGet && body is null)
        {
            Logger.Error("Http Send Err Data2");
            return false;
        }

        if (IsLost && !SavesResult(request))
        {
            // It fails a moment later, because a callback may ask again at once.
            request.ResendAt = GameTime.RealNow + s_resendPauses[0];
            Hold(request);
            return true;
        }
        request.Token = NetworkUserInfo.Instance.UserToken;
        request.ResendAt = double.PositiveInfinity;
        request.www = isGet
            ? new WebRequest(request.Url, headers: [("Cache-Control", "max-age=0, no-cache, no-store"), ("Pragma", "no-cache")])
            : new WebRequest(GetServerUrl(request.Cmd), request.Ver.ToString(), body, headers: (RequestIdHeader, request.Id));
        m_requestList.Add(request);

        ShowProgress(request);
        return true;
    }

    private static void ShowProgress(SRequest request)
    {
        if (request.Quiet)
            return;
        if (request.ErrCount == 0)
            DialogManager.ShowProgress();
        else
            DialogManager.ShowProgress(TextTable.Localization("CONNECTION_TIME_OUT"));
    }

    private void Answer(SRequest request, byte[] data)
    {
        if (request.MsgHandlerCall is null)
            return;
        IRecv result;
        try
        {
            result = request.MsgHandlerCall(data);
        }
        catch (Exception e)
        {
            Logger.Error($"Http answer {request.Ver}-{request.Cmd}: {e}");
            result = SRecv.Create(ERROR);
        }

        // The session's own requests are answered as they are: a renewal cannot renew itself.
        if (result.isInvalid && request.Ver != EHttpVer.NONE && request.Cmd != Cmd_Login)
            UpdateSessionProcess(request);
        else if (result is { Code: ERROR })
            ErrorProcess(request, Retry: true, "Unreadable answer");
        else if (result is { Code: global::ERROR.DEF.SERVER_FAULT } && IsBattleReport(request))
            OfferResend(request, "RESULT_NOT_SAVED", () => Call(request, result));
        else
            Call(request, result);
    }

    private static void Call(SRequest request, IRecv result)
    {
        try
        {
            request.ReceiveCall?.Invoke(result);
        }
        catch (Exception e)
        {
            Logger.Error($"Http callback {request.Ver}-{request.Cmd}: {e}");
        }
    }

    private void UpdateSessionProcess(SRequest request)
    {
        // If the session was renewed meanwhile, for another request or for the chat, only the old token was refused.
        if (request.Token != NetworkUserInfo.Instance.UserToken)
            Replay(request);
        else if (request.Renewed)
            Fail(request, "Session", EXPIRE_TOKEN);
        else
            m_expired.Add(request);
    }

    /// <summary>The renewal is quiet: if it fails, each waiting request fails in its own way.</summary>
    private void Renew()
    {
        m_expired.ForEach(ShowProgress);
        m_renewing = ReqUpdateSession(OnRenewed, Quiet: true);
    }

    private void OnRenewed(IRecv result)
    {
        m_renewing = false;
        SRequest[] waiting = [.. m_expired];
        m_expired.Clear();
        foreach (var request in waiting)
        {
            if (result.isSuccess)
                Replay(request);
            else
                Fail(request, "Session", result.Code == ERROR ? m_quietStatus : EXPIRE_TOKEN);
        }
    }

    private void Replay(SRequest request)
    {
        request.Renewed = true;
        request.ErrCount = 0;
        Resend(request);
    }

    private void Resend(SRequest request)
    {
        if (!Start(request))
            Call(request, SRecv.Create(ERROR));
    }
}
