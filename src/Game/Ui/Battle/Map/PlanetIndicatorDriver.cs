namespace OVMod.UI;

/// <summary>Shows the marks of the stages on a planet.</summary>
public class PlanetIndicatorDriver : FloatingDriver<PlanetIndicatorDriver, PlanetIndicator>
{
    public PlanetIndicator? Activate(PlanetPointer point, Action? callback)
    {
        var indicator = Activate();
        indicator?.Activate(point, callback);
        return indicator;
    }
}
