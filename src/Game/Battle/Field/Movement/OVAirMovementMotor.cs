using OVMod.Engine.Rendering;

/// <summary>Flies straight, within the arena's box. Without a goal it hovers.</summary>
public class OVAirMovementMotor : OVMovementMotor, ITriggerListener
{
    private const float Arrived = 0.1f;

    private OVAirMovementArena? m_arena;
    private Node? m_cameraTransform;

    private OVAirMovementArena? Arena => m_arena.OrNull() ?? (m_arena = Loop.FindFirst<OVAirMovementArena>());

    protected override void OnCreate()
    {
        base.OnCreate();
        m_cameraTransform = Loop.FindFirst<Camera>()?.Node;
    }

    private Vector3 Clamp(Vector3 position) => Arena?.AdjustValidPosition(position) ?? position;

    /// <summary>As far as it can fly straight.</summary>
    public override Vector3 AdjustMoveTargetPosition(Vector3 position)
    {
        position = Clamp(position);
        var place = Node.WorldPosition;
        var distance = Vector3.Distance(place, position);
        if (distance < 1e-4f || m_actor is null)
            return position;
        var way = (position - place) / distance;
        return Physics.Raycast(place + way * (m_actor.ColliderSize * 0.5f), way, distance, Layers.All, out var hit, triggersToo: false)
            && hit.Collider.Node != Node ? place + way * hit.Distance : position;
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
        if (m_manualMoving)
            Node.WorldPosition = Clamp(place + InputWay() * step);
        else if (HasDestination)
        {
            var way = Destination - place;
            var left = way.Length();
            Node.WorldPosition = left <= step ? Destination : place + way * (step / left);
            if (m_moving && left - step <= Arrived)
                OnArriveDestination();
        }
        if (m_relativeMoveDistance != 0)
            Node.WorldPosition = Clamp(Node.WorldPosition + TakePush());
    }

    /// <summary>The stick counts as the player sees it, level with the ground.</summary>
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

/// <summary>The box in which a scene's flyers stay, round its object.</summary>
public sealed class OVAirMovementArena : Component
{
    public Vector3 m_range = new(20, 6, 20);

    public Vector3 AdjustValidPosition(Vector3 position)
    {
        var center = Node.WorldPosition;
        return Vector3.Clamp(position, center - m_range / 2, center + m_range / 2);
    }
}
