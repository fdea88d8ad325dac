/*
 * Keeps the text colour in a field that OnUpdate turns opaque, so SetText changes the words
 * without restarting the fade.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A line of text that fades in within a second.</summary>
public sealed class ExplainTextRow : Component
{
    private Label? m_label;
    private Color m_color = Color.White.WithAlpha(0);

    public void SetText(string text)
    {
        if (!m_label.Alive())
            return;
        m_label.Text = text;
        m_label.Color = m_color;
    }

    protected override void OnUpdate()
    {
        if (m_color.A >= 1)
            return;
        // The cap makes 0.98 plus 0.05 exactly 1, which ends the updates.
        m_color = m_color.WithAlpha(Math.Min(1, m_color.A + GameTime.Delta));
        if (m_label.Alive())
            m_label.Color = m_color;
    }
}
