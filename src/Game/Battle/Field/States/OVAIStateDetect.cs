using OVMod.Entity;

/// <summary>Keeps its eyes open: for enemies first, then for somebody to follow.</summary>
public abstract class OVAIStateDetect : OVAIState
{
    private const float CommanderDistance = 2;

    public OVAIState? m_stateDetectedHostile, m_stateDetectedCommander;

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        if (!m_controller.IsAIControl)
            return true;
        if (IsOpen(m_stateDetectedHostile))
        {
            if (Target is { } target && target.IsAttackable())
            {
                m_controller.SetState(m_stateDetectedHostile);
                return false;
            }
            if (m_actor.FindNearestEnemy() is { } enemy)
            {
                m_actor.Target = enemy;
                OnDetectedHostile(enemy);
                return false;
            }
        }
        if (!IsOpen(m_stateDetectedCommander))
            return true;
        if (m_actor.Commander.OrNull() is { } commander)
        {
            if (Vector3.Distance(commander.Node.WorldPosition, m_transform.WorldPosition) < CommanderDistance)
                return true;
            m_controller.SetState(m_stateDetectedCommander);
            return false;
        }
        if (FindCommander() is not { } found)
            return true;
        OnDetectedCommander(found);
        return false;
    }

    /// <summary>The nearest friend; nobody follows himself.</summary>
    private Actor? FindCommander()
    {
        Actor? best = null;
        var nearest = float.MaxValue;
        if (m_actor.FindNearestFriend() is { } friends)
            foreach (var friend in friends)
                if (Vector3.DistanceSquared(friend.Node.WorldPosition, m_transform.WorldPosition) is var distance && distance < nearest && friend.Commander != m_actor)
                    (best, nearest) = (friend, distance);
        return best;
    }

    public virtual void OnDetectedHostile(Actor hostile) => m_controller.SetState(m_stateDetectedHostile);

    public virtual void OnDetectedCommander(Actor commander)
    {
        m_actor.SetCommander(commander);
        m_controller.SetState(m_stateDetectedCommander);
    }
}

/// <summary>Walks to the unit's destination, as to the next gate.</summary>
public class OVAIStateAdvance : OVAIStateDetect
{
    private const float DESTINATION_CHECK_INTERVAL = 0.2f;

    private float m_targetCheckTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        if (m_actor.IsSetDestination)
            m_actor.MoveToPosition(m_actor.Destination);
        m_targetCheckTime = DESTINATION_CHECK_INTERVAL;
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        if (!m_actor.IsSetDestination)
            return true;
        m_targetCheckTime -= GameTime.Delta;
        if (m_actor.IsMoving && m_targetCheckTime >= 0)
            return true;
        m_targetCheckTime = DESTINATION_CHECK_INTERVAL;
        m_actor.MoveToPosition(m_actor.Destination);
        return true;
    }
}

/// <summary>Rests for a while.</summary>
public class OVAIStateIdle : OVAIStateDetect
{
    public OVAIState? m_stateAfterIdle;
    public float m_idleTime = 1;

    private float m_idleChecker;

    public override void Initialize(ActorController controller)
    {
        base.Initialize(controller);
        if (m_stateAfterIdle is null)
            OVMod.Logger.Error("m_stateAfterIdle is null!!");
    }

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_idleChecker = m_idleTime;
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        m_idleChecker -= GameTime.Delta;
        if (m_idleChecker <= 0)
            m_controller.SetState(m_stateAfterIdle);
        return true;
    }
}

/// <summary>One leg of a patrol near the place where the unit started.</summary>
public class OVAIStateSimplePatrol : OVAIStateDetect
{
    public OVAIState? m_stateAfterPatrol;
    public float m_minPatrolRange = 1;
    public float m_maxPatrolRange = 3;

    private Vector3 m_dstPosition, m_startPosition;

    public override void Initialize(ActorController controller)
    {
        base.Initialize(controller);
        if (m_stateAfterPatrol is null)
            OVMod.Logger.Error("m_stateAfterPatrol is null!!");
    }

    public override void OnEnterState()
    {
        base.OnEnterState();
        var here = m_transform.WorldPosition;
        if (Vector3.Distance(here, m_actor.StartPosition) >= m_maxPatrolRange * 2)
            m_dstPosition = m_actor.StartPosition;
        else
        {
            m_startPosition = here;
            m_dstPosition = Pick(m_actor.GetValidSurroundPosition(GameRandom.Range(m_minPatrolRange, m_maxPatrolRange)), out var place) ? place : here;
        }
        m_actor.MoveToPosition(m_dstPosition, OnArrivePatrolPoint);
    }

    public void OnArrivePatrolPoint() => m_controller.SetState(m_stateAfterPatrol);
}

/// <summary>Stands in its place, glances at its commander now and then, and rests.</summary>
public class OVAIStateStand : OVAIStateDetect
{
    private const float LOOK_INTERVAL = 5, IDLE_INTERVAL = 3, Calm = 0.65f;

    public OVAIState? m_stateIdle;

    private double m_latestIdleCheckTime, m_latestLookCheckTime, m_latestIdleTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_latestIdleCheckTime = m_latestIdleTime = 0;
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        var now = GameTime.Now;
        if (m_actor.Commander.OrNull() is { } commander && now - m_latestLookCheckTime > LOOK_INTERVAL)
        {
            m_latestLookCheckTime = now;
            if (GameRandom.Value > Calm && !IsFacingTarget(commander))
            {
                m_actor.FacingDirection = LevelWay(m_transform.WorldPosition, commander.Node.WorldPosition);
                return true;
            }
        }
        if (m_stateIdle is null || now - m_latestIdleCheckTime <= IDLE_INTERVAL)
            return true;
        m_latestIdleCheckTime = now;
        if (m_latestIdleTime + LOOK_INTERVAL >= now && GameRandom.Value <= Calm)
            return true;
        m_latestIdleTime = now;
        m_controller.SetState(m_stateIdle);
        return false;
    }
}
