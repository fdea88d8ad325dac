using OVMod.Engine.Navigation;
using OVMod.Entity;

/// <summary>
/// One way in which a unit behaves by itself, such as standing, chasing or patrolling. The unit's controller runs one state
/// at a time.
/// </summary>
public abstract class OVAIState : Component
{
    private const float FacingAngle = 5;

    protected Node m_transform = null!;
    protected Actor m_actor = null!;
    protected ActorController m_controller = null!;
    protected ActionOperator? m_actionTable;
    protected Vector3 m_paramPosition;
    protected float m_elapsedTime;

    /// <summary>When true, detecting states do not switch to this state.</summary>
    public bool m_ignored;

    public float ElapsedTime => m_elapsedTime;

    public Actor? Target => m_actor.Target;

    public bool IgnoreState
    {
        get => m_ignored;
        set => m_ignored = value;
    }

    public virtual void Initialize(ActorController controller)
    {
        m_controller = controller;
        m_actor = controller.Actor;
        m_transform = m_actor.Node;
        m_actionTable = controller.ActionTable;
    }

    public virtual void OnEnterState() => m_elapsedTime = 0;

    public virtual void OnLeaveState()
    {
        if (m_actor.Alive())
            m_actor.FacingDirection = Vector3.Zero;
        m_elapsedTime = 0;
    }

    public virtual void OnArriveAtDestination() { }

    /// <summary>Called once a frame. Returns false when the unit sleeps or another state has taken over.</summary>
    public virtual bool UpdateState()
    {
        if (!m_actor.IsWakeUp)
            return false;
        m_elapsedTime += GameTime.Delta;
        return true;
    }

    public virtual bool OnAETrigger(float time) => m_actionTable.OrNull()?.OnTrigger(time) ?? true;

    public virtual bool OnAESoundFXSignal(int index) => m_actionTable.OrNull()?.OnSoundFXSignal(index) ?? true;

    public void SetParam(Vector3 position) => m_paramPosition = position;

    public void ResetStateTime() => m_elapsedTime = 0;

    /// <summary>True for a state to which a detecting state may switch.</summary>
    protected static bool IsOpen(OVAIState? state) => state is { IsDestroyed: false, m_ignored: false };

    public bool IsFacingTarget(Node? target)
    {
        if (!target.Alive())
            return false;
        var way = LevelWay(m_transform.WorldPosition, target.WorldPosition);
        var facing = m_actor.FacingDirection;
        if (facing.LengthSquared() < 1e-8f)
            facing = m_transform.Forward; // without a facing direction it looks where its object does
        return Vector3.Dot(Vector3.Normalize(facing), way) >= MathF.Cos(FacingAngle * Angles.ToRadians);
    }

    public bool IsFacingTarget(Entity? target) => target.Alive() && IsFacingTarget(target.Node);

    public void SetFacingToAngle(float angle) => m_actor.FacingDirection = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(0, angle, 0));

    protected static Vector3 LevelWay(Vector3 from, Vector3 to)
    {
        var way = (to - from) with { Y = 0 };
        return way.LengthSquared() < 1e-10f ? Vector3.Zero : Vector3.Normalize(way);
    }

    /// <summary>A place from which the target is neither too near nor too far.</summary>
    public Vector3 CalValidPositionToTarget(Entity target, float minRange, float maxRange)
    {
        var offset = m_actor.CalculateDistanceToTarget(target) < minRange ? -minRange : GameRandom.Value * maxRange + minRange;
        var place = target.Node.WorldPosition;
        var candidate = place + LevelWay(m_transform.WorldPosition, place) * offset;
        return Adjust(target, candidate, Vector3.Distance(candidate, place), minRange);
    }

    public Vector3 CalValidPositionToTarget(Entity target, float distance)
    {
        var place = target.Node.WorldPosition;
        return Adjust(target, place + LevelWay(m_transform.WorldPosition, place) * distance, distance, distance);
    }

    private static Vector3 Adjust(Entity target, Vector3 candidate, float radius, float least)
    {
        if (NavArea.Current is not { } grid || !grid.Sample(candidate, radius, out var ground))
            return candidate;
        return Vector3.Distance(ground, target.Node.WorldPosition) < least && Pick(target.GetValidSurroundPosition(least), out var other) ? other : ground;
    }

    /// <summary>Chooses one of the places at random. Returns false when there is none.</summary>
    protected static bool Pick(List<Vector3>? places, out Vector3 place)
    {
        place = places is { Count: > 0 } ? places[GameRandom.Range(0, places.Count)] : Vector3.Zero;
        return places is { Count: > 0 };
    }
}
