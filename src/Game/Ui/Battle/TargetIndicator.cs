namespace OVMod.UI;

/// <summary>The mark over a target.</summary>
public partial class TargetIndicator : Floating;
