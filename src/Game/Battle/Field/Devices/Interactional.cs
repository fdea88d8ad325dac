using OVMod.Engine.Motion;
using OVMod.Entity;

namespace OVMod.Field;

/// <summary>A device that is triggered when a unit walks into it.</summary>
public class Interactional : Entity.Entity, ITriggerListener
{
    public bool m_oneShot, m_switchOnAtStart;

    /// <summary>Seconds before it can be touched again.</summary>
    public float m_coolTime = 1;

    public Clip? m_defaultAniClip, m_touchedAniClip, m_coolingAniClip;
    public int m_touchableLayerMask;

    /// <summary>Shown while the device is switched on.</summary>
    public Node? m_activateTarget;

    private Collider? m_collider;
    private bool m_switchOn, m_reentry;
    private float m_coolingTime;

    /// <summary>When true, a unit that stands in the device must leave it before it can trigger it again.</summary>
    public bool UsingReentry { set => m_reentry = value; }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_collider = Get<Collider>();
        if (m_collider is not null)
            m_collider.IsTrigger = true;
        Node.SetLayer(Layers.Index("Trigger"), below: false);
        m_activateTarget?.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_switchOnAtStart)
            SwitchOn();
    }

    /// <summary>Returns false when the device has no object to show.</summary>
    public bool SwitchOn()
    {
        Enabled = m_switchOn = true;
        m_activateTarget?.SetActive(true);
        OnReadyForInteraction();
        return m_activateTarget is not null;
    }

    public void SwitchOff()
    {
        Enabled = m_switchOn = false;
        m_activateTarget?.SetActive(false);
        m_animation.OrNull()?.Stop();
    }

    protected virtual void OnReadyForInteraction()
    {
        m_coolingTime = 0;
        if (m_collider.Alive())
            m_collider.Enabled = true;
        PlayClip(m_defaultAniClip);
    }

    protected virtual void OnTouched(Actor actor)
    {
        Logger.Trace("Touched");
        if (m_collider.Alive())
            m_collider.Enabled = false;
        if (!m_oneShot)
            m_coolingTime = m_coolTime;
        var length = PlayClip(m_touchedAniClip);
        if (length > 0 && !m_oneShot)
            Delay(length, PlayCoolingAnimation);
    }

    public void PlayCoolingAnimation()
    {
        if (m_coolingTime > 0)
            PlayClip(m_coolingAniClip);
    }

    protected override void OnUpdate()
    {
        if (m_coolingTime > 0 && (m_coolingTime -= GameTime.Delta) <= 0)
            OnReadyForInteraction();
    }

    public void TriggerEntered(Collider own, Collider other) => Touch(other);

    public void TriggerStays(Collider own, Collider other) => Touch(other);

    public void TriggerLeft(Collider own, Collider other)
    {
        if (m_switchOn && Visitor(other) is not null)
            m_reentry = false;
    }

    /// <summary>Returns the clip's length in seconds. A clip that the animation does not have yet is added first.</summary>
    private float PlayClip(Clip? clip)
    {
        if (clip is not null && m_animation.Alive() && m_animation[clip.Name] is null)
            m_animation.AddClip(clip);
        return PlayAnimation(clip);
    }

    private void Touch(Collider other)
    {
        if (m_switchOn && !m_reentry && m_coolingTime <= 0 && Visitor(other) is { } unit)
            OnTouched(unit);
    }

    private Actor? Visitor(Collider other) => (m_touchableLayerMask & 1 << other.Node.Layer) != 0 ? other.Node.Get<Actor>() : null;
}
