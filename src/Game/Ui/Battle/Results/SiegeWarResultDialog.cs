namespace OVMod.UI;

/// <summary>The end of a battle for a planet.</summary>
public partial class SiegeWarResultDialog : Dialog;
