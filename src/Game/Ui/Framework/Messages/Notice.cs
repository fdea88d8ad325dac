using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A short message that closes by itself. Several are shown one below the other.</summary>
public class Notice : Dialog
{
    private const float Seconds = 3, Pitch = 52;

    private static readonly List<Notice> s_shown = [];

    private Label? m_message;

    /// <summary>The message's plate, which is moved down to the first free place.</summary>
    private Widget? m_plate;
    private float m_topInBattle;
    private int m_place;

    private string m_text = "";

    protected override bool ClosesInPause => true;

    public void SetMessage(string message) => SetMessageIndirect(TextTable.Localization(message));

    /// <summary>Shows a text. It covers a notice that already says the same.</summary>
    public void SetMessageIndirect(string message)
    {
        if (s_shown.Find(notice => notice.Alive() && notice != this && !notice.IsClosing && notice.m_text == message) is { } same)
        {
            m_place = same.m_place;
            if (m_plate.Alive() && same.m_plate.Alive())
                m_plate.Top = same.m_plate.Top;
        }
        m_text = message;
        m_message.Print(message);
        Open();
    }

    public override void Close()
    {
        if (IsClosing)
            return;
        CancelDelay(Close);
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_shown.RemoveAll(notice => !notice.Alive());
        while (s_shown.Exists(notice => notice.m_place == m_place))
            m_place++;
        s_shown.Add(this);
        if (!m_plate.Alive())
            return;
        if (Scene.Scene.CurInstance is Scene.Play)
            (m_plate.Top, m_plate.CenterX) = (m_topInBattle, 0);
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
        if (GameTime.Scale == 0) // the time of a battle that stands still would keep it for ever
            Run(AfterRealSeconds(Seconds, Close));
        else
            Delay(Seconds, Close);
    }
}
