/*
 * Swaps two sets of objects when told that the unit lives or has died, stopping the particle
 * effects of one set and starting those of the other.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>Shows some objects while the unit lives and others after its death.</summary>
public sealed class LiveDeadSwitcher : Component
{
    public Node[] m_liveObjects = [];
    public Node[] m_deadObjects = [];

    public void OnLive() => Switch(m_deadObjects, m_liveObjects);

    public void OnDead() => Switch(m_liveObjects, m_deadObjects);

    private static void Switch(Node[] off, Node[] on)
    {
        // Switching off comes first, so an object listed in both sets ends up active.
        foreach (var node in off)
        {
            foreach (var effect in node.EachBelow<ParticleView>(true))
                effect.Stop();
            node.SetActive(false);
        }
        foreach (var node in on)
        {
            foreach (var effect in node.EachBelow<ParticleView>(true))
                effect.Play();
            node.SetActive(true);
        }
    }
}
