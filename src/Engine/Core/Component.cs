using System.Runtime.CompilerServices;

namespace OVMod.Engine;

/// <summary>A behaviour on a scene object. Override the hooks that you need; the others cost nothing.</summary>
public abstract class Component
{
    [InlineArray(4)]
    internal struct Slots { private int m_first; }

    private Node? m_node;
    private bool m_enabled = true;
    internal Slots HookSlots;
    internal bool Created, Running, Started;

    /// <summary>Which lists to search when the component is destroyed. Most components are in none of them.</summary>
    internal bool HasListened, HasRoutines, HasDelays;

    /// <summary>The object that this component sits on.</summary>
    public Node Node
    {
        get => m_node ?? throw new InvalidOperationException($"{GetType().Name} sits on no object yet");
        internal set => m_node = value;
    }

    public bool IsDestroyed { get; internal set; }

    /// <summary>The component's own switch. While off, its frame hooks are not called; routines and delayed calls go on.</summary>
    public bool Enabled
    {
        get => m_enabled;
        set
        {
            if (m_enabled == value)
                return;
            m_enabled = value;
            if (!Created)
                return;
            if (m_node is { IsActive: true })
                SetRunning(value);
            else
                OnSwitchedHidden();
        }
    }

    /// <summary>Switched on, on an object that is active in the hierarchy.</summary>
    public bool IsRunning => Running;

    /// <summary>Called once, when the object is first active: inside Instantiate, parents before children.</summary>
    protected virtual void OnCreate() { }

    /// <summary>Called each time the component is enabled.</summary>
    protected virtual void OnEnable() { }

    /// <summary>Called once, in the first tick, before the first update. By then whoever created the object has filled it in.</summary>
    protected virtual void OnStart() { }

    /// <summary>Called every 0.02 scaled seconds.</summary>
    protected virtual void OnPhysics() { }

    /// <summary>Called every tick.</summary>
    protected virtual void OnUpdate() { }

    /// <summary>Called every tick, after all updates, routines and tweens.</summary>
    protected virtual void OnLateUpdate() { }

    /// <summary>
    /// Called for each picture, in real time: for pointer, hover, scrolling and interface tweens.
    /// <see cref="Loop.DisplayDelta"/> is the time step.
    /// </summary>
    protected virtual void OnDisplay() { }

    /// <summary>Called each time the component is disabled.</summary>
    protected virtual void OnDisable() { }

    /// <summary>Called when <see cref="Enabled"/> changes while the object is hidden, which neither enables nor disables the component.</summary>
    protected virtual void OnSwitchedHidden() { }

    /// <summary>Called once, at the end of the tick in which the component was destroyed.</summary>
    protected virtual void OnDestroy() { }

    public T? Get<T>() where T : class => Node.Get<T>();

    /// <summary>Starts a routine. It runs at once up to its first wait, and stops when the object is deactivated or destroyed.</summary>
    public Routine Run(IEnumerator<Wait> steps) => Routines.Start(this, steps);

    public void StopRoutines() => Routines.StopAll(this);

    /// <summary>Makes a call after the given scaled seconds, even when the object has been deactivated meanwhile.</summary>
    public void Delay(float seconds, Action call, float repeatEvery = -1) => DelayedCalls.Add(this, seconds, call, repeatEvery);

    public void CancelDelay(Action call) => DelayedCalls.Cancel(this, call);
    public void CancelDelays() => DelayedCalls.Cancel(this, null);

    /// <summary>Removes this component at the end of the frame.</summary>
    public void Destroy() => Loop.DestroyLater(this);

    public override string ToString() => m_node == null ? GetType().Name : $"{m_node.Path}:{GetType().Name}";

    internal void CallPhysics() => OnPhysics();
    internal void CallUpdate() => OnUpdate();
    internal void CallLateUpdate() => OnLateUpdate();
    internal void CallDisplay() => OnDisplay();

    internal void CallCreate()
    {
        if (Created || IsDestroyed)
            return;
        Created = true;
        try
        { OnCreate(); }
        catch (Exception e) { Log.Error($"{this} create", e); }
    }

    internal void CallStart()
    {
        if (Started || !Running)
            return;
        Started = true;
        try
        { OnStart(); }
        catch (Exception e) { Log.Error($"{this} start", e); }
    }

    internal void SetRunning(bool on)
    {
        if (Running == on || IsDestroyed)
            return;
        Running = on;
        var plan = HookPlan.Of(GetType());
        if (on)
        {
            Loop.Register(this, plan);
            try
            { OnEnable(); }
            catch (Exception e) { Log.Error($"{this} enable", e); }
        }
        else
        {
            Loop.Unregister(this, plan);
            try
            { OnDisable(); }
            catch (Exception e) { Log.Error($"{this} disable", e); }
        }
    }

    internal void CallDestroy()
    {
        if (IsDestroyed)
            return;
        SetRunning(false);
        if (Created)
        {
            try
            { OnDestroy(); }
            catch (Exception e) { Log.Error($"{this} destroy", e); }
        }
        IsDestroyed = true;
        if (HasListened)
            Bus.Forget(this);
        if (HasRoutines)
            Routines.StopAll(this);
        if (HasDelays)
            DelayedCalls.Cancel(this, null);
    }
}
