using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The HUD of a robbery, with counters for gold and kills.</summary>
public sealed class PvERobHud : PvEPlayHud
{
    /// <summary>How fast a counter follows: the share of the difference that it covers in a second.</summary>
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
