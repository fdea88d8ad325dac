using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Takes the toolkit's hint away with any touch.</summary>
public sealed class TooltipHelper : Component
{
    protected override void OnLateUpdate()
    {
        if (Tooltip.IsVisible && Pointer.AnyBegan)
            Tooltip.Hide();
    }
}
