using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A question with yes and no. Closing it in any other way counts as no.</summary>
public class OptionalMessageBox : ModalDialog
{
    private Label? m_contentsText;
    private Label? m_positiveText, m_negativeText;
    private Node? m_backKeyHint;
    private bool m_selectedPositive, m_answered;
    private Action? m_positiveHandler, m_negativeHandler;

    public void SetMessage(string stringId, Action? positiveHandler, Action? negativeHandler) =>
        SetMessageIndirect(TextTable.Localization(stringId), positiveHandler, negativeHandler);

    public void SetMessageIndirect(string message, Action? positiveHandler, Action? negativeHandler)
    {
        (m_positiveHandler, m_negativeHandler) = (positiveHandler, negativeHandler);
        m_contentsText.Print(message);
        Open();
    }

    /// <summary>Writes two text ids on the buttons in place of yes and no.</summary>
    public void NameAnswers(string positiveId, string negativeId)
    {
        m_positiveText.Print(TextTable.Localization(positiveId));
        m_negativeText.Print(TextTable.Localization(negativeId));
    }

    /// <summary>Tells that a yes costs nothing, because it only leads to another page.</summary>
    public void LeadOn() => ButtonOf(m_positiveText)?.Costs = false;

    /// <summary>Keeps the back key from answering, because the second answer costs the player something, too.</summary>
    public void RequireAnswer()
    {
        m_backKeyHint.Reveal(false);
        IgnoreBackKey();
        ButtonOf(m_negativeText)?.Costs = true;
    }

    private static Button? ButtonOf(Label? text) => text.OrNull()?.Node.GetAbove<Button>();

    public void OnSelectedPositive()
    {
        m_selectedPositive = true;
        Close();
    }

    public void OnSelectedNegative()
    {
        m_selectedPositive = false;
        Close();
    }

    public override void Close()
    {
        if (m_answered)
            return;
        m_answered = true;
        DisableButtons();
        Answer(m_selectedPositive ? m_positiveHandler : m_negativeHandler);
        base.Close();
    }
}
