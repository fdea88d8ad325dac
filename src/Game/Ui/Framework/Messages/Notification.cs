using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A timed banner. A new text replaces the one on show.</summary>
public class Notification : Dialog
{
    private const float PopScale = 1.25f, PopSeconds = 0.25f, CountSeconds = 0.5f;

    private float m_delay = 1;
    private Label? m_labelNoti;
    private float m_endTime;
    private string m_timeText = "";
    private Routine? m_countdown;

    public void SetNoti(string textId, float delay) => SetNotiIndirect(TextTable.Localization(textId), delay);

    public void SetNotiIndirect(string text, float delay) => Show(text, delay);

    /// <summary>Shows a countdown. The {0} in the text stands for the seconds that are left.</summary>
    public void SetNotiViweTime(string textId, float delay) => SetNotiIndirectViweTime(TextTable.Localization(textId), delay);

    public void SetNotiIndirectViweTime(string text, float delay)
    {
        m_timeText = text;
        m_endTime = (float)GameTime.Now + delay;
        Show(Utils.SafeFormat(text, delay), delay);
        m_countdown = Run(Countdown());
    }

    private void Show(string text, float delay)
    {
        m_countdown?.Stop();
        CancelDelay(Close);
        m_delay = delay;
        m_closeableWithBackKey = GameTime.Scale == 0 || Scene.Scene.CurInstance is not Scene.Play; // in a fight the key is for the pause menu
        if (m_labelNoti.Alive())
        {
            m_labelNoti.Text = text;
            m_labelNoti.Node.Scale = new Vector3(PopScale);
            OVTransform.ScaleTo(m_labelNoti.Node, Vector3.One, PopSeconds);
        }
        Delay(m_delay, Close);
    }

    private IEnumerator<Wait> Countdown()
    {
        while (m_endTime - (float)GameTime.Now is >= 0 and var remaining)
        {
            m_labelNoti.Print(Utils.SafeFormat(m_timeText, remaining));
            yield return Wait.Seconds(CountSeconds);
        }
    }
}
