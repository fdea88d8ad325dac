using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A question with up to three answers and a close button.</summary>
public class OptionalMessageBoxEx : ModalDialog
{
    private Label? m_contentsText, m_closeText;
    private Node? m_backKeyHint;
    private Button[] m_buttons = [];
    private Label[] m_buttonTexts = [];
    private Action?[]? m_buttonHandler;
    private Action? m_closeButtonHandler;
    private bool m_answered;

    internal override Node? BackKeyTarget => m_closeText.OrNull()?.Node.GetAbove<Button>()?.Node;

    public void SetMessage(string msg, string? buttonText0, string? buttonText1, string? buttonText2,
        Action? buttonHandler0, Action? buttonHandler1, Action? buttonHandler2, Action? closeButtonHandler)
    {
        m_contentsText.Print(msg);
        m_closeButtonHandler = closeButtonHandler;
        SetButton(0, buttonText0, buttonHandler0);
        SetButton(1, buttonText1, buttonHandler1);
        SetButton(2, buttonText2, buttonHandler2);
        Open();
    }

    /// <summary>Says what closing the question leads to, where it costs the player something. The back key does not do that.</summary>
    public void NameClosing(string textId)
    {
        m_closeText.Print(TextTable.Localization(textId));
        m_backKeyHint.Reveal(false);
        IgnoreBackKey();
    }

    /// <summary>Sets one answer. Without a text its button is hidden; without a handler it is shown but cannot be chosen.</summary>
    public void SetButton(int idx, string? buttonText, Action? buttonHandler)
    {
        m_buttonHandler ??= new Action?[m_buttons.Length];
        if (idx < 0 || idx >= m_buttons.Length)
            return;
        var button = m_buttons[idx];
        button.Node.SetActive(!string.IsNullOrEmpty(buttonText));
        if (string.IsNullOrEmpty(buttonText))
            return;
        if (idx < m_buttonTexts.Length)
            m_buttonTexts[idx].Text = buttonText;
        m_buttonHandler[idx] = buttonHandler;
        button.Enabled = buttonHandler is not null;
    }

    public void OnSelectedbutton0() => Selectedbutton(0);

    public void OnSelectedbutton1() => Selectedbutton(1);

    public void OnSelectedbutton2() => Selectedbutton(2);

    public void Selectedbutton(int idx)
    {
        if (m_buttonHandler is not null && idx >= 0 && idx < m_buttonHandler.Length)
            Choose(m_buttonHandler[idx]);
    }

    public void OnClose() => Choose(m_closeButtonHandler);

    public override void Close()
    {
        DisableButtons();
        base.Close();
    }

    private void Choose(Action? handler)
    {
        if (m_answered || IsClosing)
            return;
        m_answered = true;
        Answer(handler);
        Close();
    }
}
