using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>Survival: which wave it is, and how many there are.</summary>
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

    /// <summary>One clock runs through all waves.</summary>
    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        if (phase.m_phaseId == 0 && m_playScene.OrNull()?.StageInfo is { LimitSeconds: > 0 } stage)
            ActivateTimer(stage.LimitSeconds);
    }

    private void ShowWave(int survived)
    {
        var waves = m_playScene.OrNull()?.PhaseController?.Phases.Count ?? 1;
        m_labelStage.Print(Utils.SafeFormat(TextTable.Localization("SURVIVAL_WAVE"), survived + 1, waves));
    }
}

/// <summary>A robbery: gold and kills run up as they come.</summary>
public sealed class PvERobHud : PvEPlayHud
{
    /// <summary>The share of what is missing that a counter makes up in a second.</summary>
    private const float Pace = 10;

    private Label? m_gamePointsLabel, m_killPointsLabel;
    private float m_curGamePoints, m_curKillPoints;

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_playScene.OrNull() is not Scene.Rob rob)
            return;
        Count(m_gamePointsLabel, ref m_curGamePoints, rob.AcquiredGamePoints);
        Count(m_killPointsLabel, ref m_curKillPoints, rob.KillCounts);
    }

    private static void Count(Label? label, ref float shown, int goal)
    {
        shown = Math.Min(goal, float.Lerp(shown, goal, Math.Min(1, GameTime.Delta * Pace)));
        label.PrintNumber((long)MathF.Round(shown));
    }
}
