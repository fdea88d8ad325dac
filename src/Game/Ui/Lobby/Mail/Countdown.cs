using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the time left until an expiry date on a label, and updates it once a second.</summary>
internal sealed class Countdown
{
    private Label? m_label;
    private DateTime m_end;
    private float m_wait;
    private bool m_runs;

    /// <summary>Shows a dash if the date is missing or cannot be read.</summary>
    public void Start(Label? label, string? end)
    {
        m_label = label;
        m_runs = UCTime.TryParse(end, out m_end);
        if (m_runs)
            Show();
        else
            label.Print("-");
    }

    public void Update()
    {
        if (!m_runs || (m_wait -= GameTime.Delta) > 0)
            return;
        m_wait = 1;
        Show();
    }

    private void Show()
    {
        if (!m_label.Alive())
            return;
        var left = m_end - UCTime.Now;
        m_runs = left > TimeSpan.Zero;
        m_label.Text = m_runs ? TextTable.MakeTimeText(left) : TextTable.Localization("DATETIME_EXPIRED");
    }
}
