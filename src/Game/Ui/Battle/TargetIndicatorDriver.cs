namespace OVMod.UI;

/// <summary>Marks over targets.</summary>
public partial class TargetIndicatorDriver : FloatingDriver<TargetIndicatorDriver, TargetIndicator>;
