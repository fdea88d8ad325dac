using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Marks over targets.</summary>
public class TargetIndicatorDriver : FloatingDriver<TargetIndicatorDriver, TargetIndicator>
{
    /// <summary>Without an owner the mark tells no distance.</summary>
    public TargetIndicator? Activate(Actor? owner, Actor target)
    {
        var mark = Activate();
        mark?.Activate(owner, target);
        return mark;
    }
}
