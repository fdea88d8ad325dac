using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>A missile that leaves its launcher straight, then turns towards its target.</summary>
[NamedInFull]
public sealed class Missile : Projectile
{
    public bool m_isGuided = true;
    public float m_angluarSpeed = 1;

    /// <summary>The missile explodes once the square of its distance to the target is no more than this.</summary>
    public float detonationDistance;

    /// <summary>Seconds of straight flight.</summary>
    public float m_linearTime = 0.1f;

    private float m_linearTimeChecker;

    public override void Activate(Ship? owner, Node? target, Node launcher, float powerIncrease)
    {
        base.Activate(owner, target, launcher, powerIncrease);
        m_linearTimeChecker = m_linearTime;
    }

    protected override void InitRotation() => Node.WorldRotation = m_launcherTransform!.WorldRotation;

    protected override void UpdateRotation()
    {
        if (m_linearTimeChecker > 0)
            m_linearTimeChecker -= GameTime.Delta;
        else if (m_isGuided && m_targetTransform.Alive() && m_targetTransform.WorldPosition - Node.WorldPosition is var way && way != Vector3.Zero)
            Node.WorldRotation = Quaternion.Slerp(Node.WorldRotation, Angles.Looking(way, Node.Up), Math.Min(1, GameTime.Delta * m_angluarSpeed));
    }

    protected override Node? UpdateCollision(out Vector3 hitPosition)
    {
        hitPosition = Node.WorldPosition;
        if (!m_targetTransform.Alive())
            return null;
        return m_isGuided && Vector3.DistanceSquared(hitPosition, m_targetTransform.WorldPosition) <= detonationDistance
            ? m_targetTransform
            : base.UpdateCollision(out hitPosition);
    }
}
