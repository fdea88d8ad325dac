using OVMod.UI;
using Step = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem.Tutorial;

/// <summary>A step that ends when its dialog closes.</summary>
public abstract class DialogGuide : Guide
{
    protected Dialog? m_dialog;

    public override void Skip() => Release();

    protected override void OnEnd(Step step) => Release();

    /// <summary>Ends the step when the dialog closes. Returns false when the dialog did not open.</summary>
    protected bool EndWith(Dialog? dialog)
    {
        m_dialog = dialog;
        dialog?.AddCloseCallback(End);
        return dialog is not null;
    }

    protected Dialog? Release()
    {
        var dialog = m_dialog.OrNull();
        m_dialog = null;
        if (dialog is not null)
            dialog.OnCloseCallback -= End;
        return dialog;
    }
}
