/*
 * Flies straight ahead, one tested step per frame, until its life runs out or it meets a collider.
 * Activate must follow each spawn, because a pooled instance still holds the owner and the spent
 * life of its last flight.
 */
using OVMod.Engine.Templates;

namespace OVMod.Entity;

/// <summary>A shot for show: it explodes on whatever it meets, and does no damage.</summary>
public sealed class BattleshipProjectile : Component
{
    public float m_life = 2, m_velocity = 1000;
    public NodeTemplate? m_impactVfxPrefab;

    private Node? m_owner;
    private float m_curLife;

    public void Activate(Node? owner, Quaternion direction)
    {
        (m_owner, m_curLife) = (owner, m_life);
        Node.WorldRotation = direction;
    }

    protected override void OnUpdate()
    {
        if ((m_curLife -= GameTime.Delta) <= 0)
        {
            OVPoolManager.Destroy(Node);
            return;
        }
        var next = Node.WorldPosition + Node.Forward * (m_velocity * GameTime.Delta);
        // Tests the whole step, as 0.02 s at speed 1000 covers 20 units and could jump a wall. The
        // owner's own node doesn't stop the shot.
        if (!Physics.Linecast(Node.WorldPosition, next, Layers.All, out var hit, triggersToo: false) || hit.Collider.Node == m_owner)
        {
            Node.WorldPosition = next;
            return;
        }
        // The explosion's up axis is the surface's normal.
        OVPoolManager.Spawn(m_impactVfxPrefab, hit.Point, Angles.Looking(hit.Normal, Vector3.UnitY) * Angles.FromEuler(90, 0, 0));
        hit.Collider.Get<Fx.ForceField>()?.OnHit(hit.Point, 1);
        OVPoolManager.Destroy(Node);
    }
}
