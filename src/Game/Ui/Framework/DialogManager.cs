namespace OVMod.UI;

/// <summary>Opens screens and message boxes by name.</summary>
public partial class DialogManager
{
    /// <summary>A message box with the text of an id.</summary>
    public static void Message(string textId, Action? callback = null) => NotBuilt.Yet();

    /// <summary>A short notice with the text of an id.</summary>
    public static void Notice(string textId, Action? closeCallback = null) => NotBuilt.Yet();

    /// <summary>A question with a text that is ready to show.</summary>
    public static void OptionalMessageIndirect(string text, Action? positiveCallback, Action? negativeCallback = null) => NotBuilt.Yet();
}
