/*
 * Holds the small steps from which a scene's script is built. An action starts its work in OnEnter
 * and ends with Finish, either at once or when a delay, a message or a callback arrives. Those
 * that wait for a delay, a message or a chapter's end withdraw the callback in OnExit, so that a
 * state left early is not closed later. ClosingAction gives its subclasses a shared ending that
 * also sends an event.
 */
using OVMod.Entity;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.ScriptActions;

/// <summary>A script action that can send an event when it is done, which leads to the next state.</summary>
public abstract class ClosingAction : ScriptAction
{
    public string m_closeEvent = "";

    protected void Close()
    {
        // A callback can arrive after the action has ended, and must then not send the event into
        // a later state.
        if (!IsRunning)
            return;
        Send(m_closeEvent);
        // Checked again because the event itself can lead to the next state and end this action.
        if (IsRunning)
            Finish();
    }
}

/// <summary>Calls methods of the scene.</summary>
public sealed class CallOperations : ScriptAction
{
    public Handlers Call { get; } = new();

    protected override void OnEnter()
    {
        Call.Call(Node);
        Finish();
    }
}

public sealed class WaitSeconds : ClosingAction
{
    public float m_seconds = 1;

    protected override void OnEnter() => Delay(m_seconds, Close);

    protected override void OnExit() => CancelDelay(Close);
}

/// <summary>Waits for a message on the bus.</summary>
public class WaitForMessage : ClosingAction
{
    public string m_message = "";

    protected override void OnEnter() => Bus.Listen(m_message, Close);

    protected override void OnExit() => Bus.Unlisten(m_message, Close);
}

public sealed class WaitingForDeath : ScriptAction
{
    public string m_finishEvent = "";

    protected override void OnEnter() => Bus.Listen(Message.LOCAL_PLAYER_CHARACTER_DIE, OnDeath);

    protected override void OnExit() => Bus.Unlisten(Message.LOCAL_PLAYER_CHARACTER_DIE, OnDeath);

    private void OnDeath()
    {
        Send(m_finishEvent);
        if (IsRunning)
            Finish();
    }
}

/// <summary>Waits until a chapter of the tutorial has ended.</summary>
public sealed class ActivateTutorialChapter : ScriptAction
{
    [Names("tb_tutorial")]
    public string m_chapterId = "";

    protected override void OnEnter() => TutorialManager.Instance?.OnEndChapter += OnEnd;

    protected override void OnExit() => TutorialManager.Instance?.OnEndChapter -= OnEnd;

    private void OnEnd(SubSystem.Tutorial.Chapter chapter)
    {
        if (chapter.Reference.Id == m_chapterId)
            Finish();
    }
}

/// <summary>Shows the next step of the running chapter.</summary>
public sealed class ActivateTutorialManualGuide : ClosingAction
{
    protected override void OnEnter()
    {
        if (TutorialManager.Instance is { } tutorial)
            tutorial.ActivateManualGuide(Close);
        else
            Close();
    }
}

public sealed class FadeControl : ClosingAction
{
    public bool m_isFadeIn = true;
    public float m_duration = 0.5f;

    protected override void OnEnter()
    {
        if (m_isFadeIn)
            OVFadeController.FadeIn(m_duration);
        else
            OVFadeController.FadeOut(m_duration);
        // Does not wait for the fade: the script goes on while the screen still changes.
        Close();
    }
}

/// <summary>Wakes up all units below an object.</summary>
public sealed class WakeupActors : ClosingAction
{
    public Node? m_actorRoot;

    public static void WakeUp(Node? root)
    {
        root.Reveal(true);
        // Inactive units are included, since a wave may be kept inactive until it is needed.
        foreach (var unit in root.OrNull()?.GetAllBelow<Actor>(inactiveToo: true) ?? [])
        {
            unit.Node.SetActive(true);
            // A unit that has no entrance to play, for which Appearance returns false, is woken
            // directly.
            if (!unit.Appearance(true, 0))
                unit.WakeUp();
        }
    }

    protected override void OnEnter()
    {
        WakeUp(m_actorRoot);
        Close();
    }
}
