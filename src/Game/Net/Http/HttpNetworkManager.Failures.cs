using HttpRecvData;
using OVMod.UI;

namespace OVMod.Network;

// What happens to a request that got no usable answer, and what the player is told.
public partial class HttpNetworkManager
{
    /// <summary>The HTTP status with which a server says that it cannot write its state.</summary>
    public const int InsufficientStorage = 507;

    private MessageBox? m_failureBox;

    /// <summary>Tells of a failure after the results under way are saved or given up, since that message leads to a restart.</summary>
    private Action? m_untold;

    /// <summary>The open message about a failed connection. Closing it restarts the game.</summary>
    public static MessageBox? LostMessage => IsValidInstance ? Instance!.m_failureBox.OrNull() : null;

    /// <summary>True while that message is open. Nothing is sent then, since the answer would come too late.</summary>
    public static bool IsLost => LostMessage is not null;

    /// <summary>True when the player is told of a failed connection, or will be as soon as a result is saved.</summary>
    public static bool HasFailed => IsLost || IsValidInstance && Instance!.m_untold is not null;

    private static bool IsBattleReport(SRequest request) => (request.Ver, request.Cmd)
        is (EHttpVer.DELETE, Cmd_PveStage or Cmd_PvpStage) or (_, Cmd_EndDailyMode or Cmd_RvrEndTeamPlay or Cmd_RvrEndShipBattle or Cmd_SgwBattleEnd);

    /// <summary>True when the request saves something that the player has earned and a restart would lose.</summary>
    private static bool SavesResult(SRequest request) => IsBattleReport(request) || request is { Ver: EHttpVer.PUT, Cmd: Cmd_Tutorial };

    private bool IsSavingResult => m_requestList.Exists(SavesResult) || m_expired.Exists(SavesResult);

    private void ErrorProcess(SRequest request, bool Retry, string error)
    {
        var status = request.www!.Status;
        Logger.Warning($"WWW Err- {request.Ver}-{request.Cmd}: {error}, {status}");
        if (!Retry || request.ErrCount >= s_resendPauses.Length)
        {
            Fail(request, error, status);
            return;
        }
        request.ResendAt = GameTime.RealNow + s_resendPauses[request.ErrCount++];
        Hold(request);
        ShowProgress(request);
    }

    private void Fail(SRequest request, string error, int status)
    {
        if (request.Quiet)
        {
            m_quietStatus = status;
            Call(request, SRecv.Create(ERROR));
        }
        else if (SavesResult(request) && status != EXPIRE_TOKEN) // nothing can be saved any more when the session has ended
            OfferResend(request, status == InsufficientStorage ? "RESULT_NO_STORAGE" : "RESULT_NOT_SAVED", GiveUp);
        else
            GiveUp();

        void GiveUp()
        {
            ShowFailure(error, status);
            Call(request, SRecv.Create(ERROR));
        }
    }

    /// <summary>Lets the player send a result again. It keeps its request id, so the server pays it once.</summary>
    private void OfferResend(SRequest request, string textId, Action giveUp)
    {
        DialogManager.HideProgress();
        Hold(request);
        var isAsked = DialogManager.Choice(TextTable.Localization(textId), "SEND_AGAIN", "GIVE_UP", () =>
        {
            Boot.Settings?.RestartServer?.Invoke(); // the game's own server may have been given up, as on a full disk
            (request.ErrCount, request.Renewed, request.ResendAt) = (0, false, 0);
        }, GiveUp);
        if (!isAsked)
            GiveUp();

        void GiveUp()
        {
            if (m_requestList.Remove(request))
                giveUp();
        }
    }

    /// <summary>Keeps a request without sending it. Its path stays busy meanwhile.</summary>
    private void Hold(SRequest request)
    {
        request.www = null;
        m_requestList.Add(request);
    }

    /// <summary>Tells the player of a failure, in one box however many requests fail.</summary>
    private void ShowFailure(string error, int status)
    {
        DialogManager.HideProgress();
        DialogManager.CloseWaitingDialog();
        if (IsLost)
            return;
        if (IsSavingResult)
        {
            m_untold ??= () => ShowFailure(error, status);
            return;
        }
        var reason = Boot.Settings?.ServerFault() ?? TextTable.Localization(status switch
        {
            InsufficientStorage => "SERVER_NO_STORAGE",
            EXPIRE_TOKEN => "SESSION_ENDED",
            200 or >= 500 => "SERVER_FAILED", // it has answered, and nobody could use the answer
            _ => "CONNECTION_FAILED",
        });
        // The last line is for support. Its no-break spaces keep the status from standing alone in a line.
        m_failureBox = DialogManager.MessageIndirect(
            $"{reason} {TextTable.Localization("BACK_TO_TITLE")}\nHttp Err: {error.TrimEnd('.')}\u00a0-\u00a0{status}", App.Restart);
    }
}
