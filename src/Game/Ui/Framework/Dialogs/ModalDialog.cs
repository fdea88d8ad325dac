using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A question or statement that comes before everything else; the back key goes to it first.</summary>
public class ModalDialog : Dialog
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

    /// <summary>Prevents a second choice during the close animation.</summary>
    protected void DisableButtons()
    {
        foreach (var button in Node.GetAllBelow<Button>(true))
            button.Enabled = false;
    }

    /// <summary>The answer may open the next question of the same kind, so this one must be out of the way by then.</summary>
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
