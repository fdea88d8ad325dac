using OVMod.Template;

namespace OVMod.UI;

public partial class DialogManager : SystemSingleton<DialogManager>
{
    /// <summary>A message box with a text that is ready to show.</summary>
    public static void MessageIndirect(string message, Action? callback = null) => NotBuilt.Yet();

    /// <summary>Covers the screen, with the text of an id, until it is closed.</summary>
    public static void OpenWaitingDialog(string message) => NotBuilt.Yet();

    public static void CloseWaitingDialog() => NotBuilt.Yet();

    /// <summary>Blocks input while a request is under way.</summary>
    public static void ShowProgress() => NotBuilt.Yet();

    public static void ShowProgress(string str) => NotBuilt.Yet();

    public static void HideProgress() => NotBuilt.Yet();
}
