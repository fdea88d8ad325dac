using OVMod.Entity;
using OVMod.Template;

namespace OVMod.UI;

/// <summary>Life bars above units, one kind for each layer.</summary>
public partial class FloatingStatusBarDriver : Singleton<FloatingStatusBarDriver>
{
    public FloatingStatusBar? Activate(Actor actor, Vector3 offset) => NotBuilt.Yet<FloatingStatusBar?>(null);

    public void Release(FloatingStatusBar bar) => NotBuilt.Yet();
}

public partial class FloatingStatusBar : Component
{
    /// <summary>Shows the mark of the computer's realm.</summary>
    public bool IsGauss { get; set; }
}
