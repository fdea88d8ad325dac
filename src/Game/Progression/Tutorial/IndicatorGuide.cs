using OVMod.Network;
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

    /// <summary>Seconds to wait for the dialog after the press.</summary>
    private const float Patience = 4;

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

    /// <summary>Covers the page until the dialog is open. What the press opens comes above the cover.</summary>
    private void Await()
    {
        m_dialog = DialogManager.Open(DialogName);
        m_dialog?.Delay(Patience, PointAgain);
    }

    private void PointAgain()
    {
        if (m_dialog is not { IsClosing: false } cover || !cover.Alive())
            return;
        if (HttpNetworkManager.IsWaiting || DialogManager.Instance?.IsOnTop(cover) != true)
        {
            cover.Delay(Patience, PointAgain);
            return;
        }
        OnEnd(GuideReference);
        if (!OnStart(GuideReference))
            End();
    }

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
