namespace OVMod.UI;

/// <summary>The bar that leads from the lobby to all other screens.</summary>
public partial class LobbyNavigationDialog : Dialog
{
    /// <summary>Closes the bar when there is one.</summary>
    public static void Invalidate() => NotBuilt.Yet();
}
