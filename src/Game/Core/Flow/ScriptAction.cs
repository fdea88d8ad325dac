namespace OVMod;

/// <summary>An action of a flow, which runs while its state is active.</summary>
public abstract class ScriptAction : Component
{
    public const string Finished = "FINISHED";

    private bool m_isDone;

    protected ScriptFlow? Flow => Node.GetAbove<ScriptFlow>();

    protected virtual void OnEnter() { }

    protected virtual void OnExit() { }

    protected override void OnEnable()
    {
        m_isDone = false;
        OnEnter();
    }

    protected override void OnDisable() => OnExit();

    /// <summary>Marks this action as done. The state finishes when all its actions are.</summary>
    protected void Finish()
    {
        m_isDone = true;
        foreach (var component in Node.Components)
            if (component is ScriptAction { m_isDone: false })
                return;
        Send(Finished);
    }

    protected void Send(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            Flow?.SendEvent(name);
    }
}
