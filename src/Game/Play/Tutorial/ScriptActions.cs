using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.ScriptActions;

/// <summary>An action that may lead out of its state by an event of its own when it is done.</summary>
public abstract class ClosingAction : ScriptAction
{
    public string m_closeEvent = "";

    protected void Close()
    {
        if (!IsRunning)
            return;
        Send(m_closeEvent);
        if (IsRunning)
            Finish();
    }
}

/// <summary>Calls operations of the scene.</summary>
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

/// <summary>Waits for a word on the bus.</summary>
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

/// <summary>Waits until a chapter has ended.</summary>
public sealed class ActivateTutorialChapter : ScriptAction
{
    public string m_chapterId = "";

    protected override void OnEnter() => TutorialManager.Instance?.OnEndChapter += OnEnd;

    protected override void OnExit() => TutorialManager.Instance?.OnEndChapter -= OnEnd;

    private void OnEnd(SubSystem.Tutorial.Chapter chapter)
    {
        if (chapter.Reference.Id == m_chapterId)
            Finish();
    }
}

/// <summary>Plays the next step of the running chapter.</summary>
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
        Close();
    }
}

/// <summary>Waits until all units below an object have fallen.</summary>
public sealed class IsDestroyEnemies : ScriptAction
{
    public Node? m_enemyRoot;
    public string m_finishEvent = "";

    private readonly HashSet<Actor> m_targetArray = [];

    protected override void OnEnter()
    {
        m_targetArray.UnionWith(m_enemyRoot.OrNull()?.GetAllBelow<Actor>(inactiveToo: true) ?? []);
        foreach (var unit in m_targetArray)
            unit.OnDeathCallback += OnDeath;
        if (m_targetArray.Count == 0)
            Done();
    }

    protected override void OnExit()
    {
        foreach (var unit in m_targetArray)
            unit.OnDeathCallback -= OnDeath;
        m_targetArray.Clear();
    }

    private void OnDeath(Actor unit)
    {
        if (m_targetArray.Remove(unit) && m_targetArray.Count == 0)
            Done();
    }

    private void Done()
    {
        Send(m_finishEvent);
        if (IsRunning)
            Finish();
    }
}

/// <summary>Asks a captain without a name for one.</summary>
public sealed class OpenInputNameDialog : ClosingAction
{
    protected override void OnEnter()
    {
        if (PlayerManager.LocalPlayer is not { Name.Length: 0 } || DialogManager.Open("PLAYER_NAME_DIALOG")?.AddCloseCallback(Close) is null)
            Close();
    }
}

public sealed class ShowConversationDialog : ClosingAction
{
    public string m_message = "";

    protected override void OnEnter()
    {
        if (DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetMessage(m_message).AddCloseCallback(Close) is null)
            Close();
    }
}

/// <summary>Brings all units below an object into the battle.</summary>
public sealed class WakeupActors : ClosingAction
{
    public Node? m_actorRoot;

    protected override void OnEnter()
    {
        m_actorRoot.OrNull()?.SetActive(true);
        foreach (var unit in m_actorRoot.OrNull()?.GetAllBelow<Actor>(inactiveToo: true) ?? [])
        {
            unit.Node.SetActive(true);
            if (!unit.Appearance(true, 0))
                unit.WakeUp();
        }
        Close();
    }
}
