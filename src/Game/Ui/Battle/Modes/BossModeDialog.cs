namespace OVMod.UI;

/// <summary>The episodes of the boss hunt.</summary>
public sealed class BossModeDialog : DailyModeDialog
{
    protected override EDAILY_MODES Mode => EDAILY_MODES.BOSS;
}
