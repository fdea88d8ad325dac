/*
 * Binds the floating driver to target indicators; Activate may return null, so callers must check.
 */
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Marks over targets.</summary>
public partial class TargetIndicatorDriver : FloatingDriver<TargetIndicatorDriver, TargetIndicator>
{
    public TargetIndicator? Activate(Actor actor, Actor target) => NotBuilt.Yet<TargetIndicator?>(null);
}
