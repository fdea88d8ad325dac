using OVMod.UI;

namespace OVMod;

/// <summary>
/// A flow written in a scene's template. Each child object is a state; the components on it are its actions and transitions.
/// One state is active at a time, and a transition names the event that leads to another one.
/// </summary>
public sealed class ScriptFlow : Component
{
    /// <summary>Variables that all flows share.</summary>
    public static Dictionary<string, string> GlobalVariables { get; } = new(StringComparer.Ordinal);

    private Node? m_state;

    public string? CurrentState => m_state.OrNull()?.Name;

    /// <summary>Follows the current state's transition for this event, if it has one.</summary>
    public void SendEvent(string name)
    {
        if (m_state.OrNull() is not { } state)
            return;
        foreach (var component in state.Components)
        {
            if (component is not ScriptTransition transition || transition.m_event != name)
                continue;
            Enter(Node.Child(transition.m_state));
            return;
        }
    }

    protected override void OnCreate()
    {
        foreach (var state in Node.Children)
            state.SetActive(false);
    }

    protected override void OnStart() => Enter(Node.Children.Count > 0 ? Node.Children[0] : null);

    private void Enter(Node? state)
    {
        if (state is null)
            return;
        m_state.Reveal(false);
        m_state = state;
        state.SetActive(true);
    }
}

/// <summary>Leads from its state to another one.</summary>
public sealed class ScriptTransition : Component
{
    /// <summary>"FINISHED" comes when every action of the state is done.</summary>
    public string m_event = ScriptAction.Finished;
    public string m_state = "";
}
