namespace OVMod.UI;

/// <summary>Sells tickets of one kind.</summary>
public partial class TicketStoreDialog : StoreBaseDialog
{
    public static TicketStoreDialog? Open(ETICKET_TYPE type) => NotBuilt.Yet<TicketStoreDialog?>(null);
}
