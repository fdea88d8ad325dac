using OVMod.Entity;

namespace OVMod.Field;

/// <summary>Moves a unit that steps on it to another mover. That one ignores the unit until it has stepped off.</summary>
public sealed class Mover : Interactional
{
    public Mover? m_destination;

    /// <summary>
    /// True when the destination leads nowhere else. Units under automatic control use only such movers: on any other they
    /// would be sent back and forth.
    /// </summary>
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
