using OVMod.UI;
using OVMod.UI.Tutorial;
using Step = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem.Tutorial;

/// <summary>
/// Points at a target until it is pressed or, if the step names a dialog, until that dialog is open. If the dialog does not
/// come, it points at the target again.
/// </summary>
public sealed class IndicatorGuide : DialogGuide
{
    public const string DialogName = "TUTORIAL_GUIDE_INDICATOR";

    public override void Skip() => OnEnd(GuideReference);

    protected override bool OnStart(Step step)
    {
        if (DialogManager.IsOpen(step.Param2) || DialogManager.Open<GuideIndicator>(DialogName) is not { } pointer)
            return false;
        pointer.SetGuide(step);
        if (step.Param2.Length == 0)
            return EndWith(pointer);
        m_dialog = pointer.AddCloseCallback(Await);
        Logger.Trace("Register open filter - " + step.Param2);
        Bus.Listen<string>(Message.UI_DIALOG_OPENED, OnOpenedDialog);
        return true;
    }

    private void Await() => m_dialog = Cover(() =>
    {
        OnEnd(GuideReference);
        if (!OnStart(GuideReference))
            End();
    });

    protected override void OnEnd(Step step)
    {
        Bus.Unlisten(Message.UI_DIALOG_OPENED, (Action<string>)OnOpenedDialog);
        var dialog = Release();
        dialog?.OnCloseCallback -= Await;
        dialog?.Close();
    }

    private void OnOpenedDialog(string name)
    {
        Logger.Trace("opened dialog - " + name);
        if (name != GuideReference.Param2)
            return;
        Logger.Trace("On opened specified dialog - " + name);
        End();
    }
}
