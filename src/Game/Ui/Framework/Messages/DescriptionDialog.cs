/*
 * Keeps two localized texts until the dialog starts, then prints the caption at once and hands the
 * description to the typing helper.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a caption and types out a text.</summary>
public class DescriptionDialog : Dialog
{
    private Label? m_captionLabel;
    private OVUILabelTypingHelper? m_typingHelper;
    private string m_catpionText = "", m_descriptionText = "";

    /// <summary>
    /// Only stores the texts; OnStart reads them once, so this must be called before it.
    /// </summary>
    public void SetInfo(string caption, string desc) =>
        (m_catpionText, m_descriptionText) = (TextTable.Localization(caption), TextTable.Localization(desc));

    protected override void OnStart()
    {
        base.OnStart();
        m_captionLabel.Print(m_catpionText);
        m_typingHelper.OrNull()?.Add(m_descriptionText);
    }
}
