namespace OVMod.Entity;

/// <summary>An add-on that prepares a unit for its role and is told what happens to it.</summary>
public abstract class ActorBooster : Component
{
    protected Actor m_actor = null!;

    public virtual void Init(Actor actor)
    {
        m_actor = actor;
        actor.OnWakeupCallback += OnWakeup;
        actor.OnDeathCallback += OnDeath;
        actor.OnUpdateTargetCallback += OnUpdateTarget;
    }

    public virtual void OnWakeup(Actor actor) { }

    public virtual void OnDeath(Actor actor) { }

    public virtual void OnUpdateTarget(Actor actor, Actor? target) { }

    /// <summary>Called when the battle is decided.</summary>
    public virtual void OnInvalidate() { }
}
