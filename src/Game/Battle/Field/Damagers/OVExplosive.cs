using OVMod.Entity;

/// <summary>Strikes in a ball around it.</summary>
public class OVExplosive : OVDamager
{
    public float m_radius = 1;

    protected override bool CheckCollision(List<Actor> list) => CheckBall(Node.WorldPosition, m_radius, list);
}
