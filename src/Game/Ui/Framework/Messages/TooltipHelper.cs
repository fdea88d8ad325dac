using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Hides the tooltip at any touch.</summary>
public sealed class TooltipHelper : Component
{
    protected override void OnLateUpdate()
    {
        if (Tooltip.IsVisible && Pointer.AnyBegan)
            Tooltip.Hide();
    }
}
