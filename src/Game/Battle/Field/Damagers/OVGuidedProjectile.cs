/*
 * Steers a projectile towards the nearest attackable unit in range. OnUpdate runs the base update
 * first, then searches while it has no target, and passes the way to a found one to Steer. The
 * lock has two sides: Lock and Release tell the unit, and OnInvalidateTarget takes the news that
 * the target is gone. Ending or disabling the projectile releases the unit, so that it does not
 * stay tied to a pooled object.
 */
using OVMod.Entity;

/// <summary>Looks for a target by itself and steers towards it.</summary>
public class OVGuidedProjectile : OVProjectile, IHolder
{
    private const float WARMINGUP_TIME = 0.25f, TARGET_CHECK_TIME = 0.1f, STRAIGHT_CHECK_TIME = 0.2f;
    private const float TooNear = 3, StraightOn = 0.5f, FullTurn = 360;

    /// <summary>
    /// Shared by all guided projectiles, so its contents are good only until the next search.
    /// </summary>
    private static readonly List<Collider> s_seen = [];

    /// <summary>How fast it turns. Below 360 it corrects its course only every 0.2 seconds, otherwise in each frame.</summary>
    public float m_angularSpeed = 360;

    public float m_detectRange = 20;

    private Actor? m_target;
    private Node? m_targetTransform;
    private Vector3 m_direction;
    private float m_checkTime, m_straightCheckTime;
    private bool m_isWarmed, m_lockedDirection;

    public override float MaxRange
    {
        set
        {
            // Only a value above the present range gets through, and only while the life time is
            // computed from the range.
            if (m_autoRecalculateLifeTime && value > m_distance)
                SetRange(value + WARMINGUP_TIME + STRAIGHT_CHECK_TIME);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_lockedDirection = m_isWarmed = false;
        m_checkTime = TARGET_CHECK_TIME;
        m_straightCheckTime = STRAIGHT_CHECK_TIME;
        m_targetTransform = null;
        m_direction = Node.Forward;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Release();
    }

    /// <summary>
    /// Ignores the aim point and keeps the launch direction, because the projectile picks its own
    /// target in flight.
    /// </summary>
    public override Quaternion SetTarget(Vector3 position) => Node.WorldRotation;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_validate || !m_valid)
            return;
        if (!m_isWarmed)
        {
            m_isWarmed = GameTime.Now - m_checkTime >= WARMINGUP_TIME;
            return;
        }
        m_checkTime -= GameTime.Delta;
        if (m_checkTime <= 0)
        {
            // A search that finds nothing is repeated after TARGET_CHECK_TIME, not in the next
            // frame.
            if (!m_targetTransform.Alive() && FindNearestTarget() is { } found)
                Lock(found);
            m_checkTime = TARGET_CHECK_TIME;
        }
        if (m_targetTransform.Alive())
            Steer(m_targetTransform.WorldPosition - Node.WorldPosition);
    }

    /// <summary>
    /// Within 3 metres the course is locked and the projectile flies straight on. The 0.5 seconds
    /// of the lock run only while it is farther away than that again; the timer then ends at 0, so
    /// the next call takes a new course at once.
    /// </summary>
    private void Steer(Vector3 way)
    {
        var distance = Math.Max(TooNear, way.Length());
        if (m_lockedDirection)
        {
            if (distance > TooNear && (m_straightCheckTime -= GameTime.Delta) <= 0)
                (m_lockedDirection, m_straightCheckTime) = (false, 0);
            return;
        }
        if (distance <= TooNear)
        {
            (m_lockedDirection, m_straightCheckTime) = (true, StraightOn);
            return;
        }
        m_straightCheckTime -= GameTime.Delta;
        if (m_straightCheckTime <= 0 || m_angularSpeed >= FullTurn)
            (m_direction, m_straightCheckTime) = (way / distance, STRAIGHT_CHECK_TIME);
        // The factor is a share of the remaining turn: a speed of 20 and a frame of 0.02 seconds
        // give 0.4, and from 1 on the projectile points along m_direction at once.
        Node.WorldRotation = Quaternion.Slerp(Node.WorldRotation, Angles.Looking(m_direction, Vector3.UnitY), Math.Clamp(m_angularSpeed * GameTime.Delta, 0, 1));
    }

    private Actor? FindNearestTarget()
    {
        s_seen.Clear();
        // The mask also contains walls and terrain; the Actor test below drops what is not a unit.
        // Squared distances are enough to find the nearest.
        Physics.OverlapSphere(Node.WorldPosition, m_detectRange, m_colLayerMask, s_seen);
        Actor? best = null;
        var nearest = float.MaxValue;
        foreach (var collider in s_seen)
            if (collider.Get<Actor>() is { } unit && unit.IsAttackable() && !unit.IsHolding(this)
                && Vector3.DistanceSquared(unit.Node.WorldPosition, Node.WorldPosition) is var distance && distance < nearest)
                (best, nearest) = (unit, distance);
        return best;
    }

    private void Lock(Actor unit)
    {
        unit.OnLockedByHolder(this);
        m_target = unit;
        m_targetTransform = unit.HitTransform;
    }

    private void Release()
    {
        // The fields are cleared before the unit is told, so a call back from it would find no
        // target here. A second Release, as when OnDisable follows OnInvalidate, has nothing left
        // to unlock.
        var target = m_target;
        (m_target, m_targetTransform) = (null, null);
        target.OrNull()?.OnUnlockedByHolder(this);
    }

    /// <summary>Called when the locked target is gone; the projectile looks for another one at once.</summary>
    public void OnInvalidateTarget(ITarget target)
    {
        (m_target, m_targetTransform) = (null, null);
        // A lock taken near the old target must not delay steering to the next one.
        m_lockedDirection = false;
        m_checkTime = 0;
    }

    protected override void OnInvalidate()
    {
        Release();
        // m_isHit is set before this call when a hit used the projectile up, so only other endings
        // are reported here.
        if (!m_isHit)
            m_hitInfo.OnInvalidate(Node.WorldPosition);
        base.OnInvalidate();
    }
}
