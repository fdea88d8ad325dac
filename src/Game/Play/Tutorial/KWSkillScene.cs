using OVMod.Field;

namespace OVMod.Scene;

/// <summary>The proving ground, where one unit tries its weapons and techniques on targets that cannot die.</summary>
public sealed class KWSkillScene : Adventure
{
    public override string SceneName => "Skill";

    public override void OnStartPhase(Phase phase)
    {
        foreach (var target in phase.Enemies)
            target.IsSimulating = true;
        base.OnStartPhase(phase);
    }

    protected override void OnCreate()
    {
        Stage = null;
        base.OnCreate();
        Stats.Booster.ResetSystem();
    }

    protected override void ReportPlayResult(ERESULT_TYPE result) => NextScene();
}
