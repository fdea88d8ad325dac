using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A question or message in front of everything else. It gets the back key first.</summary>
public class ModalDialog : Dialog
{
    protected override bool ClosesInPause => true;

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

    /// <summary>Prevents a second choice during the close animation.</summary>
    protected void DisableButtons()
    {
        foreach (var button in Node.GetAllBelow<Button>(true))
            button.Enabled = false;
    }

    /// <summary>
    /// Runs the handler of an answer. Takes this dialog off the list of open ones first, because the handler may open
    /// another one of the same name.
    /// </summary>
    protected void Answer(Action? handler)
    {
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.RemoveFromOpenedTable(this);
        try
        {
            handler?.Invoke();
        }
        catch (Exception e)
        {
            Log.Error($"{this} answer", e);
        }
    }
}
