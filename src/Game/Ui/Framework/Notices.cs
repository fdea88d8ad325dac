/*
 * Shows messages that close by themselves. Notices can stand together: the static list s_shown
 * holds them from creation to destruction, each takes the lowest free place, and its closing time
 * starts when it has opened. A Notification is reused instead: each new text replaces the last
 * one, cancels its timer and countdown, and starts its own.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A short word that goes by itself. Several stand below each other.</summary>
public partial class Notice : Dialog
{
    private const float Seconds = 3, Pitch = 52;

    private static readonly List<Notice> s_shown = [];

    private Label? m_message;

    /// <summary>The plate that stands in the first free place.</summary>
    private Widget? m_plate;
    private int m_place;

    public void SetMessage(string message) => SetMessageIndirect(TextTable.Localization(message));

    public void SetMessageIndirect(string message)
    {
        if (m_message.Alive())
            m_message.Text = message;
        Open();
    }

    public override void Close()
    {
        // Both the timer and other code can ask for closing; a second request during closing is
        // ignored.
        if (IsClosing)
            return;
        CancelDelays();
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Entries that are no longer alive would otherwise keep their places occupied.
        s_shown.RemoveAll(notice => !notice.Alive());
        // Takes the first gap, not the end: with places 0 and 2 taken, the new notice gets 1 and
        // stands 52 units below the first place.
        while (s_shown.Exists(notice => notice.m_place == m_place))
            m_place++;
        s_shown.Add(this);
        if (m_plate.Alive())
            m_plate.Top += m_place * Pitch;
    }

    protected override void OnDestroy()
    {
        s_shown.RemoveAll(notice => ReferenceEquals(notice, this));
        base.OnDestroy();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(Seconds, Close);
    }
}

/// <summary>A banner in the middle of things; the next one takes its place.</summary>
public partial class Notification : Dialog
{
    private const float PopScale = 1.25f, PopSeconds = 0.25f, CountSeconds = 0.5f;

    private float m_delay = 1;
    private Label? m_labelNoti;
    private float m_EndTime;
    private string m_TimeText = "";
    private Routine? m_countdown;

    public void SetNoti(string textId, float delay) => SetNotiIndirect(TextTable.Localization(textId), delay);

    public void SetNotiIndirect(string text, float delay) => Show(text, delay);

    /// <summary>The text has a {0} for the seconds that are left.</summary>
    public void SetNotiViweTime(string textId, float delay) => SetNotiIndirectViweTime(TextTable.Localization(textId), delay);

    /// <summary>
    /// Show stops the running countdown, so the new one must start after it. The end time is
    /// absolute, so waits that run late do not add up.
    /// </summary>
    public void SetNotiIndirectViweTime(string text, float delay)
    {
        m_TimeText = text;
        m_EndTime = (float)GameTime.Now + delay;
        Show(Utils.SafeFormat(text, delay), delay);
        m_countdown = Run(Countdown());
    }

    private void Show(string text, float delay)
    {
        m_countdown?.Stop();
        // Without this, the timer of the previous text would close the new one too early.
        CancelDelay(Close);
        m_delay = delay;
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
        // Ends when the remaining time falls below 0; until then the text is rewritten about twice
        // a second.
        while (m_EndTime - (float)GameTime.Now is >= 0 and var remaining)
        {
            if (m_labelNoti.Alive())
                m_labelNoti.Text = Utils.SafeFormat(m_TimeText, remaining);
            yield return Wait.Seconds(CountSeconds);
        }
    }
}

/// <summary>Marks a notice's object.</summary>
public sealed class NotiDialog : Component;
