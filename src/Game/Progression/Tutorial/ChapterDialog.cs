/*
 * Registers itself as the SubSystemDialog while open and asks for confirmation before a skip, also
 * when the back key is pressed.
 */
using OVMod.SubSystem;

namespace OVMod.UI.Tutorial;

/// <summary>Holds the skip button while a skippable chapter runs.</summary>
public sealed class ChapterDialog : Dialog
{
    public void OnSkip() => DialogManager.OptionalMessage("TUTORIAL_CHAPTER_SKIP", () =>
    {
        // The answer may come after this dialog has begun to close; it must not skip then.
        if (this is { IsDestroyed: false, IsClosing: false })
            TutorialManager.Instance?.Skip();
    });

    public override bool TryBackKey()
    {
        OnSkip();
        return true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        DialogManager.Instance!.SubSystemDialog = this;
    }

    protected override void OnPrepareToClose()
    {
        // Another dialog may have taken the place since; its entry stays.
        if (DialogManager.Instance is { } dialogs && ReferenceEquals(dialogs.SubSystemDialog, this))
            dialogs.SubSystemDialog = null;
        base.OnPrepareToClose();
    }
}
