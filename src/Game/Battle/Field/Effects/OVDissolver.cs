/*
 * Stays disabled until StartDissolve enables it, then counts m_holdingTime down in OnLateUpdate
 * and destroys the entity.
 */
using OVMod.Entity;

/// <summary>Destroys a dead unit after a while.</summary>
public sealed class OVDissolver : Component
{
    public float m_holdingTime = 1;

    private Entity? m_entity;
    private bool m_dissolving, m_reservedToDestroy;
    private float m_dissolvingTime;

    protected override void OnCreate()
    {
        m_entity = Get<Entity>();
        Enabled = false;
    }

    protected override void OnEnable() => m_reservedToDestroy = false;

    /// <summary>
    /// A start that is still waiting must not run once the component is gone.
    /// </summary>
    protected override void OnDestroy() => CancelDelays();

    public void Dissolve(float delayTime)
    {
        if (delayTime > 0)
            Delay(delayTime, StartDissolve);
        else
            StartDissolve();
    }

    public void StartDissolve()
    {
        Enabled = m_dissolving = true;
        m_dissolvingTime = m_holdingTime;
    }

    protected override void OnLateUpdate()
    {
        // The flag is set in one late update and acted on in the next, so the entity outlasts its
        // countdown by a frame.
        if (m_reservedToDestroy)
        {
            Enabled = false;
            m_entity.OrNull()?.ImmDestroy();
        }
        else if (m_dissolving && (m_dissolvingTime -= GameTime.Delta) <= 0)
            m_reservedToDestroy = true;
    }
}
