using OVMod.Entity;

namespace OVMod.Field;

/// <summary>Carries whoever steps on it to its partner, which ignores him until he has stepped off.</summary>
public sealed class Mover : Interactional
{
    public Mover? m_destination;

    protected override void OnCreate()
    {
        m_switchOnAtStart = true;
        base.OnCreate();
    }

    protected override void OnTouched(Actor actor)
    {
        base.OnTouched(actor);
        if (!m_destination.Alive() || actor.Controller is not { IsAIControl: false })
            return;
        m_destination.UsingReentry = true;
        actor.SetPosition(m_destination.Node.WorldPosition);
        actor.Node.Jump();
    }
}
