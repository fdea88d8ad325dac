using OVMod.AI;
using OVMod.Entity;
using OVMod.Entity.Ani;

/// <summary>
/// The one thing that changes a unit's place. States order it to places, the player gives it directions, blows push it,
/// a route leads it. The unit calls its updates; units come before motors in the late phase.
/// </summary>
[Order(Orders.Units + 10)]
public abstract class OVMovementMotor : Component
{
    protected const float ARRIVE_CHECK_DISTANCE = 0.5f;
    protected const int VALID_SURROUND_POSITION_ANGLE_STEP = 45;

    protected readonly List<Vector3> m_validSurPositionList = [];
    protected Actor m_actor = null!;
    protected Node m_transform = null!;
    protected EntityAnimation? m_aniController;
    protected bool m_moving, m_manualMoving;
    protected Vector3 m_moveDirection, m_relativeMove;
    protected float m_relativeMoveDistance, m_relativeMoveSpeed;

    private Vector3 m_destPosition;
    private System.Action? m_arriveHandler;

    /// <summary>An order or the player's stick moves it in this frame.</summary>
    public bool IsMoving => m_moving;

    /// <summary>This frame's direction.</summary>
    public virtual Vector3 MoveDirection => m_moveDirection;

    public Route? Router { get; set; }

    /// <summary>Added to the unit's own speed; keeps units that others steer close to where they are there.</summary>
    public float MoveSpeedOffset { get; set; }

    /// <summary>Where it was ordered to; any place can be one, also the origin.</summary>
    protected Vector3 Destination => m_destPosition;

    protected bool HasDestination { get; private set; }

    protected override void OnCreate() => Enabled = false; // the controller switches it on when the unit wakes up

    /// <summary>Takes the unit on its object and the first animation controller below it.</summary>
    public virtual void Initialize()
    {
        m_actor = Get<Actor>()!;
        m_transform = Node;
        m_aniController = Node.GetBelow<EntityAnimation>(true);
    }

    public virtual Vector3 SetPosition(Vector3 position)
    {
        position = AdjustMoveTargetPosition(position);
        Node.WorldPosition = position;
        return position;
    }

    public virtual void SetRotation(Quaternion rotation) => Node.WorldRotation = rotation;

    /// <summary>The nearest place where the unit can be.</summary>
    public virtual Vector3 AdjustMoveTargetPosition(Vector3 position) => position;

    /// <summary>False while it moves by input. The handler is called once, on arrival or when it is stopped; a later order drops it.</summary>
    public virtual bool MoveToPosition(Vector3 position, System.Action? arriveHandler)
    {
        if (m_manualMoving)
            return false;
        m_moving = true;
        (m_destPosition, HasDestination) = (AdjustMoveTargetPosition(position), true);
        m_arriveHandler = arriveHandler;
        return true;
    }

    public bool MoveToPosition(Vector3 position) => MoveToPosition(position, null);

    /// <summary>The player's direction; zero lets go of the stick.</summary>
    public virtual bool Move(Vector3 direction)
    {
        var isMoving = direction.LengthSquared() > 0;
        if (isMoving && !m_manualMoving)
            Stop();
        m_moving = m_manualMoving = isMoving;
        m_moveDirection = direction;
        return true;
    }

    /// <summary>A push; without a speed of its own it goes at the unit's.</summary>
    public virtual void RelativeMove(Vector3 direction, float distance, float speed) =>
        (m_relativeMove, m_relativeMoveDistance, m_relativeMoveSpeed) = (direction, distance, speed);

    public virtual void RelativeMove(Vector3 vector, float speed)
    {
        var length = vector.Length();
        RelativeMove(length > 0 ? vector / length : Vector3.Zero, length, speed);
    }

    public void RelativeMove(Vector3 vector) => RelativeMove(vector, 0);

    public void RelativeMove(float distance, float speed = 0) => RelativeMove(Node.Forward, distance, speed);

    public virtual void Stop()
    {
        m_moving = false;
        HasDestination = false;
        // The handler may order the next move, with a handler of its own.
        var handler = m_arriveHandler;
        m_arriveHandler = null;
        handler?.Invoke();
    }

    public abstract bool IsAvailableMoveTarget(Vector3 position, out Vector3 adjusted);

    public virtual void OnArriveDestination() => Stop();

    /// <summary>Called by the unit in its late frame.</summary>
    public virtual void ManualUpdate()
    {
        if (HasDestination)
        {
            if (m_manualMoving && m_moveDirection != Vector3.Zero)
                HasDestination = false;
            else if (IsAtDestination())
            {
                HasDestination = false;
                OnArriveDestination();
            }
        }
        if (m_aniController.Alive())
            m_aniController.Moving = m_moveDirection;
    }

    protected virtual bool IsAtDestination() => Vector3.DistanceSquared(Node.WorldPosition, m_destPosition) <= ARRIVE_CHECK_DISTANCE * ARRIVE_CHECK_DISTANCE;

    /// <summary>Moves the unit by this frame's part of a pending push. During a hit reaction the unit calls only this.</summary>
    public abstract void UpdateRelativeMove();

    /// <summary>How far a pending push goes in this frame, along its direction.</summary>
    protected Vector3 TakePush()
    {
        if (m_relativeMoveDistance == 0)
            return Vector3.Zero;
        var ownSpeed = m_actor.ActionSpeed > 0 ? m_actor.MovementSpeed : m_actor.PureMovementSpeed; // a stunned unit can be pushed
        var step = GameTime.Delta * (m_relativeMoveSpeed > 0 ? m_relativeMoveSpeed : ownSpeed);
        if (step >= Math.Abs(m_relativeMoveDistance))
            step = m_relativeMoveDistance;
        else
            step *= Math.Sign(m_relativeMoveDistance);
        m_relativeMoveDistance -= step;
        return m_relativeMove * step;
    }

    protected override void OnLateUpdate()
    {
        if (Router.OrNull() is { } route)
        {
            if (m_moving || route.CurPoint is not { } point)
                return;
            if (Vector3.Distance(point.WorldPosition, Node.WorldPosition) <= ARRIVE_CHECK_DISTANCE)
                point = route.NextPoint;
            if (point is not null)
                MoveToPosition(point.WorldPosition, null);
            return;
        }
        m_manualMoving = m_moving = false;
        m_moveDirection = Vector3.Zero;
    }

    /// <summary>False when it follows a route of that object already.</summary>
    public bool SetRouter(Route route)
    {
        if (Router is { } current && current.Node == route.Node)
            return false;
        Router = route;
        return true;
    }

    /// <summary>Places around the unit where it could stand, in a list that the next question fills anew.</summary>
    public List<Vector3> GetValidSurroundPosition(float distance)
    {
        UpdateValidSurroundPositions(distance);
        return m_validSurPositionList;
    }

    protected abstract void UpdateValidSurroundPositions(float distance);
}
