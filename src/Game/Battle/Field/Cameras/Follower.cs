/*
 * Units join through Add and leave through Remove, which also runs as a unit's death callback, and
 * both can switch the focus between one unit and the whole group. Each late update drops units
 * that are no longer alive, then gives Approach a goal: the focused unit's camera point and
 * rotation, or the middle of the group. How that middle last moved decides the rotation used in
 * the next frame.
 */
using OVMod.Entity;

namespace OVMod.Helper;

/// <summary>The object that the battle's camera follows: it moves with one unit, or stays in the middle of several.</summary>
[Order(Orders.CameraAnchors)]
public sealed class Follower : Component
{
    public bool m_usingSmoothing;
    public float m_movementSpeed = 2, m_rotationSpeed = 0.35f;

    private readonly List<Actor> m_actorTable = [];
    private Actor? m_focusedEntity;
    private Vector3 m_latestPosition;
    private Quaternion m_latestRotation = Quaternion.Identity;

    /// <summary>The distance from the middle of the units to the corner of their bounding box.</summary>
    public float MaxDistance { get; private set; }

    public IReadOnlyList<Actor> Actors => m_actorTable;

    public bool IsFocused => m_focusedEntity is not null;

    public bool EnableSmooth
    {
        get => m_usingSmoothing;
        set => m_usingSmoothing = value;
    }

    /// <summary>
    /// The first step is measured from where the object stands when enabled, not from an older
    /// place.
    /// </summary>
    protected override void OnEnable() => m_latestPosition = Node.WorldPosition;

    public void Add(Actor actor)
    {
        if (m_actorTable.Contains(actor))
        {
            Log.Warning($"ALREADY INCLUDED ENTITY - INSTANCE ID: {actor.Node.Id}");
            return;
        }
        m_actorTable.Add(actor);
        actor.OnDeathCallback += Remove;
        // A lone unit gets the focus; adding another goes back to the group, even if a unit was in
        // focus.
        if (m_actorTable.Count == 1)
            SetFocus(actor);
        else
            SetFocusToAll();
    }

    public void Remove(Actor actor)
    {
        // A focus on some other unit survives the removal.
        if (m_actorTable.Remove(actor) && (actor == m_focusedEntity || m_focusedEntity is null))
            UpdateFocus();
    }

    public void Clear()
    {
        Reset();
        SetFocusToAll();
    }

    public void Reset() => m_actorTable.Clear();

    public bool SetFocus(Actor actor)
    {
        // A unit that is not in the list clears the present focus, and the result is false.
        m_focusedEntity = m_actorTable.Contains(actor) ? actor : null;
        return IsFocused;
    }

    public void SetFocusToAll() => m_focusedEntity = null;

    /// <summary>
    /// Only a sole remaining unit that can be attacked gets the focus; otherwise the middle is
    /// followed.
    /// </summary>
    public void UpdateFocus() => m_focusedEntity = m_actorTable is [var last] && last.IsAttackable() ? last : null;

    public void CalculateCenter(out Vector3 position, out float distance)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var actor in m_actorTable)
        {
            low = Vector3.Min(low, actor.Node.WorldPosition);
            high = Vector3.Max(high, actor.Node.WorldPosition);
        }
        // This is the middle of the box, not the average: units at x 0, 2 and 10 give 5, not 4.
        position = (low + high) / 2;
        distance = Vector3.Distance(position, low);
    }

    /// <summary>Jumps to the goal at once, without smoothing.</summary>
    public void ImmediatelyUpdate()
    {
        m_actorTable.RemoveAll(static actor => !actor.Alive());
        if (m_actorTable.Count == 0)
            return;
        CalculateCenter(out var center, out _);
        Node.WorldPosition = m_focusedEntity.OrNull()?.GetCameraTargetPosition() ?? center;
        // With a rotation speed of zero the object keeps its rotation.
        if (m_rotationSpeed > 0)
            Node.WorldRotation = m_focusedEntity.OrNull()?.GetRotation() ?? Level(m_latestRotation);
        Node.Jump();
    }

    protected override void OnLateUpdate()
    {
        m_actorTable.RemoveAll(static actor => !actor.Alive());
        if (m_actorTable.Count == 0)
            return;
        // This branch returns early, so MaxDistance and the remembered rotation keep their last
        // group values.
        if (m_focusedEntity.Alive())
        {
            Approach(m_focusedEntity.GetCameraTargetPosition(), m_focusedEntity.GetRotation());
            return;
        }
        CalculateCenter(out var center, out var distance);
        MaxDistance = distance;
        Approach(center, Level(m_latestRotation));
        var way = m_latestPosition - Node.WorldPosition;
        // Steps shorter than about 3 cm keep the old rotation, as they give no reliable direction.
        if (way.LengthSquared() > 0.001f)
            m_latestRotation = Angles.Looking(way, Vector3.UnitY);
        m_latestPosition = Node.WorldPosition;
    }

    private void Approach(Vector3 place, Quaternion turn)
    {
        var (move, rotate) = m_usingSmoothing ? (m_movementSpeed * GameTime.Delta, m_rotationSpeed * GameTime.Delta) : (1, 1);
        // With smoothing, a frame of 0.02 s at speed 2 covers 4% of the remaining way. The limit
        // of 1 keeps a long frame from overshooting.
        Node.WorldPosition = Vector3.Lerp(Node.WorldPosition, place, Math.Min(1, move));
        Node.WorldRotation = Quaternion.Slerp(Node.WorldRotation, turn, Math.Min(1, rotate));
    }

    private static Quaternion Level(Quaternion turn)
    {
        var angles = Angles.ToEuler(turn);
        return Angles.FromEuler(angles.X, angles.Y, 0);
    }
}
