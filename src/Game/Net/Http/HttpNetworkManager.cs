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

/// <summary>Builds a request's body anew at every sending, so that it carries the token of that moment.</summary>
public delegate byte[]? SendData();

/// <summary>Reads an answer, applies a success to the player's state and says how it went.</summary>
public delegate IRecv MessageHandler(byte[] data);

public delegate void ReceiveCallback(IRecv Recv);

/// <summary>
/// The one door to the game servers. Whoever sends gets exactly one answer: lost answers are asked for again, an
/// expired session is renewed, and what finally fails comes back as <see cref="ERROR"/>.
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

    /// <summary>Equal on every resend of a request, so that the server books a purchase once.</summary>
    public const string RequestIdHeader = "X-Request-Id";

    private const string m_UrlVer = "v1";
    private const int MostResends = 3;
    private const int RequestTimeout = 408;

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

        public WebRequest? www;
        public string? Token;
        public bool Renewed;
    }

    private readonly List<SRequest> m_RequsetList = [];

    /// <summary>Requests whose session had run out; one renewal serves them all.</summary>
    private readonly List<SRequest> m_Expired = [];
    private bool m_Renewing;

    /// <summary>Requests that found their path busy and are sent when it is free.</summary>
    private readonly List<(string Path, Action Send)> m_waiting = [];

    /// <summary>The path on which <see cref="Send"/> last refused a request as busy.</summary>
    private string? m_busyPath;
    private MessageBox? m_FailureBox;

    /// <summary>The player is being told that the connection is lost, and the game restarts from there.</summary>
    public static bool IsLost => IsValidInstance && Instance!.m_FailureBox.Alive();

    public static string GetServerUrl(string Cmd) => $"{App.CurrentHttpServer.m_address}/{m_UrlVer}/{Cmd}";

    /// <summary>
    /// Sends a request; false when nothing was sent, and then nobody will be called. One request a path at a time:
    /// a second tap must not pay twice. A quiet request shows no indicator and so leaves the player the controls.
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
            Quiet = Quiet,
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
    /// method refuses for a reason of its own.
    /// </summary>
    public void SendInTurn(Func<bool> request, Action notSent)
    {
        m_busyPath = null;
        if (request())
            return;
        if (m_busyPath is { } path)
            m_waiting.Add((path, () => SendInTurn(request, notSent)));
        else
            notSent();
    }

    public bool IsPending(string Cmd) => m_RequsetList.Exists(r => r.Cmd == Cmd) || m_Expired.Exists(r => r.Cmd == Cmd);

    /// <summary>Drops every pending request; none of them calls back.</summary>
    public void Clear()
    {
        foreach (var request in m_RequsetList)
            request.www?.Dispose();
        m_RequsetList.Clear();
        m_Expired.Clear();
        m_waiting.Clear();
        m_Renewing = false;
    }

    protected override void OnLateUpdate()
    {
        // Callbacks may send, clear or restart while this walk is under way.
        for (var i = 0; i < m_RequsetList.Count;)
        {
            var request = m_RequsetList[i];
            if (request.www is not { IsDone: true } www)
            {
                i++;
                continue;
            }

            m_RequsetList.RemoveAt(i);
            if (!request.Quiet)
                DialogManager.HideProgress();
            if (www.IsNetworkError || www.Status != 200)
                ErrorProcess(request, www.IsNetworkError || www.Status == RequestTimeout);
            else
                Answer(request, www.Data);
        }

        if (m_Expired.Count > 0 && !m_Renewing)
            m_Renewing = ReqUpdateSession(OnRenewed, m_Expired.TrueForAll(r => r.Quiet));
        for (var i = 0; i < m_waiting.Count; i++)
        {
            var (path, send) = m_waiting[i];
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

        request.Token = NetworkUserInfo.Instance.UserToken;
        request.www = isGet
            ? new WebRequest(request.Url, headers: [("Cache-Control", "max-age=0, no-cache, no-store"), ("Pragma", "no-cache")])
            : new WebRequest(GetServerUrl(request.Cmd), request.Ver.ToString(), body, headers: (RequestIdHeader, request.Id));
        m_RequsetList.Add(request);

        if (request.Quiet)
            return true;
        if (request.ErrCount == 0)
            DialogManager.ShowProgress();
        else
            DialogManager.ShowProgress(TextTable.Localization("CONNECTION_TIME_OUT"));
        return true;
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

    private void ErrorProcess(SRequest request, bool Retry)
    {
        var www = request.www!;
        Logger.Warning($"WWW Err- {request.Ver}-{request.Cmd}: {www.Error}, {www.Status}");
        if (Retry && request.ErrCount < MostResends)
        {
            request.ErrCount++;
            if (Start(request))
                return;
        }

        if (request.Ver != EHttpVer.NONE)
            ShowFailure(www.Error, www.Status);
        Call(request, SRecv.Create(ERROR));
    }

    /// <summary>One box, however many requests fail.</summary>
    private void ShowFailure(string error, int status)
    {
        DialogManager.HideProgress();
        DialogManager.CloseWaitingDialog();
        if (IsLost)
            return;
        m_FailureBox = DialogManager.MessageIndirect($"{TextTable.Localization("CONNECTION_FAILED")}\nHttp Err: {error} - {status}", App.Restart);
    }

    private void UpdateSessionProcess(SRequest request)
    {
        if (request.Renewed)
        {
            ShowFailure("Session", EXPIRE_TOKEN);
            Call(request, SRecv.Create(ERROR));
        }
        else if (request.Token != NetworkUserInfo.Instance.UserToken)
        {
            // Another request has renewed the session while this one was under way.
            Replay(request);
        }
        else
        {
            m_Expired.Add(request);
        }
    }

    private void OnRenewed(IRecv result)
    {
        m_Renewing = false;
        SRequest[] waiting = [.. m_Expired];
        m_Expired.Clear();
        if (result.isSuccess)
        {
            foreach (var request in waiting)
                Replay(request);
            return;
        }

        // A renewal that got no answer has shown its own message.
        if (result is not SRecv { DataRtn: ERROR })
            ShowFailure("Session", EXPIRE_TOKEN);
        foreach (var request in waiting)
            Call(request, SRecv.Create(ERROR));
    }

    private void Replay(SRequest request)
    {
        request.Renewed = true;
        request.ErrCount = 0;
        if (!Start(request))
            Call(request, SRecv.Create(ERROR));
    }
}
