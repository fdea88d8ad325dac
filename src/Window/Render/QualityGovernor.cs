namespace OVMod.Window.Render;

/// <summary>
/// Keeps the game playable on weak machines: when picture after picture comes late, the scene is drawn with less effort,
/// then smaller. The interface stays sharp. Within one scene and size it never goes back up, which would only flicker.
/// </summary>
internal sealed class QualityGovernor
{
    private const double Late = 1 / 18.0;

    /// <summary>So many late pictures in a row, over so many seconds, mean a weak machine. Fewer are new shaders, or another program's load.</summary>
    private const int PatientPictures = 4, PatientSeconds = 3;

    private static readonly (Quality Most, float Scale)[] s_steps =
        [(Quality.High, 1), (Quality.Middle, 1), (Quality.Low, 1), (Quality.Low, .75f), (Quality.Low, .55f), (Quality.Low, .4f)];

    private int m_step, m_late;
    private double m_lateSeconds;

    public Quality Most => s_steps[m_step].Most;

    /// <summary>Share of the screen's pixels that the scene is drawn with, each way.</summary>
    public float Scale => s_steps[m_step].Scale;

    public void Reset() => (m_step, m_late, m_lateSeconds) = (0, 0, 0);

    /// <summary>True when drawing has to get simpler.</summary>
    public bool Tell(double seconds, Quality drawn)
    {
        (m_late, m_lateSeconds) = seconds > Late ? (m_late + 1, m_lateSeconds + Math.Min(seconds, 1)) : (0, 0);
        if (m_late < PatientPictures || m_lateSeconds < PatientSeconds || m_step == s_steps.Length - 1)
            return false;
        (m_late, m_lateSeconds) = (0, 0);
        if (seconds > 10 * Late) // drawn without a graphics card: straight to what it can do
            m_step = Math.Max(m_step, Array.FindIndex(s_steps, step => step.Scale < 1) - 1);
        do
            m_step++;
        while (m_step < s_steps.Length - 1 && s_steps[m_step].Scale == 1 && s_steps[m_step].Most >= drawn);
        return true;
    }
}
