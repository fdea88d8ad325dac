using OVMod.Engine.Rendering;

/// <summary>Plays its particles once each time it is taken from the pool.</summary>
public sealed class OneShotParticle : Component
{
    private ParticleView? m_particleSystem;
    private bool m_init;
    private Action? m_giveBack;

    protected override void OnCreate()
    {
        m_particleSystem = Get<ParticleView>();
        if (m_particleSystem is not null)
            m_particleSystem.PlayAtOnce = false;
    }

    protected override void OnEnable()
    {
        if (!m_init)
        {
            m_init = true; // the pool has just created the object and not used it yet
            return;
        }
        m_particleSystem.OrNull()?.Play();
        Delay(m_particleSystem.OrNull()?.Life ?? 0, m_giveBack ??= () => OVPoolManager.Destroy(Node));
    }

    protected override void OnDisable() => CancelDelays();
}
