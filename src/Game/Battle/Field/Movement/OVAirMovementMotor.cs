using OVMod.Engine.Navigation;
using OVMod.Engine.Rendering;

/// <summary>Moves a flying unit, which stays in the scene's <see cref="OVAirMovementArena"/> or at a fixed height above walkable ground.</summary>
public class OVAirMovementMotor : OVMovementMotor, ITriggerListener
{
    private const float Arrived = 0.1f, SampleRange = 5, DetourTime = 0.4f;

    /// <summary>Above 0, the unit flies at this height above walkable ground, low enough for units without a gun.</summary>
    public float m_height;

    private readonly List<Vector3> m_corners = [];
    private double m_detourEnd;

    private OVAirMovementArena? m_arena;
    private Node? m_cameraTransform;

    private OVAirMovementArena? Arena => m_arena.OrNull() ?? (m_arena = Loop.FindFirst<OVAirMovementArena>());

    private NavGrid? Ground => m_height > 0 ? NavArea.Current : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_cameraTransform = Loop.FindFirst<Camera>()?.Node;
    }

    private Vector3 Clamp(Vector3 position)
    {
        if (Ground is { } grid)
            return (grid.Sample(position, SampleRange, out var ground) ? ground : position with { Y = Node.WorldPosition.Y - m_height }) + Lift;
        return Arena?.AdjustValidPosition(position) ?? position;
    }

    private Vector3 Lift => new(0, m_height, 0);

    public override Vector3 SetPosition(Vector3 position) => Ground is null ? base.SetPosition(position) : Node.WorldPosition = Clamp(position);

    /// <summary>The farthest point towards the position that the unit can reach in a straight line, or the first corner of a way round.</summary>
    public override Vector3 AdjustMoveTargetPosition(Vector3 position)
    {
        position = Clamp(position);
        var place = Node.WorldPosition;
        if (Ground is { } grid)
            return grid.IsClear(place - Lift, position - Lift) ? position : FindDetour(grid, position);
        var distance = Vector3.Distance(place, position);
        if (distance < 1e-4f || m_actor is null)
            return position;
        var way = (position - place) / distance;
        return Physics.Raycast(place + way * (m_actor.ColliderSize * 0.5f), way, distance, Layers.All, out var hit, triggersToo: false)
            && hit.Collider.Node != Node ? place + way * hit.Distance : position;
    }

    /// <summary>The first corner of a way round the obstacles. The result is kept for a moment, because a chase asks in every frame.</summary>
    private Vector3 FindDetour(NavGrid grid, Vector3 position)
    {
        if (HasDestination && GameTime.Now < m_detourEnd)
            return Destination;
        m_detourEnd = GameTime.Now + DetourTime;
        var place = Node.WorldPosition;
        if (grid.FindPath(place - Lift, position - Lift, m_corners))
            foreach (var corner in m_corners)
                if (Vector3.Distance(corner + Lift, place) > ARRIVE_CHECK_DISTANCE)
                    return corner + Lift;
        return place;
    }

    public override bool IsAvailableMoveTarget(Vector3 position, out Vector3 adjusted)
    {
        adjusted = Clamp(position);
        return true;
    }

    protected override void UpdateValidSurroundPositions(float distance)
    {
        m_validSurPositionList.Clear();
        for (var i = 0; i < 8; i++)
            m_validSurPositionList.Add(Clamp(Node.WorldPosition + GameRandom.OnUnitSphere * distance));
    }

    public override void ManualUpdate()
    {
        base.ManualUpdate();
        var place = Node.WorldPosition;
        var step = m_actor.MovementSpeed * GameTime.Delta;
        if (m_relativeMoveDistance != 0)
            UpdateRelativeMove();
        else if (m_manualMoving)
            FlyBy(InputWay() * step);
        else if (HasDestination)
        {
            var way = Destination - place;
            var left = way.Length();
            Node.WorldPosition = left <= step ? Destination : place + way * (step / left);
            m_moveDirection = left > 0 ? way / left : Vector3.Zero;
            if (m_moving && left - step <= Arrived)
                OnArriveDestination();
        }
        if (m_aniController.Alive())
            m_aniController.Moving = m_moveDirection;
    }

    public override void UpdateRelativeMove()
    {
        if (m_relativeMoveDistance != 0)
            FlyBy(TakePush());
    }

    private void FlyBy(Vector3 way)
    {
        var place = Node.WorldPosition;
        Node.WorldPosition = Ground is { } grid ? grid.Slide(place - Lift, place - Lift + way) + Lift : Clamp(place + way);
    }

    /// <summary>The player's direction relative to the camera, level with the ground.</summary>
    private Vector3 InputWay()
    {
        if (!m_cameraTransform.Alive())
            return m_moveDirection;
        var ahead = m_cameraTransform.Forward with { Y = 0 };
        var way = (ahead.LengthSquared() > 1e-6f ? Vector3.Normalize(ahead) : Vector3.UnitZ) * m_moveDirection.Z + m_cameraTransform.Right * m_moveDirection.X;
        return way.LengthSquared() > 1 ? Vector3.Normalize(way) : way;
    }

    public void TriggerEntered(Collider own, Collider other)
    {
        if (IsMoving)
            OnArriveDestination();
    }
}

/// <summary>The box in which the flying units of a scene stay. Its object is the centre.</summary>
public sealed class OVAirMovementArena : Component
{
    public Vector3 m_range = new(20, 6, 20);

    public Vector3 AdjustValidPosition(Vector3 position)
    {
        var center = Node.WorldPosition;
        return Vector3.Clamp(position, center - m_range / 2, center + m_range / 2);
    }
}
