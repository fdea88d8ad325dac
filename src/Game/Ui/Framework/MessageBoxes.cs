/*
 * Provides the boxes that ask or tell the player something and pass the answer to a handler.
 * ModalDialog registers the open box with DialogManager and runs handlers through Answer, which
 * the other boxes share. They differ in timing: MessageBox answers after it has closed, while the
 * boxes with a choice answer first and then close. Their SetMessage methods store the handlers and
 * open the box themselves.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A question or statement that comes before everything else; the back key goes to it first.</summary>
public partial class ModalDialog : Dialog
{
    protected override void OnCreate()
    {
        base.OnCreate();
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.ModalDialog = this;
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.ModalDialog = null;
    }

    /// <summary>The first choice counts: no second one while the box goes.</summary>
    protected void DisableButtons()
    {
        foreach (var button in Node.GetAllBelow<Button>(true))
            button.Enabled = false;
    }

    /// <summary>The answer may open the next question of the same kind, so this one must be out of the way by then.</summary>
    protected void Answer(Action? handler)
    {
        // Must come before the handler runs, since the handler may open a box of the same kind.
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.RemoveFromOpenedTable(this);
        try
        {
            handler?.Invoke();
        }
        catch (Exception e)
        {
            // An exception in a handler is logged and stops here, so the caller still gets to
            // finish closing the box.
            Log.Error($"{this} answer", e);
        }
    }
}

/// <summary>Tells something; the handler runs once the box has closed, in whatever way.</summary>
public partial class MessageBox : ModalDialog
{
    private Label? m_message;
    private Action? m_confirmHandler;

    /// <summary>
    /// Takes a text id; SetMessageIndirect takes the finished text.
    /// </summary>
    public void SetMessage(string message, Action? confirmHandler) => SetMessageIndirect(TextTable.Localization(message), confirmHandler);

    public void SetMessageIndirect(string message, Action? confirmHandler)
    {
        if (m_message.Alive())
            m_message.Text = message;
        m_confirmHandler = confirmHandler;
        Open();
    }

    /// <summary>
    /// Does not call the handler itself; that happens in OnClosed, which other ways of closing
    /// reach too.
    /// </summary>
    public void OnConfirm()
    {
        DisableButtons();
        Close();
    }

    protected override void OnClosed()
    {
        // The field is emptied before the call, so the handler runs at most once for each message.
        var handler = m_confirmHandler;
        m_confirmHandler = null;
        Answer(handler);
        base.OnClosed();
    }
}

/// <summary>Yes or no; every way out but yes is a no.</summary>
public partial class OptionalMessageBox : ModalDialog
{
    private Label? m_contentsText;
    /// <summary>
    /// m_selectedPositive starts as false, so a Close that no button caused counts as a no.
    /// </summary>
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
        // Set before the handler runs, this flag also stops a handler that calls Close on this box
        // from answering twice.
        if (m_answered)
            return;
        m_answered = true;
        DisableButtons();
        // The handler runs while the box is still there; the real closing follows in the base
        // call.
        Answer(m_selectedPositive ? m_positiveHandler : m_negativeHandler);
        base.Close();
    }
}

/// <summary>A question that shows what a yes costs.</summary>
public partial class ConsumeMessageBox : OptionalMessageBox
{
    private Cost? m_costInfo;

    /// <summary>
    /// The SetCost overloads only fill in the cost display and do nothing without one; the
    /// inherited SetMessage opens the box.
    /// </summary>
    public void SetCost(EPOINT_TYPE type, double value) => m_costInfo.OrNull()?.SetCost(value, type);

    public void SetCost(ETICKET_TYPE type, double value) => m_costInfo.OrNull()?.SetCost(value, type);

    public void SetCost(Data.Item item, double value) => m_costInfo.OrNull()?.SetCost(value, item);
}

/// <summary>Up to three answers and a way out.</summary>
public partial class OptionalMessageBoxEx : ModalDialog
{
    private Label? m_contentsText;
    private Button[] m_buttons = [];
    private Label[] m_buttonTexts = [];
    /// <summary>
    /// Created by the first SetButton with one place for each button; a null entry means that the
    /// button has no action.
    /// </summary>
    private Action?[]? m_buttonHandler;
    private Action? m_closeButtonHandler;
    private bool m_answered;

    public void SetMessage(string msg, string? buttonText0, string? buttonText1, string? buttonText2,
        Action? buttonHandler0, Action? buttonHandler1, Action? buttonHandler2, Action? closeButtonHandler)
    {
        if (m_contentsText.Alive())
            m_contentsText.Text = msg;
        m_closeButtonHandler = closeButtonHandler;
        SetButton(0, buttonText0, buttonHandler0);
        SetButton(1, buttonText1, buttonHandler1);
        SetButton(2, buttonText2, buttonHandler2);
        Open();
    }

    /// <summary>Without a text the button is hidden, without a handler it shows that it cannot be chosen.</summary>
    public void SetButton(int idx, string? buttonText, Action? buttonHandler)
    {
        // Comes before the range check, so the array exists even if the index is refused.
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
        // An index outside the array, or a press before any SetButton, is ignored.
        if (m_buttonHandler is not null && idx >= 0 && idx < m_buttonHandler.Length)
            Choose(m_buttonHandler[idx]);
    }

    public void OnClose() => Choose(m_closeButtonHandler);

    public override void Close()
    {
        // Covers every way of closing. Close itself calls no handler; answers go through Choose.
        DisableButtons();
        base.Close();
    }

    private void Choose(Action? handler)
    {
        // Keeps the first answer only, and refuses one that comes while the box is already
        // closing.
        if (m_answered || IsClosing)
            return;
        // Set before Answer, so a handler that leads back here cannot choose again.
        m_answered = true;
        Answer(handler);
        Close();
    }
}
