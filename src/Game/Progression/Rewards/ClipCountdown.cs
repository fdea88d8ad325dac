using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The button for a rewarded clip. It is disabled and counts down until the next clip is available.</summary>
public sealed class ClipCountdown : Component
{
    private Button? m_button;
    private Label? m_label;
    private Color m_onColor = Color.White, m_offColor = Color.White;

    private DateTime m_endTime;
    private string m_readyText = "";
    private bool m_isLeft;
    private int m_shownSeconds;

    /// <summary>Raised when the countdown ends.</summary>
    public event Action? Elapsed;

    public bool IsWaiting { get; private set; }

    /// <summary>Asks the server for the counters of a kind of clip. They arrive with "AD_WATCH_LIST".</summary>
    public static void RequestCounters(EWATCHAD_TYPE type, string? refusalText = null) =>
        ServerCall.Load((http, answer) => http.ReqRecvWatchadReward(type, 0, 0, answer), null, refusalText: refusalText);

    /// <param name="readyText">The label's text when a clip is available</param>
    /// <param name="isLeft">False when all clips of the day have been watched</param>
    public void Show(DateTime endTime, string readyText, bool isLeft = true)
    {
        (m_endTime, m_readyText, m_isLeft, m_shownSeconds) = (endTime, readyText, isLeft, -1);
        IsWaiting = isLeft && UCTime.Now < endTime;
        var canWatch = isLeft && !IsWaiting;
        m_button.Allow(canWatch);
        m_label.OrNull()?.Color = canWatch ? m_onColor : m_offColor;
        if (IsWaiting)
            ShowWait();
        else
            m_label.Print(readyText);
    }

    protected override void OnUpdate()
    {
        if (!IsWaiting)
            return;
        if (UCTime.Now < m_endTime)
        {
            ShowWait();
            return;
        }
        Show(m_endTime, m_readyText, m_isLeft);
        Elapsed?.Invoke();
    }

    private void ShowWait()
    {
        var left = (int)Math.Ceiling((m_endTime - UCTime.Now).TotalSeconds);
        if (left == m_shownSeconds)
            return;
        m_shownSeconds = left;
        m_label.Print(Utils.Format("{0:00}:{1:00}", left / 60, left % 60));
    }
}
