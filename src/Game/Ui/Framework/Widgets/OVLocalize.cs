/*
 * Translates a label when it is enabled, taking the text the label had at creation as the id. That
 * id is kept apart, so OnUpdateLanguage can translate again after the label's text was replaced.
 */
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Replaces the text id in its label by the text in the current language.</summary>
public class OVLocalize : Component
{
    private OVUILabelTypingHelper? m_typingHelper;
    private Label? m_label;
    private string m_defText = "";
    /// <summary>
    /// True until a text has been written, so an attempt that returned early is repeated at the
    /// next enabling.
    /// </summary>
    private bool m_updated = true;

    protected override void OnCreate()
    {
        m_label = Node.Get<Label>();
        m_typingHelper = Node.Get<OVUILabelTypingHelper>();
        m_defText = m_label?.Text ?? "";
    }

    protected override void OnEnable()
    {
        if (m_updated)
            OnUpdateLanguage();
    }

    public void OnUpdateLanguage()
    {
        if (!m_label.Alive() || !Node.IsActive)
            return;
        var text = TextTable.Localization(m_defText);
        if (m_typingHelper.Alive())
        {
            m_typingHelper.SetText(text);
            m_label.Text = "";
            if (m_typingHelper.TypingAtStart)
                m_typingHelper.Enabled = true;
        }
        else
            m_label.Text = text;
        m_updated = false;
    }
}
