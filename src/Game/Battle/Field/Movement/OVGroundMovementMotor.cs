/*
 * Walks a unit by handing the base motor's orders to a NavAgent on the same node. Initialize
 * fetches the agent and copies the unit's size and priority to it; until then, the other methods
 * skip the agent. An accepted order becomes the agent's destination, and ManualUpdate then sets
 * the speed each frame, steers by hand or reads the agent's direction, applies any push and leaves
 * the arrival check to the base class.
 */
using OVMod.Engine.Navigation;

/// <summary>Moves a unit that walks, along paths of the navigation grid.</summary>
public class OVGroundMovementMotor : OVMovementMotor
{
    private const float SampleRange = 5;

    protected NavAgent? m_navAgent;

    public override void Initialize()
    {
        base.Initialize();
        m_navAgent = Node.GetOrAdd<NavAgent>();
        // OnEnable skips a missing agent, so the motor's present state is copied here.
        m_navAgent.Enabled = IsRunning;
        m_navAgent.StoppingDistance = 0;
        m_navAgent.Priority = m_actor.AvoidancePriority;
        // A collider size of 2 gives a radius of 1.2, and 0.1 gives 0.3.
        m_navAgent.Radius = Math.Clamp(m_actor.ColliderSize, 0.3f, 1.2f);
    }

    protected override void OnEnable()
    {
        if (m_navAgent.Alive())
            m_navAgent.Enabled = true;
    }

    protected override void OnDisable()
    {
        if (m_navAgent.Alive())
            m_navAgent.Enabled = false;
    }

    /// <summary>
    /// Without a grid, or with no ground in range, the position comes back unchanged.
    /// </summary>
    public override Vector3 AdjustMoveTargetPosition(Vector3 position) =>
        NavArea.Current is { } grid && grid.Sample(position, SampleRange, out var ground) ? ground : position;

    public override Vector3 SetPosition(Vector3 position)
    {
        m_navAgent.OrNull()?.ResetPath();
        return base.SetPosition(position);
    }

    public override bool MoveToPosition(Vector3 position, Action? arriveHandler)
    {
        if (!base.MoveToPosition(position, arriveHandler))
            return false;
        if (m_navAgent is { IsDestroyed: false, Enabled: true })
            m_navAgent.Destination = position;
        return true;
    }

    public override bool IsAvailableMoveTarget(Vector3 position, out Vector3 adjusted)
    {
        if (NavArea.Current is not { } grid)
        {
            adjusted = position;
            return true;
        }
        // The search reaches as far as the target is away: for a target 3 units off, ground within
        // 3 units of it will do.
        if (grid.Sample(position, Vector3.Distance(Node.WorldPosition, position), out adjusted))
            return true;
        adjusted = Vector3.Zero;
        return false;
    }

    public override void Stop()
    {
        // Must precede the base call, whose arrival handler may order a new move; a later reset
        // would wipe out that path.
        m_navAgent.OrNull()?.ResetPath();
        base.Stop();
    }

    public override void ManualUpdate()
    {
        if (m_navAgent is { IsDestroyed: false } agent)
        {
            // The walk to a destination rests during a push, because it would work against the push.
            agent.Speed = m_relativeMoveDistance != 0 ? 0 : m_actor.MovementSpeed + MoveSpeedOffset;
            agent.Priority = m_actor.AvoidancePriority;
            if (agent.Enabled)
            {
                // Under manual control the direction is input; otherwise it is overwritten with
                // the agent's, which the base update passes to the animation.
                if (m_manualMoving)
                    agent.Steer(m_moveDirection * (m_actor.MovementSpeed * GameTime.Delta));
                else
                    m_moveDirection = agent.DesiredVelocity.LengthSquared() > 0 ? Vector3.Normalize(agent.DesiredVelocity) : Vector3.Zero;
                UpdateRelativeMove();
            }
        }
        base.ManualUpdate();
    }

    public override void UpdateRelativeMove()
    {
        // TakePush uses up distance, so it is called only when the agent can move; otherwise the
        // push stays pending.
        if (m_navAgent is { IsDestroyed: false, Enabled: true } agent)
            agent.Move(TakePush());
    }

    /// <summary>Also true at the end of the path: the destination itself may be out of reach.</summary>
    protected override bool IsAtDestination() =>
        base.IsAtDestination() || m_navAgent is { IsDestroyed: false, Enabled: true, HasPath: false, IsStopped: false };

    /// <summary>Looks for free places in eight directions round the unit, beginning straight behind it.</summary>
    protected override void UpdateValidSurroundPositions(float distance)
    {
        m_validSurPositionList.Clear();
        var place = Node.WorldPosition;
        var back = Node.Forward * -distance;
        back.Y = 0;
        // Angles run from 0 to 315. At a distance of 4, places adjusted to less than 2 from the
        // unit are dropped.
        for (var angle = 0; angle < 360; angle += VALID_SURROUND_POSITION_ANGLE_STEP)
            if (IsAvailableMoveTarget(place + Vector3.Transform(back, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * Angles.ToRadians)), out var adjusted)
                && Vector3.Distance(adjusted, place) >= distance * 0.5f)
                m_validSurPositionList.Add(adjusted);
    }
}
