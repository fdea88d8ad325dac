namespace OVMod.UI;

/// <summary>The episodes of the break-through.</summary>
public sealed class BreakThroughModeDialog : DailyModeDialog
{
    protected override EDAILY_MODES Mode => EDAILY_MODES.BREAK_THROUGH;
}
