namespace OVMod.UI;

/// <summary>The episodes of the survival mode.</summary>
public sealed class SurvivalModeDialog : DailyModeDialog
{
    protected override EDAILY_MODES Mode => EDAILY_MODES.SURVIVAL;
}
