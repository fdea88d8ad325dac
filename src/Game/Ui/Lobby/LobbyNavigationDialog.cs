namespace OVMod.UI;

/// <summary>The bar that leads from the lobby to all other screens.</summary>
public partial class LobbyNavigationDialog : Dialog
{
    /// <summary>Closes the bar when there is one.</summary>
    public static void Invalidate() => NotBuilt.Yet();

    /// <summary>Folds the bar away; true when there was one and it was unfolded.</summary>
    public static bool Inactivate() => NotBuilt.Yet(false);

    /// <summary>Unfolds the bar again.</summary>
    public static void Activate() => NotBuilt.Yet();

    /// <summary>Leads to a page of the lobby, with the dialogs that shall stand open there.</summary>
    public static void OpenPage(string page, string[]? dialogs) => NotBuilt.Yet();
}
