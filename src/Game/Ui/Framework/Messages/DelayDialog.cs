/*
 * Counts the time left down in OnLateUpdate and draws it as a bar. Set starts the count and hands
 * the callback to the dialog's close callbacks, so Close at the end leads to it.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a time bar for a given duration; then the screen fades in and the callback runs.</summary>
public class DelayDialog : Dialog
{
    private const float FadeSeconds = 0.5f;

    private ProgressBar? m_timeSlider;
    private float m_duration, m_curValue;
    private bool m_isIncreasType = true;

    public void Set(float duration, Action? callback, bool isIncreasType)
    {
        m_duration = m_curValue = duration;
        m_isIncreasType = isIncreasType;
        AddCloseCallback(callback);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // Skips the frames before Set and after the end, so the fade and Close happen once. It
        // also keeps a duration of 0 from reaching the division below.
        if (m_curValue <= 0)
            return;
        m_curValue -= GameTime.Delta;
        if (m_curValue <= 0)
        {
            // Cut to 0 so that the last fill is exactly 1 or 0. With 1 of 4 seconds left, a rising
            // bar stands at 0.75 and a falling one at 0.25.
            m_curValue = 0;
            OVFadeController.FadeIn(FadeSeconds);
            Close();
        }
        m_timeSlider.Fill(m_isIncreasType ? 1 - m_curValue / m_duration : m_curValue / m_duration);
    }
}
