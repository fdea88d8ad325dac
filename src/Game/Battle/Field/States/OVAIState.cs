using OVMod.Engine;
using OVMod.Entity;

/// <summary>What a unit does by itself while it does not act: stand, chase, patrol, follow. Its controller runs one at a time.</summary>
public abstract partial class OVAIState : Component
{
    protected Node m_transform = null!;
    protected Actor m_actor = null!;
    protected ActorController m_controller = null!;
    protected ActionOperator? m_actionTable;
    protected Vector3 m_paramPosition;
    protected float m_elapsedTime;

    /// <summary>A detecting state does not switch to this one.</summary>
    public bool m_ignored;

    public float ElapsedTime => m_elapsedTime;

    public virtual void Initialize(ActorController controller)
    {
        m_controller = controller;
        m_actor = controller.Actor;
        m_transform = m_actor.Node;
        m_actionTable = controller.ActionTable;
    }

    public virtual void OnEnterState() => m_elapsedTime = 0;

    public virtual void OnLeaveState()
    {
        if (m_actor.Alive())
            m_actor.FacingDirection = Vector3.Zero;
        m_elapsedTime = 0;
    }

    public virtual void OnArriveAtDestination() { }

    /// <summary>One step of thought. False: asleep, or another state has taken over.</summary>
    public virtual bool UpdateState()
    {
        if (!m_actor.IsWakeUp)
            return false;
        m_elapsedTime += GameTime.Delta;
        return true;
    }

    public virtual bool OnAETrigger(float time) => m_actionTable?.OnTrigger(time) ?? true;

    public virtual bool OnAESoundFXSignal(int index) => m_actionTable?.OnSoundFXSignal(index) ?? true;

    public void SetParam(Vector3 position) => m_paramPosition = position;
}
