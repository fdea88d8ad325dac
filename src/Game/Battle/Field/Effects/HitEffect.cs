using OVMod.Engine.Rendering;

/// <summary>Pops up where a blow landed and is gone at once.</summary>
public sealed class HitEffect : Component
{
    private const float Length = 0.1f;

    private static readonly Func<float, float> s_bounce = Curves.Get("easeOutBounce");

    private double m_activateTime;

    protected override void OnEnable()
    {
        m_activateTime = GameTime.Now;
        Node.Scale = Vector3.Zero;
        Node.Rotation *= Angles.FromEuler(0, 0, GameRandom.Range(0, 360));
    }

    protected override void OnUpdate()
    {
        var share = (float)(GameTime.Now - m_activateTime) / Length;
        if (share > 1)
            OVPoolManager.Destroy(Node);
        else
            Node.Scale = new Vector3(s_bounce(share));
    }
}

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
            m_init = true; // the pool has just made it
            return;
        }
        m_particleSystem.OrNull()?.Play();
        Delay(m_particleSystem.OrNull()?.Life ?? 0, m_giveBack ??= () => OVPoolManager.Destroy(Node));
    }

    protected override void OnDisable() => CancelDelays();
}
