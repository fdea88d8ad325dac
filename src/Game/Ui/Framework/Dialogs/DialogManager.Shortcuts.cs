using OVMod.Engine.Templates;

namespace OVMod.UI;

/// <summary>Opens common dialogs in one call. A method takes a text id, or the finished text if its name contains "Indirect".</summary>
public partial class DialogManager
{
    private AudioClip? m_refusalClip;
    private NodeTemplate? m_messageBoxPrefab, m_optionalBoxPrefab, m_noticePrefab, m_startDialogPrefab, m_webViewPrefab, m_systemWaitingPrefab,
        m_systemLoadingPrefab, m_systemOptionPrefab, m_termsDialogPrefab, m_updateDialogPrefab, m_progressDialogPrefab, m_maintenanceDialogPrefab;

    private static T? OpenOwn<T>(Func<DialogManager, NodeTemplate?> template) where T : class =>
        IsValidInstance && template(Instance!) is { } own ? Open<T>(own, own.RootName) : null;

    // ---------- questions ----------

    /// <summary>Opens nothing while the message about a lost connection is shown. That message gives the real reason, and the game restarts from it.</summary>
    private static T? OpenUnlessLost<T>(Func<DialogManager, NodeTemplate?> template) where T : class =>
        Network.HttpNetworkManager.IsLost ? null : OpenOwn<T>(template);

    public static void Message(string textId, Action? callback = null) => OpenUnlessLost<MessageBox>(m => m.m_messageBoxPrefab)?.SetMessage(textId, callback);

    public static MessageBox? MessageIndirect(string text, Action? callback = null)
    {
        var box = OpenUnlessLost<MessageBox>(m => m.m_messageBoxPrefab);
        box?.SetMessageIndirect(text, callback);
        return box;
    }

    public static OptionalMessageBox? OptionalMessage(string textId, Action? positiveCallback, Action? negativeCallback = null) =>
        OptionalMessageIndirect(TextTable.Localization(textId), positiveCallback, negativeCallback);

    public static OptionalMessageBox? OptionalMessageIndirect(string text, Action? positiveCallback, Action? negativeCallback = null)
    {
        var box = OpenUnlessLost<OptionalMessageBox>(m => m.m_optionalBoxPrefab);
        box?.SetMessageIndirect(text, positiveCallback, negativeCallback);
        return box;
    }

    /// <summary>
    /// Asks a question with two named answers. The back key chooses neither, because the second answer costs the player
    /// something. Returns false when the box could not be opened.
    /// </summary>
    public static bool Choice(string text, string positiveId, string negativeId, Action positiveCallback, Action negativeCallback)
    {
        if (OpenUnlessLost<OptionalMessageBox>(m => m.m_optionalBoxPrefab) is not { } box)
            return false;
        box.NameAnswers(positiveId, negativeId);
        box.RequireAnswer();
        box.SetMessageIndirect(text, positiveCallback, negativeCallback);
        return true;
    }

    /// <summary>Asks a question with up to three answers. An answer without a text is hidden; one without a handler is shown but cannot be chosen.</summary>
    public static void OptionalMessageEx(string msg, string? buttonText0, string? buttonText1, string? buttonText2,
        Action? buttonHandler0, Action? buttonHandler1, Action? buttonHandler2, Action? closeButtonHandler) =>
        Open<OptionalMessageBoxEx>("OPTIONAL_MESSAGE_BOX_EX")?.SetMessage(
            msg, buttonText0, buttonText1, buttonText2, buttonHandler0, buttonHandler1, buttonHandler2, closeButtonHandler);

    /// <summary>Asks a question and shows what a yes costs.</summary>
    public static void ConsumeMessage(string textId, EPOINT_TYPE type, double value, Action? positiveCallback, Action? negativeCallback = null) =>
        ConsumeMessageIndirect(TextTable.Localization(textId), type, value, positiveCallback, negativeCallback);

    public static void ConsumeMessageIndirect(string text, EPOINT_TYPE type, double value, Action? positiveCallback, Action? negativeCallback = null) =>
        OpenConsume(text, positiveCallback, negativeCallback)?.SetCost(type, value);

    public static void ConsumeMessage(string textId, ETICKET_TYPE type, double value, Action? positiveCallback, Action? negativeCallback = null) =>
        ConsumeMessageIndirect(TextTable.Localization(textId), type, value, positiveCallback, negativeCallback);

    public static void ConsumeMessageIndirect(string text, ETICKET_TYPE type, double value, Action? positiveCallback, Action? negativeCallback = null) =>
        OpenConsume(text, positiveCallback, negativeCallback)?.SetCost(type, value);

    public static void ConsumeMessageIndirect(string text, Data.Item item, double value, Action? positiveCallback, Action? negativeCallback = null) =>
        OpenConsume(text, positiveCallback, negativeCallback)?.SetCost(item, value);

