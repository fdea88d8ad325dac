namespace OVMod.Entity.Addon;

/// <summary>Takes a sixtieth of the unit's life each second, so that it dies within a minute.</summary>
[Order(Orders.Units + 1)]
public sealed class TimeLimited : Component
{
    private const uint Ticks = 60;

    private Actor? m_actor;
    private float m_deltaLife;

    protected override void OnEnable() => m_deltaLife = 0;

    protected override void OnStart() => m_actor = Get<Actor>();

    protected override void OnLateUpdate()
    {
        if (!m_actor.Alive() || !m_actor.IsAttackable() || (m_deltaLife += GameTime.Delta) < 1)
            return;
        m_deltaLife -= 1;
        var loss = Math.Max(1, m_actor.MaxLife / Ticks);
        m_actor.Life -= Math.Min(loss, m_actor.Life);
        if (!m_actor.IsLive())
            m_actor.OnDeath();
    }
}
