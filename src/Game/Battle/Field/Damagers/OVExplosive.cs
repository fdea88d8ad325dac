/*
 * Tests one sphere around its node, and on creation announces the damager that it will spawn at
 * its end, with its life time as the countdown.
 */
using OVMod.Entity;

/// <summary>Hits everything within its radius.</summary>
public class OVExplosive : OVDamager
{
    public float m_radius = 1;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_isSelfDestruct)
            BlowMark.Announce(Node, m_subDamagerPrefab, m_lifeTime);
    }

    protected override bool CheckCollision(List<Actor> list) => CheckBall(Node.WorldPosition, m_radius, list);
}
