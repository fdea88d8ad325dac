/*
 * Enabling starts the particles and the trail, and StartTrasing hangs the node on the object to
 * follow. StopTracing detaches it and starts the fade, during which OnLateUpdate waits before
 * giving the node back to the pool.
 */
using OVMod.Engine.Rendering;

/// <summary>A trail that follows an object until it is stopped. It returns to the pool when its particles have faded.</summary>
public sealed class TrailEffectWrapper : Component
{
    private ParticleView? m_particleSystem;
    private TrailView? m_trail;
    private bool m_tracing;
    private Node? m_beforeParent;
    private float m_disappearTime;

    protected override void OnCreate()
    {
        m_particleSystem = Get<ParticleView>();
        m_trail = Get<TrailView>();
        ShowTrail(false);
    }

    protected override void OnEnable()
    {
        m_tracing = true;
        m_particleSystem.OrNull()?.Play();
        ShowTrail(true);
    }

    /// <summary>
    /// Clears the local pose and leftover particles, so that the next use does not begin with those
    /// of the last.
    /// </summary>
    protected override void OnDisable()
    {
        Node.Position = Vector3.Zero;
        Node.Rotation = Quaternion.Identity;
        if (m_particleSystem.Alive())
        {
            m_particleSystem.Stop();
            m_particleSystem.Clear();
        }
        ShowTrail(false);
    }

    public void StartTrasing(Node parent)
    {
        // Must be read before attaching, because StopTracing puts the node back under this parent.
        m_beforeParent = Node.Parent;
        Node.Attach(parent);
        m_particleSystem.OrNull()?.Play();
    }

    public void StopTracing()
    {
        m_tracing = false;
        m_disappearTime = 0;
        // Read before the parent changes; afterwards Node.Parent would be the old parent and no
        // longer the followed object.
        var turn = Node.Parent?.WorldRotation ?? Quaternion.Identity;
        Node.SetParent(m_beforeParent.OrNull(), keepWorld: true);
        Node.WorldRotation = turn;
        if (m_particleSystem.Alive())
        {
            m_particleSystem.Stop();
            m_disappearTime = m_particleSystem.Life;
        }
        ShowTrail(false);
    }

    protected override void OnLateUpdate()
    {
        if (m_tracing)
            return;
        if (m_disappearTime > 0)
            m_disappearTime -= GameTime.Delta;
        // Both the time and the particle count must run out. Without a particle system the time is
        // 0, so the node goes back at the next late update.
        if (m_disappearTime <= 0 && m_particleSystem.OrNull() is not { Count: > 0 })
            OVPoolManager.Destroy(Node);
    }

    private void ShowTrail(bool show)
    {
        if (m_trail.Alive())
            m_trail.Enabled = show;
    }
}
