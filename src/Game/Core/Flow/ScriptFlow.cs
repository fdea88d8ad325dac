using OVMod.UI;

namespace OVMod;

/// <summary>
/// A flow that a scene's author writes as objects: each object below this one is a state, the components on it are what
/// happens there. One state is active at a time; its transitions say which event leads where.
/// </summary>
public sealed class ScriptFlow : Component
{
    /// <summary>Texts that all flows share.</summary>
    public static Dictionary<string, string> GlobalVariables { get; } = new(StringComparer.Ordinal);

    private Node? m_state;

    public string? CurrentState => m_state.OrNull()?.Name;

    /// <summary>Leaves the state by the transition of that name; without one nothing happens.</summary>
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
