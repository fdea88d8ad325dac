using OVMod.Entity;

namespace OVMod.Field;

/// <summary>The way out of a phase: opens when its enemies are gone.</summary>
public sealed class PhaseGate : Interactional
{
    private Phase? m_phase;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_phase = Node.Parent?.Get<Phase>();
        m_oneShot = false;
    }

    protected override void OnTouched(Actor actor)
    {
        base.OnTouched(actor);
        if (m_phase.OrNull()?.OnArrivedAtGate(actor) == true)
            Enabled = false;
        else
            Logger.Error("SSSSSSSSSSSSSSSSSSSSSSS");
    }
}
