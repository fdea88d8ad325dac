using OVMod.UI;
using OVMod.UI.Tutorial;
using Step = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem.Tutorial;

/// <summary>Plays the steps of one kind, one at a time.</summary>
public abstract class Guide
{
    private Action<Step>? m_endCallback;

    public TutorialManager Manager { get; private set; } = null!;
    public GuideType Action { get; private set; }
    public Step GuideReference { get; private set; } = null!;

    public virtual void Initialize(TutorialManager manager, GuideType action) => (Manager, Action) = (manager, action);

    public void Start(Step step, Action<Step> endCallback)
    {
        (GuideReference, m_endCallback) = (step, endCallback);
        if (!OnStart(step))
            End();
    }

    public virtual void End()
    {
        OnEnd(GuideReference);
        m_endCallback?.Invoke(GuideReference);
    }

    /// <summary>Drops the step without ending it.</summary>
    public virtual void Skip() { }

    /// <summary>False when the step is over at once.</summary>
    protected virtual bool OnStart(Step step) => true;

    protected virtual void OnEnd(Step step) { }
}

/// <summary>A step that lasts as long as a dialog.</summary>
public abstract class DialogGuide : Guide
{
    protected Dialog? m_dialog;

    public override void Skip() => Release();

    protected override void OnEnd(Step step) => Release();

    /// <summary>False without a dialog.</summary>
    protected bool EndWith(Dialog? dialog) => (m_dialog = dialog)?.AddCloseCallback(End) is not null;

    protected Dialog? Release()
    {
        var dialog = m_dialog.OrNull();
        m_dialog = null;
        if (dialog is not null)
            dialog.OnCloseCallback -= End;
        return dialog;
    }
}

/// <summary>The deck officer says something.</summary>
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

/// <summary>A title and its story on the whole screen.</summary>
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

/// <summary>Points at something, until it is touched or, where the step names a dialog, until that one stands open.</summary>
public sealed class IndicatorGuide : DialogGuide
{
    public const string DialogName = "TUTORIAL_GUIDE_INDICATOR";

    public override void Skip() => OnEnd(GuideReference);

    protected override bool OnStart(Step step)
    {
        if (DialogManager.Open<GuideIndicator>(DialogName) is not { } pointer)
            return false;
        pointer.SetGuide(step);
        if (step.Param2.Length == 0)
            return EndWith(pointer);
        m_dialog = pointer;
        Logger.Trace("Register open filter - " + step.Param2);
        Bus.Listen<string>(Message.UI_DIALOG_OPENED, OnOpenedDialog);
        return true;
    }

    protected override void OnEnd(Step step)
    {
        Bus.Unlisten(Message.UI_DIALOG_OPENED, (Action<string>)OnOpenedDialog);
        Release()?.Close();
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

/// <summary>Waits until a screen tells that its moment has come.</summary>
public sealed class WaitingGuide : Guide
{
    public override void Skip() => OnEnd(GuideReference);

    protected override bool OnStart(Step step)
    {
        Bus.Listen(Message.TUTORIAL_TRIGGER, End);
        return true;
    }

    protected override void OnEnd(Step step) => Bus.Unlisten(Message.TUTORIAL_TRIGGER, End);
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
