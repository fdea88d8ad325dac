/*
 * Supplies the survival mode's values to the daily battle, counts its stage start and fades the
 * picture in.
 */
using OVMod.Entity;

namespace OVMod.Scene;

/// <summary>The survival mode: waves of enemies without a pause.</summary>
public sealed class Survival : DailyMode
{
    protected override EDAILY_MODES Mode => EDAILY_MODES.SURVIVAL;

    protected override string ReportEvent => "survival_clear";

    protected override bool InitializeLevel()
    {
        // Without stage data the start goes uncounted, but the level still initialises.
        if (StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_START(stage);
        return base.InitializeLevel();
    }

    protected override void OnActiveSpecifiedActor(Actor actor)
    {
        base.OnActiveSpecifiedActor(actor);
        OVFadeController.FadeIn(0.3f);
    }
}
