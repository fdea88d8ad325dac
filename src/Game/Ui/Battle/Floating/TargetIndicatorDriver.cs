using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Shows marks above targets.</summary>
public class TargetIndicatorDriver : FloatingDriver<TargetIndicatorDriver, TargetIndicator>
{
    /// <summary>Marks a target. Without an owner the mark shows no distance.</summary>
    public TargetIndicator? Activate(Actor? owner, Actor target)
    {
        var mark = Activate();
        mark?.Activate(owner, target);
        return mark;
    }
}
