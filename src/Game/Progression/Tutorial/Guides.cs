using OVMod.UI;
using Step = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem.Tutorial;

/// <summary>Shows the step's text in the guide dialog.</summary>
public sealed class GeneralGuide : DialogGuide
{
    public const string DialogName = "COMMON_GUIDE_DIALOG";

    public override void Skip() => Release()?.Close();

    protected override bool OnStart(Step step)
    {
        var dialog = DialogManager.Open<GuideDialog>(DialogName);
        dialog?.IgnoreBackKey();
        dialog?.SetMessage(step.Text).SetRotatorObjectOff();
        return EndWith(dialog);
    }
}

/// <summary>Shows a title and a text on the whole screen.</summary>
public sealed class ExplainGuide : DialogGuide
{
    public override void Skip() => Release()?.Close();

    protected override bool OnStart(Step step)
    {
        var dialog = DialogManager.Open<EpisodeDialog>("EPISODE_DIALOG");
        dialog?.IgnoreBackKey();
        dialog?.SetInfo(step.Param1, step.Text, step.Param2);
        return EndWith(dialog);
    }
}

public sealed class OpenDialogGuide : DialogGuide
{
    protected override bool OnStart(Step step) => EndWith(DialogManager.Open(step.Text));
}

public sealed class CloseDialogGuide : DialogGuide
{
    protected override bool OnStart(Step step)
    {
        if (!EndWith(DialogManager.Instance?.GetDialog(step.Text)))
            return false;
        m_dialog!.Close();
        return true;
    }
}

/// <summary>
/// Waits for the message "TUTORIAL_TRIGGER". Only what opens meanwhile can be pressed, such as the choice of a realm. If the message
/// cannot come any more, the step before this one comes again, a few times.
/// </summary>
public sealed class WaitingGuide : Guide
{
    private Dialog? m_cover;

    public override void Skip() => OnEnd(GuideReference);

    protected override bool OnStart(Step step)
    {
        m_cover = Cover(() =>
        {
            if (Manager.ActivatedChapter?.GoBack() == true)
                End();
            else
                Manager.Skip();
        });
        Bus.Listen(Message.TUTORIAL_TRIGGER, End);
        return true;
    }

    protected override void OnEnd(Step step)
    {
        Bus.Unlisten(Message.TUTORIAL_TRIGGER, End);
        m_cover.OrNull()?.Close();
        m_cover = null;
    }
}

public sealed class SceneGuide : Guide
{
    protected override bool OnStart(Step step)
    {
        Bus.Send(Message.SYSTEM_LOAD_SCENE, step.Text);
        return false;
    }
}

public sealed class LobbyPageGuide : Guide
{
    protected override bool OnStart(Step step)
    {
        LobbyNavigationDialog.OpenPage(step.Text, null);
        return false;
    }
}

public sealed class UpdateFunctionsGuide : Guide
{
    protected override bool OnStart(Step step)
    {
        Bus.Send(Message.SYSTEM_UPDATE_FUNCTIONS);
        return false;
    }
}
