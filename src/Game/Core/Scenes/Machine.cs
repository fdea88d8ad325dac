namespace OVMod.StateMachine;

/// <summary>
/// A state machine: named states with callbacks for entering, every tick and leaving, and a stack of earlier states. In its
/// first tick it calls PreInitialize, Initialize and PostInitialize.
/// </summary>
public abstract class Machine : Component
{
    /// <summary>
    /// Called every tick with the seconds since the state was entered. The result has no effect: a state ends only when
    /// another one is entered.
    /// </summary>
    public delegate bool onUpdateState(double stateTime);

    public sealed class State(string name, Action? enterCallback, onUpdateState? updateCallback, Action? leaveCallback)
    {
        private double m_stateTime;

        public string Name { get; set; } = name;

        public void OnEnter()
        {
            m_stateTime = 0;
            enterCallback?.Invoke();
        }

        public void OnLeave() => leaveCallback?.Invoke();

        public bool OnUpdate(double deltaTime)
        {
            m_stateTime += deltaTime;
            return updateCallback?.Invoke(m_stateTime) ?? false;
        }

        public void ResetStateTime() => m_stateTime = 0;
    }

    private readonly Dictionary<string, State> m_stateTable = new(StringComparer.Ordinal);
    private readonly List<State> m_statckTable = [];
    private State? m_curState;
    protected bool m_initialized;

    public State? CurState => m_curState;

    public string? CurStateName => m_curState?.Name;

    public float DeltaTime => GameTime.Delta;

    /// <summary>Adds a state. Null when the name is taken.</summary>
    public State? AddState(string name, onUpdateState? updateCallback, Action? enterCallback = null, Action? leaveCallback = null)
    {
        var state = new State(name, enterCallback, updateCallback, leaveCallback);
        return m_stateTable.TryAdd(name, state) ? state : null;
    }

    public bool RemoveState(string name)
    {
        if (!m_stateTable.TryGetValue(name, out var state))
            return false;
        if (state == m_curState)
            Leave();
        return m_stateTable.Remove(name);
    }

    /// <summary>
    /// Leaves the current state, then enters another. Returns null and changes nothing when the name is unknown or that of
    /// the current state. An enter callback may go on to a further state at once.
    /// </summary>
    public virtual State? SetState(string name)
    {
        if (!m_stateTable.TryGetValue(name, out var state) || m_curState?.Name == name)
            return null;
        Leave();
        m_curState = state;
        state.OnEnter();
        return m_curState;
    }

    public void ResetStateTime() => m_curState?.ResetStateTime();

    public void PushState()
    {
        if (m_curState is not null)
            m_statckTable.Add(m_curState);
    }

    /// <summary>Enters the state that was pushed last, anew.</summary>
    public void PopState()
    {
        if (m_statckTable.Count == 0)
            return;
        var state = m_statckTable[^1];
        m_statckTable.RemoveAt(m_statckTable.Count - 1);
        SetState(state.Name);
    }

    public void ClearStack() => m_statckTable.Clear();

    protected virtual void PreInitialize() { }

    /// <summary>Returning false skips <see cref="PostInitialize"/>.</summary>
    protected virtual bool Initialize() => m_initialized = true;

    protected virtual void PostInitialize() { }

    protected override void OnStart()
    {
        if (m_initialized)
            return;
        PreInitialize();
        if (Initialize())
            PostInitialize();
    }

    protected override void OnLateUpdate() => m_curState?.OnUpdate(GameTime.Delta);

    private void Leave()
    {
        var state = m_curState;
        if (state is null)
            return;
        state.OnLeave();
        m_curState = null;
    }
}
