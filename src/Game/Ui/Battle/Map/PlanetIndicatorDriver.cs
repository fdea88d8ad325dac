namespace OVMod.UI;

/// <summary>Marks of stages on a planet.</summary>
public partial class PlanetIndicatorDriver : FloatingDriver<PlanetIndicatorDriver, PlanetIndicator>;
