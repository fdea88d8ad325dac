using OVMod.Engine.Ui;
using OVMod.SubSystem.Tutorial;
using OVMod.UI.Tutorial;

namespace OVMod.UI;

/// <summary>The HUD of the first battle. Its controls appear one by one, and the player can skip the lessons.</summary>
public sealed class TutorialHud : PvEPlayHud
{
    /// <summary>The tutorial step that ends when the player moves.</summary>
    private const string WalkingStep = "TGUIDE03_03";

    private const float RevealSeconds = 0.25f;

    public Widget[] m_tutorialMovingPanel = [], m_tutorialAttackPanel = [], m_tutorialTechniquePanel = [], m_tutorialCharacterPanel = [], m_tutorialDodgePanel = [];

    /// <summary>The button that skips the lesson.</summary>
    private Node? m_wayOut;
    private bool m_bEvent;

    public static void Reveal(Widget[]? parts)
    {
        foreach (var part in parts ?? [])
            part.Node.Add(new TweenAlpha { From = 0, To = 1, Duration = RevealSeconds });
    }

    public void ShowWarning() => m_spriteWarning.Reveal(true);

    /// <summary>Takes the button away once the battle is left, because it would lie over the loading screen.</summary>
    public void HideWayOut() => m_wayOut.Reveal(false);

    /// <summary>Asks whether to skip the lesson. The battle waits for the answer.</summary>
    public void OnSkip()
    {
        var speed = GameTime.Scale;
        DialogManager.OptionalMessage("TUTORIAL_CHAPTER_SKIP", () =>
        {
            GameTime.Scale = speed;
            Bus.Send(Message.LEVEL_EXIT);
        }, () => GameTime.Scale = speed);
        if (DialogManager.Instance?.ModalDialog.Alive() == true)
            GameTime.Scale = 0;
    }

    public override bool TryBackKey()
    {
        if (m_wayOut is { IsActive: true })
            OnSkip();
        return true;
    }

    protected override bool PrepareControlMode() => false;

    protected override void OnCreate()
    {
        base.OnCreate();
        DialogManager.Instance!.DefaultDialog = this;
        foreach (var part in (Widget[])[.. m_tutorialMovingPanel, .. m_tutorialAttackPanel, .. m_tutorialTechniquePanel, .. m_tutorialCharacterPanel, .. m_tutorialDodgePanel])
            part.Alpha = 0;
    }

    protected override void OnPrepareToClose()
    {
        if (DialogManager.Instance is { } dialogs && ReferenceEquals(dialogs.DefaultDialog, this))
            dialogs.DefaultDialog = null;
        base.OnPrepareToClose();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_bEvent || m_virtualController is not { IsDragging: true }
            || DialogManager.Instance?.GetDialog(IndicatorGuide.DialogName) is not GuideIndicator { Reference.Id: WalkingStep } pointer)
            return;
        pointer.OnConfirm();
        m_bEvent = pointer.IsClosing;
    }
}