    private static ConsumeMessageBox? OpenConsume(string text, Action? positiveCallback, Action? negativeCallback)
    {
        var box = Open<ConsumeMessageBox>("CONSUME_MESSAGE_BOX");
        box?.SetMessageIndirect(text, positiveCallback, negativeCallback);
        return box;
    }

    // ---------- notices ----------

    /// <summary>Shows a short notice. If it cannot be shown, the callback runs at once, so that nothing waits for it in vain.</summary>
    public static void Notice(string textId, Action? closeCallback = null) => NoticeIndirect(TextTable.Localization(textId), closeCallback);

    public static void Notice(string textId, Action? closeCallback, params object?[] paramArray) =>
        NoticeIndirect(paramArray.Length > 0 ? TextTable.Format(textId, paramArray) : TextTable.Localization(textId), closeCallback);

    /// <summary>Shows a notice and plays the sound of a refusal.</summary>
    public static void Refusal(string textId)
    {
        Audio.Manager.Instance?.PlayUISfx(Instance?.m_refusalClip);
        Notice(textId);
    }

    public static void NoticeIndirect(string text, Action? closeCallback = null)
    {
        if (OpenUnlessLost<Notice>(m => m.m_noticePrefab) is not { } notice)
        {
            closeCallback?.Invoke();
            return;
        }
        notice.SetMessageIndirect(text);
        notice.AddCloseCallback(closeCallback);
    }

    /// <summary>Shows a banner for the given seconds. It replaces the banner that is shown.</summary>
    public static void Notification(string textId, float duration) => Open<Notification>("NOTIFICATION")?.SetNoti(textId, duration);

    public static void NotificationIndirect(string text, float duration) => Open<Notification>("NOTIFICATION")?.SetNotiIndirect(text, duration);

    public static void CloseNotification() => Instance.OrNull()?.GetDialog("NOTIFICATION")?.Close();

    /// <summary>Shows a banner with a countdown. The {0} in its text stands for the seconds that are left.</summary>
    public static void NotiViweTime(string textId, float duration) => Open<Notification>("NOTIFICATION")?.SetNotiViweTime(textId, duration);

    public static void NotiIndirectViweTime(string text, float duration) => Open<Notification>("NOTIFICATION")?.SetNotiIndirectViweTime(text, duration);

    // ---------- covers ----------

    public static WaitingDialog? OpenWaitingDialog() => WaitingDialog.Instance ?? OpenUnlessLost<WaitingDialog>(m => m.m_systemWaitingPrefab);

    /// <summary>Covers the screen and shows a text until <see cref="CloseWaitingDialog"/>.</summary>
    public static void OpenWaitingDialog(string textId) => OpenWaitingDialog()?.Show(textId);

    public static void OpenWaitingIndirectDialog(string text) => OpenWaitingDialog()?.ShowIndirect(text);

    public static void CloseWaitingDialog() => WaitingDialog.Instance?.Close();

    /// <summary>Blocks input while a request is under way.</summary>
    public static void ShowProgress() => OpenProgress();

    /// <summary>Shows the progress cover with a text; an open cover keeps its own.</summary>
    public static void ShowProgress(string text) => OpenProgress()?.SetText(text);

    public static void ShowProgress(string text, float startDelay)
    {
        if (OpenProgress() is not { } progress)
            return;
        progress.SetText(text);
        progress.StartDelay(startDelay);
    }

    public static void HideProgress() => ProgressDialog.Instance?.Close();

    private static ProgressDialog? OpenProgress() => ProgressDialog.IsVisible ? null : OpenUnlessLost<ProgressDialog>(m => m.m_progressDialogPrefab);

    // ---------- from the start to the lobby ----------

    public static StartDialog? OpenStartDialog() => OpenOwn<StartDialog>(m => m.m_startDialogPrefab);

    public static LoadAssetsDialog? SystemLoadingDialog() => OpenOwn<LoadAssetsDialog>(m => m.m_systemLoadingPrefab);

    public static TermsAndConditionsDialog? OpenTermsDialog() => OpenOwn<TermsAndConditionsDialog>(m => m.m_termsDialogPrefab);

    public static UpdateDialog? OpenUpdateDialog() => OpenOwn<UpdateDialog>(m => m.m_updateDialogPrefab);

    public static MaintenanceDialog? OpenMaintenanceDialog(string message)
    {
        var dialog = OpenOwn<MaintenanceDialog>(m => m.m_maintenanceDialogPrefab);
        dialog?.SetInfo(message);
        return dialog;
    }

    public static void OpenOption() => OpenOwn<OptionDialog>(m => m.m_systemOptionPrefab);

    /// <summary>Shows a web page inside the game.</summary>
    public static void OpenWeb(string caption, string? url, Action? callback = null) => OpenOwn<WebViewDialog>(m => m.m_webViewPrefab)?.SetUrl(caption, url, callback);

    /// <summary>Shows a page that comes with the game.</summary>
    public static void OpenLocalWeb(string caption, string filePath, Action? callback = null) => OpenWeb(caption, WebViewDialog.LocalAddress(filePath), callback);
}
