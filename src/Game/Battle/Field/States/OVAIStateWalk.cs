/*
 * Moves a unit by orders from outside, or leaves it still. The follower walks to its commander and
 * leaves its state when it sees an enemy, loses the commander or gets near. The ordered walk goes
 * to the position given through SetParam and falls back to the default state on arrival or when
 * stuck. The manual state sets only the facing, and the waiting state just clears the target.
 */
using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>Goes after its commander.</summary>
public class OVAIStateFollow : OVAIState
{
    private const float NearEnough = 3;

    public OVAIState? m_stateCatchTarget, m_stateDetectedHostile, m_stateLostCommander;

    private Vector3 m_latestDstPosition;

    public override void OnEnterState()
    {
        base.OnEnterState();
        if (m_actor.Commander.OrNull() is { } commander)
            GoTo(commander.Node.WorldPosition);
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        // Checked first, so an enemy in sight wins over a commander that is lost or near.
        if (IsOpen(m_stateDetectedHostile) && m_actor.FindNearestEnemy(m_actor.m_visibility) is { } enemy)
        {
            m_actor.Target = enemy;
            m_controller.SetState(m_stateDetectedHostile);
            return false;
        }
        if (m_actor.Commander.OrNull() is not { } commander)
        {
            // The state for a lost commander is optional; the default state stands in.
            if (m_stateLostCommander is not null)
                m_controller.SetState(m_stateLostCommander);
            else
                m_controller.SetDefaultState();
            return false;
        }
        var place = commander.Node.WorldPosition;
        if (Vector3.Distance(place, m_transform.WorldPosition) <= NearEnough)
        {
            m_controller.SetState(m_stateCatchTarget);
            return false;
        }
        // The comparison is exact: the smallest move of the commander causes a new order, and
        // standing still causes none.
        if (place != m_latestDstPosition)
            GoTo(place);
        return true;
    }

    private void GoTo(Vector3 place)
    {
        m_latestDstPosition = place;
        m_actor.MoveToPosition(place);
    }
}

/// <summary>The player steers; the unit only turns to its target.</summary>
public class OVAIStateManual : OVAIState
{
    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        // A target that cannot be attacked leaves the facing untouched, unlike in the ordered
        // walk, which clears it.
        if (Target is { } target && target.IsAttackable())
            m_actor.SetFacingToTarget(true);
        return true;
    }
}

/// <summary>The player steers by touching places.</summary>
public class OVAIStateManualTouch : OVAIState
{
    protected OVMovementMotor? m_actorMotor;
    protected Camera? m_mainCamera;

    public override void Initialize(ActorController controller)
    {
        base.Initialize(controller);
        m_mainCamera = Loop.FindFirst<Camera>();
        m_actorMotor = m_actor.MovementMotor;
    }
}

/// <summary>Walks to the place that came with the state, and leaves enemies alone on the way.</summary>
public class OVAIStateMoving : OVAIState
{
    private const float CHECK_INTERVAL = 0.5f, Stuck = 0.1f;

    private float m_latestCheckTime;
    private Vector3 m_latestCheckPos;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.Target = null;
        m_latestCheckTime = CHECK_INTERVAL;
        m_latestCheckPos = m_transform.WorldPosition;
        // SetParam must have been called before entry, as the position is read only here.
        m_actor.MoveToPosition(m_paramPosition, OnArriveAtDestination);
    }

    public override void OnArriveAtDestination()
    {
        // UpdateState also comes here for a stuck unit, whose walk is still under way and has to
        // be stopped.
        m_actor.Stop();
        m_controller.SetDefaultState();
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        m_latestCheckTime -= GameTime.Delta;
        if (m_latestCheckTime <= 0)
        {
            if (Vector3.Distance(m_transform.WorldPosition, m_latestCheckPos) <= Stuck)
            {
                OnArriveAtDestination();
                return false;
            }
            m_latestCheckTime = CHECK_INTERVAL;
        }
        // The target was dropped on entry, so the unit turns only to one set since then.
        if (Target is { } target && target.IsAttackable())
            m_actor.SetFacingToTarget(true);
        else
            m_actor.FacingDirection = Vector3.Zero;
        return true;
    }
}

/// <summary>Does nothing.</summary>
public class OVAIStateWait : OVAIState
{
    public override void OnEnterState()
    {
        base.OnEnterState();
        // Otherwise the old target would still be there when the next state reads it.
        m_actor.Target = null;
    }
}
