namespace OVMod.UI;

/// <summary>The settings of device and account.</summary>
public partial class OptionDialog : Dialog;
