namespace OVMod.UI;

/// <summary>The store for money and game currency.</summary>
public partial class MainStoreDialog : Dialog
{
    /// <summary>The lobby shall open the store as soon as it stands.</summary>
    public static bool IsReserved { get; set; }

    /// <summary>Refreshes the products, then opens the store on a category. The callback gets the dialog, or none.</summary>
    public static void Open(string? category, Action<MainStoreDialog?>? callback)
    {
        NotBuilt.Yet();
        callback?.Invoke(null);
    }

    public static void Open(EPOINT_TYPE type, Action<MainStoreDialog?>? callback) =>
        Open(type switch { EPOINT_TYPE.GAME_POINTS => "GOLD", EPOINT_TYPE.CASH_POINTS => "CASH", _ => null }, null);
}
