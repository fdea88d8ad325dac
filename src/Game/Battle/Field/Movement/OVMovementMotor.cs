using OVMod.AI;
using OVMod.Entity;
using OVMod.Entity.Ani;

/// <summary>
/// Moves a unit. States order it to positions, the player gives it directions, hits push it, and a route can lead it. The
/// unit calls the motor's updates from its own late update, which runs before the motor's.
/// </summary>
[Order(Orders.Units + 10)]
public abstract class OVMovementMotor : Component
{
    protected const float ARRIVE_CHECK_DISTANCE = 0.5f;
    protected const int VALID_SURROUND_POSITION_ANGLE_STEP = 45;

    protected readonly List<Vector3> m_validSurPositionList = new(8);
    protected Actor m_actor = null!;
    protected Node m_transform = null!;
    protected EntityAnimation? m_aniController;
    protected bool m_moving, m_manualMoving;
    protected Vector3 m_moveDirection, m_relativeMove;
    protected float m_relativeMoveDistance, m_relativeMoveSpeed;

    private Vector3 m_destPosition;
    private System.Action? m_arriveHandler;

    /// <summary>True while an order or the player's stick moves the unit.</summary>
    public bool IsMoving => m_moving;

    /// <summary>True until a push or a lunge has covered its distance.</summary>
    public bool IsPushed => m_relativeMoveDistance != 0;

    /// <summary>The direction of this frame's movement.</summary>
    public virtual Vector3 MoveDirection => m_moveDirection;

    public Route? Router { get; set; }

    /// <summary>Added to the unit's own speed. Live battles use it to keep a remote unit close to its true position.</summary>
    public float MoveSpeedOffset { get; set; }

    /// <summary>The position that the last order named.</summary>
    protected Vector3 Destination => m_destPosition;

    protected bool HasDestination { get; private set; }

    protected override void OnCreate() => Enabled = false; // the controller enables it when the unit wakes up

    /// <summary>Finds the unit on its object, and the first animation controller below it.</summary>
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

    /// <summary>The nearest position to which the unit can move.</summary>
    public virtual Vector3 AdjustMoveTargetPosition(Vector3 position) => position;

    /// <summary>
    /// Orders the unit to a position. Returns false while the player's stick moves it. The handler is called once, on
    /// arrival or when the unit is stopped, but not when a later order replaces this one.
    /// </summary>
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

    /// <summary>Moves the unit in a direction until the next call; a zero vector ends that.</summary>
    public virtual bool Move(Vector3 direction)
    {
        var isMoving = direction.LengthSquared() > 0;
        if (isMoving && !m_manualMoving)
            Stop();
        m_moving = m_manualMoving = isMoving;
        m_moveDirection = direction;
        return true;
    }

    /// <summary>Pushes the unit. At a speed of 0 the push has the unit's own speed.</summary>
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
        // Forget the handler before the call, because it may order the next move with a handler of its own.
        var handler = m_arriveHandler;
        m_arriveHandler = null;
        handler?.Invoke();
    }

    public abstract bool IsAvailableMoveTarget(Vector3 position, out Vector3 adjusted);

    public virtual void OnArriveDestination() => Stop();

    /// <summary>Called by the unit once a frame.</summary>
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

    /// <summary>The distance and direction of a pending push in this frame.</summary>
    protected Vector3 TakePush()
    {
        if (m_relativeMoveDistance == 0)
            return Vector3.Zero;
        var ownSpeed = m_actor.ActionSpeed > 0 ? m_actor.MovementSpeed : m_actor.PureMovementSpeed; // a stunned unit has no speed, but can be pushed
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

    /// <summary>Lets the unit follow a route. Returns false when it already follows a route of that object.</summary>
    public bool SetRouter(Route route)
    {
        if (Router is { } current && current.Node == route.Node)
            return false;
        Router = route;
        return true;
    }

    /// <summary>Finds places around the unit where others could stand. The next call reuses the list.</summary>
    public List<Vector3> GetValidSurroundPosition(float distance)
    {
        UpdateValidSurroundPositions(distance);
        return m_validSurPositionList;
    }

    protected abstract void UpdateValidSurroundPositions(float distance);
}
