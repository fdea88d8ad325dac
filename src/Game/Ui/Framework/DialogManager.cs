using OVMod.Template;

namespace OVMod.UI;

/// <summary>Opens screens and message boxes by name.</summary>
public partial class DialogManager : SystemSingleton<DialogManager>
{
    /// <summary>The open dialog of a name, or a new one; null when it cannot be opened.</summary>
    public static T? Open<T>(string name, string? caption = null, Action? backHandler = null) where T : class => NotBuilt.Yet<T?>(null);

    /// <summary>A message box with the text of an id.</summary>
    public static void Message(string textId, Action? callback = null) => NotBuilt.Yet();

    /// <summary>A message box with a text that is ready to show.</summary>
    public static void MessageIndirect(string text, Action? callback = null) => NotBuilt.Yet();

    /// <summary>A short notice with the text of an id. While none can be shown it counts as closed, so that nobody waits for it.</summary>
    public static void Notice(string textId, Action? closeCallback = null)
    {
        NotBuilt.Yet();
        closeCallback?.Invoke();
    }

    /// <summary>A short notice with a text that is ready to show.</summary>
    public static void NoticeIndirect(string text) => NotBuilt.Yet();

    /// <summary>A question with a text that is ready to show. While none can be shown the answer is yes, a moment later.</summary>
    public static void OptionalMessageIndirect(string text, Action? positiveCallback, Action? negativeCallback = null)
    {
        NotBuilt.Yet();
        if (positiveCallback is not null && IsValidInstance)
            Instance!.Delay(1, positiveCallback);
    }

    /// <summary>Covers the screen, with the text of an id, until it is closed.</summary>
    public static void OpenWaitingDialog(string textId) => NotBuilt.Yet();

    public static void CloseWaitingDialog() => NotBuilt.Yet();

    /// <summary>Blocks input while a request is under way.</summary>
    public static void ShowProgress() => NotBuilt.Yet();

    public static void ShowProgress(string text) => NotBuilt.Yet();

    public static void HideProgress() => NotBuilt.Yet();
}
