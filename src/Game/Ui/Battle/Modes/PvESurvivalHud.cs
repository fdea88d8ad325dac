using OVMod.Field;

namespace OVMod.UI;

/// <summary>The HUD of the survival mode, with the number of the wave.</summary>
public sealed class PvESurvivalHud : PvEPlayHud
{
    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        ShowWave(0);
    }

    public override void OnPreparePhase(Phase phase)
    {
        base.OnPreparePhase(phase);
        ShowWave(phase.m_phaseId);
    }

    /// <summary>Does not restart the clock, which runs through all waves.</summary>
    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        if (phase.m_phaseId == 0 && m_playScene.OrNull()?.StageInfo is { LimitSeconds: > 0 } stage)
            ActivateTimer(stage.LimitSeconds);
    }

    private void ShowWave(int survived)
    {
        var waves = m_playScene.OrNull()?.PhaseController?.Phases.Count ?? 1;
        m_labelStageName.Print(TextTable.Format("SURVIVAL_WAVE", survived + 1, waves));
    }
}
