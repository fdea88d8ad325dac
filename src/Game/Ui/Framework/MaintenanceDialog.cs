namespace OVMod.UI;

/// <summary>Tells why nobody can play now.</summary>
public partial class MaintenanceDialog : Dialog;
