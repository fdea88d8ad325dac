using OVMod.Engine.Navigation;
using OVMod.Engine.Templates;
using OVMod.Entity;

/// <summary>Climbs out of sight and comes down on its target.</summary>
public class OVPrecisionBombingProjectile : OVProjectile
{
    private const float WARMINGUP_TIME = 1, Height = 10, BlindRange = 5;

    /// <summary>It takes some ticks to start falling, touch the ground and explode.</summary>
    private const float LandingTime = 0.12f;

    private static readonly Quaternion s_up = Angles.Looking(Vector3.UnitY, Vector3.UnitZ), s_down = Angles.Looking(-Vector3.UnitY, Vector3.UnitZ);
    private static readonly List<Collider> s_ground = [];

    public NodeTemplate? m_targetMarkFXPrefab;
    public AudioClip? m_burstSndClip;

    private float m_isWarmingTime;
    private bool m_isAimed;

    protected override void OnEnable()
    {
        base.OnEnable();
        m_isSelfDestruct = true;
        m_isAimed = false;
        m_isWarmingTime = WARMINGUP_TIME;
        Node.WorldRotation = s_up;
    }

    public override Quaternion SetTarget(Vector3 position)
    {
        (m_targetPosition, m_isAimed) = (position, true);
        // The position of a target unit is that of its body, but the warning mark belongs on the ground.
        var ground = position with { Y = NavArea.Current?.HeightAt(position) ?? position.Y };
        var mark = OVPoolManager.Spawn(m_targetMarkFXPrefab, ground, Quaternion.Identity);
        BlowMark.Announce(mark, m_subDamagerPrefab, WARMINGUP_TIME + (Height + position.Y - ground.Y) / m_speed + LandingTime);
        mark?.Get<OVSideLight>()?.Show(m_hitInfo.Generator);
        return Node.WorldRotation;
    }

    protected override void OnUpdate()
    {
        if (!m_isAimed)
        {
            // Without a target the bomb falls ahead of its shooter.
            var shooter = m_hitInfo.Generator.OrNull()?.Node;
            SetTarget(shooter is null ? Node.WorldPosition : shooter.WorldPosition + shooter.Forward * BlindRange);
        }
        if (m_isWarmingTime <= 0)
        {
            base.OnUpdate();
            return;
        }
        m_isWarmingTime -= GameTime.Delta;
        if (m_isWarmingTime > 0)
        {
            Fly();
            return;
        }
        m_isWarmingTime = 0;
        Node.WorldPosition = m_targetPosition + new Vector3(0, Height, 0);
        Node.WorldRotation = s_down;
        Node.Jump();
    }

    protected override bool FlyOut() => false;

    /// <summary>Collides with the ground only.</summary>
    protected override bool CheckCollision(List<Actor> list)
    {
        s_ground.Clear();
        return Physics.OverlapSphere(Node.WorldPosition - Node.Forward * 0.5f, m_radius, StaticLayers, s_ground) == 0;
    }

    protected override void OnInvalidate()
    {
        Node.WorldPosition = m_targetPosition;
        if (m_burstSndClip is not null && OVMod.Audio.Manager.IsValidInstance)
            OVMod.Audio.Manager.Instance!.PlayEffect(m_burstSndClip, m_targetPosition);
        base.OnInvalidate();
    }
}
