namespace OVMod.UI;

/// <summary>The screens between the program's start and the lobby, each from a template of its own.</summary>
public partial class DialogManager
{
    /// <summary>Off, the back key is swallowed, as while a scene loads.</summary>
    public bool EnableBackProcess { get; set; } = true;

    public static Dialog? Open(string name, string? caption = null, Action? backHandler = null) => Open<Dialog>(name, caption, backHandler);

    public static bool IsOpen(string name) => NotBuilt.Yet(false);

    /// <summary>A question with the text of an id.</summary>
    public static void OptionalMessage(string textId, Action? positiveCallback, Action? negativeCallback = null) => NotBuilt.Yet();

    public static MaintenanceDialog? OpenMaintenanceDialog(string message) => NotBuilt.Yet<MaintenanceDialog?>(null);

    public static StartDialog? OpenStartDialog() => NotBuilt.Yet<StartDialog?>(null);

    public static TermsAndConditionsDialog? OpenTermsDialog() => NotBuilt.Yet<TermsAndConditionsDialog?>(null);

    public static UpdateDialog? OpenUpdateDialog() => NotBuilt.Yet<UpdateDialog?>(null);

    public static LoadAssetsDialog? SystemLoadingDialog() => NotBuilt.Yet<LoadAssetsDialog?>(null);

    /// <summary>Opens the dialog that another screen has reserved for the lobby, once.</summary>
    public bool OpenReservedDialog() => NotBuilt.Yet(false);

    /// <summary>Gives the back key to whoever is in front; true when it was used up.</summary>
    public bool BackKeyProcessing() => NotBuilt.Yet(false);
}
