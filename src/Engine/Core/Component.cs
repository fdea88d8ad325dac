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

    /// <summary>What must be looked through when the component goes; most have none of it.</summary>
    internal bool HasListened, HasRoutines, HasDelays;

    /// <summary>The object that this component sits on.</summary>
    public Node Node
    {
        get => m_node ?? throw new InvalidOperationException($"{GetType().Name} sits on no object yet");
        internal set => m_node = value;
    }

    public bool IsDestroyed { get; internal set; }

    /// <summary>The component's own switch. Off: no frame hooks; methods, routines and delayed calls go on.</summary>
    public bool Enabled
    {
        get => m_enabled;
        set
        {
            if (m_enabled == value)
                return;
            m_enabled = value;
            if (m_node is { IsActive: true } && Created)
                SetRunning(value);
        }
    }

    /// <summary>Switched on, on an object that is active in the hierarchy.</summary>
    public bool IsRunning => Running;

    /// <summary>Once, synchronously inside instantiate, at the first activation in the hierarchy, root first.</summary>
    protected virtual void OnCreate() { }

    /// <summary>Called each time the component is enabled.</summary>
    protected virtual void OnEnable() { }

    /// <summary>Once, in the first frame, before the first update; whoever made the object has filled it by then.</summary>
    protected virtual void OnStart() { }

    /// <summary>Every 0.02 scaled seconds.</summary>
    protected virtual void OnPhysics() { }

    /// <summary>Every game tick.</summary>
    protected virtual void OnUpdate() { }

    /// <summary>Every game tick after all updates, routines and tweens.</summary>
    protected virtual void OnLateUpdate() { }

    /// <summary>At the display's own rate, on real time: pointer, hover, scrolling, interface tweens. <see cref="Loop.DisplayDelta"/> gives the step.</summary>
    protected virtual void OnDisplay() { }

    /// <summary>Called each time the component is disabled.</summary>
    protected virtual void OnDisable() { }

    /// <summary>Once, at the end of the frame in which it was destroyed.</summary>
    protected virtual void OnDestroy() { }

    public T? Get<T>() where T : class => Node.Get<T>();

    /// <summary>Starts a routine: it runs at once up to its first wait, and ends with the object's deactivation or destruction.</summary>
    public Routine Run(IEnumerator<Wait> steps) => Routines.Start(this, steps);

    public void StopRoutines() => Routines.StopAll(this);

    /// <summary>Calls back after so many scaled seconds, even when the object has been deactivated meanwhile.</summary>
    public void Delay(float seconds, Action call, float repeatEvery = -1) => DelayedCalls.Add(this, seconds, call, repeatEvery);

    public void CancelDelay(Action call) => DelayedCalls.Cancel(this, call);
    public void CancelDelays() => DelayedCalls.Cancel(this, null);
    public bool IsDelayed(Action call) => DelayedCalls.Has(this, call);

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
