using OVMod.Engine.Templates;
using OVMod.Entity;

/// <summary>One of two linked pads. It only shows the effects of leaving and arriving; the stage moves the unit.</summary>
public sealed class WarpDrive : Entity, ITriggerListener
{
    public NodeTemplate? m_warpInEffect, m_warpOutEffect;
    public WarpDrive? m_destination;

    private Actor? m_passenger;

    public void WarpIn(Actor passenger)
    {
        m_passenger = passenger;
        Run(Warp(passenger));
    }

    /// <summary>Shows the arrival. The pad ignores this unit until it has left the pad.</summary>
    public void WarpOut(Actor passenger)
    {
        m_passenger = passenger;
        Show(m_warpOutEffect);
    }

    public void TriggerEntered(Collider own, Collider other)
    {
        if (m_destination.Alive() && !m_passenger.Alive() && other.Get<Actor>() is { } unit)
            WarpIn(unit);
    }

    public void TriggerLeft(Collider own, Collider other)
    {
        if (other.Get<Actor>() == m_passenger)
            m_passenger = null;
    }

    private IEnumerator<Wait> Warp(Actor passenger)
    {
        Show(m_warpInEffect);
        yield return Wait.Frame;
        m_destination.OrNull()?.WarpOut(passenger);
    }

    private void Show(NodeTemplate? effect)
    {
        if (effect is not null)
            effect.Instantiate().WorldPosition = Node.WorldPosition;
    }
}
