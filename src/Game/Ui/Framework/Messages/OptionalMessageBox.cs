using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Yes or no; every way out but yes is a no.</summary>
public class OptionalMessageBox : ModalDialog
{
    private Label? m_contentsText;
    private bool m_selectedPositive, m_answered;
    private Action? m_positiveHandler, m_negativeHandler;

    public void SetMessage(string stringId, Action? positiveHandler, Action? negativeHandler) =>
        SetMessageIndirect(TextTable.Localization(stringId), positiveHandler, negativeHandler);

    public void SetMessageIndirect(string message, Action? positiveHandler, Action? negativeHandler)
    {
        (m_positiveHandler, m_negativeHandler) = (positiveHandler, negativeHandler);
        if (m_contentsText.Alive())
            m_contentsText.Text = message;
        Open();
    }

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
