using OVMod.Engine.Ui;

namespace OVMod.UI;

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
