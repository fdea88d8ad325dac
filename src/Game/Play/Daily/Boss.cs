namespace OVMod.Scene;

/// <summary>The boss hunt. The player wins when the stage's boss dies.</summary>
public sealed class Boss : DailyMode
{
    protected override EDAILY_MODES Mode => EDAILY_MODES.BOSS;
    protected override string ReportEvent => "boss_clear";

    protected override bool EndsWithBoss => true;
}
