using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Counts down to a time on the server's clock, as a text and a bar. The callback runs once, at the end.</summary>
public sealed class RemainedTimeDisplayer : Component
{
    private Sprite? m_timeSprite;
    private ProgressBar? m_timeSlider;
    private Label? m_timeLabel;
    private bool m_useFormatedLabel, m_reverse;
    private string m_timeFormatText = "";
    private DateTime m_targetDateTime;
    private double m_duration;
    private Action? m_callback;

    public void SetInfo(string targetDateTime, double duration, Action? callback) => Begin(UCTime.Parse(targetDateTime), duration, callback);

    public void SetInfo(double duration, Action? callback) => Begin(UCTime.AfterSeconds(duration), duration, callback);

    /// <summary>Updates the text and the bar. Returns true while there is time left.</summary>
    public bool UpdateInfo()
    {
        var remained = (m_targetDateTime - UCTime.Now).TotalSeconds;
        if (remained > 0)
        {
            if (m_timeLabel.Alive())
            {
                m_timeLabel.Node.SetActive(true);
                m_timeLabel.Text = m_useFormatedLabel && m_timeFormatText.Length > 0
                    ? TextTable.Format(m_timeFormatText, remained)
                    : TextTable.MakeTimeText(remained);
            }
            var share = (float)(remained / m_duration);
            ShowShare(m_reverse ? 1 - share : share);
            return true;
        }
        m_timeLabel.Reveal(false);
        ShowShare(m_reverse ? 1 : 0);
        var callback = m_callback;
        m_callback = null;
        callback?.Invoke();
        return false;
    }

    protected override void OnCreate() => Enabled = m_targetDateTime != default;

    protected override void OnLateUpdate() => Run();

    private void Begin(DateTime target, double duration, Action? callback)
    {
        (m_targetDateTime, m_duration, m_callback) = (target, duration, callback);
        Run();
    }

    /// <summary>Updates the countdown and disables the component at the end, unless the callback has started a new countdown.</summary>
    private void Run()
    {
        var target = m_targetDateTime;
        var isRunning = UpdateInfo();
        if (target == m_targetDateTime)
            Enabled = isRunning;
    }

    private void ShowShare(float share)
    {
        m_timeSlider.Fill(share);
        if (m_timeSprite.Alive())
            m_timeSprite.Amount = share;
    }
}
