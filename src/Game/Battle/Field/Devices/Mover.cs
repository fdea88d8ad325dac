using OVMod.Entity;

namespace OVMod.Field;

/// <summary>Carries whoever steps on it to its partner, which ignores him until he has stepped off.</summary>
public sealed class Mover : Interactional
{
    public Mover? m_destination;

    /// <summary>It leads to a mover that leads nowhere. Only such a one carries units under automatic control, which would not step off a way back.</summary>
    public bool IsOneWay => m_destination.Alive() && m_destination.m_destination is null;

    protected override void OnCreate()
    {
        m_switchOnAtStart = true;
        base.OnCreate();
    }

    protected override void OnTouched(Actor actor)
    {
        base.OnTouched(actor);
        if (!m_destination.Alive() || actor.Controller is not { } controller || controller.IsAIControl && !IsOneWay)
            return;
        if (!controller.IsAIControl)
            m_destination.UsingReentry = true;
        actor.Stop();
        actor.SetPosition(m_destination.Node.WorldPosition);
        actor.Node.Jump();
    }
}
