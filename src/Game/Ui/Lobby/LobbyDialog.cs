namespace OVMod.UI;

/// <summary>The lobby's own screen.</summary>
public partial class LobbyDialog : Dialog;
