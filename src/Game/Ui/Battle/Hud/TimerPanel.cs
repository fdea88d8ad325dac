/*
 * Counts down from a number of seconds and calls back once when they are used up. Activate sets
 * the duration and opens the panel; OnLateUpdate then takes off the frame time and refreshes bar
 * and label until zero.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a countdown. It rests while a boss is presented.</summary>
public class TimerPanel : Panel
{
    private Label? m_timeLabel;
    private ProgressBar? m_timeProgress;
    private float m_maxDuration, m_curDuration;
    private int m_shownSeconds = -1;
    private Action? m_overCallback;

    public void Activate(int seconds, Action? overCallback)
    {
        Node.SetActive(true);
        m_overCallback = overCallback;
        m_maxDuration = m_curDuration = seconds;
        UpdateTimeInfo();
        Open();
    }

    public void Inactivate() => Close();

    protected override void OnLateUpdate()
    {
        if (m_curDuration <= 0 || Scene.Play.Instance.OrNull() is { CurStateName: "camera" })
            return;
        m_curDuration = Math.Max(0, m_curDuration - GameTime.Delta);
        UpdateTimeInfo();
        if (m_curDuration > 0)
            return;
        // The field is emptied before the call, so a callback that starts the next countdown keeps
        // its own new callback.
        var over = m_overCallback;
        m_overCallback = null;
        over?.Invoke();
    }

    public void UpdateTimeInfo()
    {
        if (m_timeProgress.Alive() && m_maxDuration > 0)
            m_timeProgress.Value = m_curDuration / m_maxDuration;
        // Fractions are cut off: 90.7 seconds show as 01:30, and the last part second as 00:00.
        var seconds = (int)m_curDuration;
        if (seconds == m_shownSeconds || !m_timeLabel.Alive())
            return;
        m_shownSeconds = seconds;
        m_timeLabel.SetNumbers("{0:00}:{1:00}", seconds / 60, seconds % 60);
    }
}
