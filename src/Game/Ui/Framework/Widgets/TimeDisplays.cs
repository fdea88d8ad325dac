/*
 * Holds two time displays and a counter, each driven by its update method. RemainedTimeDisplayer
 * starts in Begin; Run then calls UpdateInfo on each late update and switches the component off
 * once the target is reached. TimeDisplayer rewrites its label on each late update.
 * OVProgressivePercentPoint takes a goal from SetPoint, and OnUpdate moves m_curPoint to it in
 * about m_duration seconds.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI
{
    /// <summary>Counts down to a moment of the server's clock, as a text and a bar, and calls back once.</summary>
    public sealed class RemainedTimeDisplayer : Component
    {
        private Sprite? m_timeSprite;
        private ProgressBar? m_timeSlider;
        private Label? m_timeLabel;
        private bool m_useFormatedLabel, m_reverse;
        private string m_timeFormatText = "";
        private DateTime m_targetDateTime;
        /// <summary>
        /// The seconds that stand for a full bar. The end depends on m_targetDateTime alone.
        /// </summary>
        private double m_duration;
        private Action? m_callback;

        public void SetInfo(string targetDateTime, double duration, Action? callback) => Begin(UCTime.Parse(targetDateTime), duration, callback);

        public void SetInfo(double duration, Action? callback) => Begin(UCTime.AfterSeconds(duration), duration, callback);

        /// <summary>True while the time runs.</summary>
        public bool UpdateInfo()
        {
            var remained = (m_targetDateTime - UCTime.Now).TotalSeconds;
            if (remained > 0)
            {
                if (m_timeLabel.Alive())
                {
                    m_timeLabel.Node.SetActive(true);
                    m_timeLabel.Text = m_useFormatedLabel && m_timeFormatText.Length > 0
                        ? Utils.SafeFormat(TextTable.Localization(m_timeFormatText), remained)
                        : TextTable.MakeTimeText(remained);
                }
                // With 30 of 120 seconds left the share is 0.25, or 0.75 if reversed.
                var share = (float)(remained / m_duration);
                ShowShare(m_reverse ? 1 - share : share);
                return true;
            }
            m_timeLabel.OrNull()?.Node.SetActive(false);
            ShowShare(m_reverse ? 1 : 0);
            var callback = m_callback;
            // Cleared before the call, because the callback may store a new one through SetInfo,
            // which must not be lost.
            m_callback = null;
            callback?.Invoke();
            return false;
        }

        /// <summary>
        /// Without a target there is nothing to count, so updates stay off until Begin runs.
        /// </summary>
        protected override void OnCreate() => Enabled = m_targetDateTime != default;

        protected override void OnLateUpdate() => Run();

        private void Begin(DateTime target, double duration, Action? callback)
        {
            (m_targetDateTime, m_duration, m_callback) = (target, duration, callback);
            // Shows the first values without waiting for an update. If the target has already
            // passed, the callback runs inside SetInfo.
            Run();
        }

        /// <summary>The callback may have started the next count.</summary>
        private void Run()
        {
            var target = m_targetDateTime;
            var isRunning = UpdateInfo();
            // A changed target means that the callback called SetInfo, and the inner Run has
            // already set Enabled for the new count.
            if (target == m_targetDateTime)
                Enabled = isRunning;
        }

        private void ShowShare(float share)
        {
            if (m_timeSlider.Alive())
                m_timeSlider.Value = share;
            if (m_timeSprite.Alive())
                m_timeSprite.Amount = share;
        }
    }

    /// <summary>Date and time, of this device or of the server.</summary>
    public sealed class TimeDisplayer : Component
    {
        private bool m_isLocal = true;
        private Label? m_timeLabel;

        public void UpdateTime()
        {
            if (!m_timeLabel.Alive())
                return;
            // The formatted time has 19 characters, so it fits.
            Span<char> text = stackalloc char[32];
            if ((m_isLocal ? DateTime.Now : UCTime.Now).TryFormat(text, out var length, "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture))
                m_timeLabel.SetText(text[..length]);
        }

        protected override void OnCreate()
        {
            m_timeLabel = Get<Label>();
            UpdateTime();
        }

        protected override void OnLateUpdate() => UpdateTime();
    }
}

namespace OVMod
{
    /// <summary>Counts up to a number and shows how much of it is there.</summary>
    public sealed class OVProgressivePercentPoint : Component
    {
        private float m_duration = 1, m_deltaPoint;
        private Label? m_labelPoint;
        private ProgressBar? m_sliderPoint;
        private int m_maxPoint, m_curPoint;

        /// <summary>
        /// Draws nothing itself; the display follows with the next whole point or a call to
        /// UpdatePoint.
        /// </summary>
        public void SetPoint(int point) => (m_curPoint, m_deltaPoint, m_maxPoint) = (0, 0, point);

        public void UpdatePoint()
        {
            // A goal of zero shows 0, where the division would give NaN.
            var share = m_maxPoint == 0 ? 0 : (float)m_curPoint / m_maxPoint;
            if (m_labelPoint.Alive())
                m_labelPoint.Text = Utils.Format("{0:P0}", share);
            if (m_sliderPoint.Alive())
                m_sliderPoint.Value = share;
        }

        protected override void OnUpdate()
        {
            if (m_curPoint == m_maxPoint)
                return;
            m_deltaPoint += m_maxPoint * GameTime.Delta / m_duration;
            if (MathF.Abs(m_deltaPoint) < 1)
                return;
            // The fraction is carried over: a goal of 50 in 1 s gains 0.8 per 0.016 s, so the
            // second update has 1.6, adds 1 and keeps 0.6.
            var whole = (int)m_deltaPoint;
            m_deltaPoint -= whole;
            // A negative goal counts downwards. The limits keep a long frame from passing the
            // goal, where the equality test above would no longer stop the count.
            m_curPoint = m_maxPoint > 0 ? Math.Min(m_curPoint + whole, m_maxPoint) : Math.Max(m_curPoint + whole, m_maxPoint);
            UpdatePoint();
        }
    }
}
