namespace OVMod.Window.Render;

/// <summary>
/// Keeps the game playable on weak machines. When many frames in a row are late, the scene is drawn with a lower quality,
/// then at a lower resolution; widgets stay sharp. The quality does not rise again in the same scene, because it would keep
/// changing.
/// </summary>
internal sealed class QualityGovernor
{
    private const double Late = 1 / 18.0;

    /// <summary>
    /// The number of late frames in a row, and their seconds, that mean a weak machine. Shorter delays come from new shaders
    /// or other programs.
    /// </summary>
    private const int PatientPictures = 4, PatientSeconds = 3;

    private static readonly (Quality Most, float Scale)[] s_steps =
        [(Quality.High, 1), (Quality.Middle, 1), (Quality.Low, 1), (Quality.Low, .75f), (Quality.Low, .5f)];

    private int m_step, m_late;
    private double m_lateSeconds;

    /// <summary>True to begin each scene with the last step, on a machine that is known to need it.</summary>
    public bool StartsLow { get; set; }

    public Quality Most => s_steps[m_step].Most;

    /// <summary>The share of the screen's width and height at which the scene is drawn.</summary>
    public float Scale => s_steps[m_step].Scale;

    public void Reset() => GoTo(StartsLow ? s_steps.Length - 1 : 0);

    public void GoToBest() => GoTo(0);

    private void GoTo(int step) => (m_step, m_late, m_lateSeconds) = (step, 0, 0);

    /// <summary>Takes the duration of a frame. Returns true when the quality must be lowered.</summary>
    public bool Tell(double seconds, Quality drawn)
    {
        (m_late, m_lateSeconds) = seconds > Late ? (m_late + 1, m_lateSeconds + Math.Min(seconds, 1)) : (0, 0);
        if (m_late < PatientPictures || m_lateSeconds < PatientSeconds || m_step == s_steps.Length - 1)
            return false;
        (m_late, m_lateSeconds) = (0, 0);
        if (seconds > 10 * Late) // without a graphics card, go straight to the lowest level
            m_step = Math.Max(m_step, Array.FindIndex(s_steps, step => step.Scale < 1) - 1);
        do
            m_step++;
        while (m_step < s_steps.Length - 1 && s_steps[m_step].Scale == 1 && s_steps[m_step].Most >= drawn);
        return true;
    }
}
