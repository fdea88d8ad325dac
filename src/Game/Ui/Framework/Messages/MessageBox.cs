using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a message. The handler runs when the box has closed, in whatever way.</summary>
public class MessageBox : ModalDialog
{
    private Label? m_message;
    private Action? m_confirmHandler;
    private bool m_hasOpened;

    public void SetMessage(string message, Action? confirmHandler) => SetMessageIndirect(TextTable.Localization(message), confirmHandler);

    public void SetMessageIndirect(string message, Action? confirmHandler)
    {
        m_message.Print(message);
        m_confirmHandler = confirmHandler;
        Open();
    }

    public void OnConfirm()
    {
        DisableButtons();
        Close();
    }

    protected override void OnOpened()
    {
        m_hasOpened = true;
        base.OnOpened();
    }

    /// <summary>A brisk player closes the box before its opening has ended. Whoever waits for it learns of it all the same.</summary>
    protected override void OnPrepareToClose()
    {
        if (!m_hasOpened)
            OnOpened();
        base.OnPrepareToClose();
    }

    protected override void OnClosed()
    {
        var handler = m_confirmHandler;
        m_confirmHandler = null;
        Answer(handler);
        base.OnClosed();
    }
}
