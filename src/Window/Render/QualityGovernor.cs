namespace OVMod.Window.Render;

/// <summary>
/// Keeps the game playable on weak machines: when picture after picture comes late, the scene is drawn with less effort,
/// then smaller. The interface stays sharp. It never goes back up by itself, which would only flicker.
/// </summary>
internal sealed class QualityGovernor
{
    private const double Late = 1 / 18.0;
    private const int Patience = 12;

    private static readonly (Quality Most, float Scale)[] s_steps =
        [(Quality.High, 1), (Quality.Middle, 1), (Quality.Low, 1), (Quality.Low, .75f), (Quality.Low, .55f), (Quality.Low, .4f)];

    private int m_step, m_late;

    public Quality Most => s_steps[m_step].Most;

    /// <summary>Share of the screen's pixels that the scene is drawn with, each way.</summary>
    public float Scale => s_steps[m_step].Scale;

    public void Reset() => (m_step, m_late) = (0, 0);

    /// <summary>True when drawing has to get simpler. A few late pictures are new shaders and models, many in a row a weak machine.</summary>
    public bool Tell(double seconds, Quality drawn)
    {
        m_late = seconds > Late ? m_late + (seconds > 4 * Late ? 3 : 1) : 0;
        if (m_late < Patience || m_step == s_steps.Length - 1)
            return false;
        m_late = 0;
        if (seconds > 10 * Late) // drawn without a graphics card: straight to what it can do
            m_step = Math.Max(m_step, Array.FindIndex(s_steps, step => step.Scale < 1) - 1);
        do
            m_step++;
        while (m_step < s_steps.Length - 1 && s_steps[m_step].Scale == 1 && s_steps[m_step].Most >= drawn);
        return true;
    }
}
