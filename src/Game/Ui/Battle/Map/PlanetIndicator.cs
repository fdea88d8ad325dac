using OVMod.Data;

namespace OVMod.UI;

/// <summary>The mark of one stage.</summary>
public partial class PlanetIndicator : Floating
{
    /// <summary>None on an empty mark.</summary>
    public Stage? Stage { get; private set; }
}
