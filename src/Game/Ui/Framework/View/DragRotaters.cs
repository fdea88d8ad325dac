/*
 * Holds two ways to turn a model by dragging. DragRotater gathers drags into a goal that OnUpdate
 * approaches smoothly, pausing the automatic rotation meanwhile. MeshDragRotater turns its target
 * directly about the vertical axis, from press and drag events, and tells a click from a turn at
 * the release. Both remember the starting rotation in OnCreate and go back to it when disabled.
 */
using OVMod.Cam;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lets the player turn a model with a finger beside all widgets; it follows softly and then spins on by itself.</summary>
public sealed class DragRotater : Component
{
    private const float MostPitch = 45, CloseEnough = 0.1f;

    private Node? m_targetObject;
    private float m_speed = 0.5f, m_speedFactor = 1;
    private Vector3 m_initRotation, m_curRotation;
    private OVRotation? m_autoRotation;
    private bool m_isDragging, m_isRotation;

    public void Reset()
    {
        m_curRotation = m_initRotation;
        if (m_targetObject.Alive())
            m_targetObject.Euler = m_initRotation;
        m_autoRotation.OrNull()?.ApplyCurRotation();
    }

    public bool OnStartDrag(Vector2 position, Vector2 delta)
    {
        // Two flags, because the model still has way to go after OnEndDrag clears the first one.
        m_isDragging = m_isRotation = true;
        if (m_autoRotation.Alive())
            m_autoRotation.Enabled = false;
        if (!m_targetObject.Alive())
            return true;
        m_curRotation = Angles.ToEuler(m_targetObject.WorldRotation);
        // Angles above 45 are read as negative ones, so 340 becomes -20 and the clamp keeps it.
        if (m_curRotation.X > MostPitch)
            m_curRotation.X -= 360;
        m_curRotation.X = Math.Clamp(m_curRotation.X, -MostPitch, MostPitch);
        return true;
    }

    public bool OnDragging(Vector2 position, Vector2 delta)
    {
        // Moves the goal and not the model. Pitch stays within 45 degrees either way, while yaw
        // may grow without limit.
        m_curRotation.X = Math.Clamp(m_curRotation.X - delta.Y * m_speedFactor, -MostPitch, MostPitch);
        m_curRotation.Y += delta.X * m_speedFactor;
        return true;
    }

    public bool OnEndDrag(Vector2 position, Vector2 delta)
    {
        m_isDragging = false;
        return true;
    }

    protected override void OnCreate()
    {
        if (m_targetObject.Alive())
            m_initRotation = m_targetObject.Euler;
        m_autoRotation = Get<OVRotation>();
        Get<TouchDelegater>()?.SetCallback(OnStartDrag, OnDragging, OnEndDrag);
    }

    protected override void OnStart() => m_curRotation = m_initRotation;

    protected override void OnDisable() => Reset();

    protected override void OnUpdate()
    {
        if (!m_isDragging && !m_isRotation || !m_targetObject.Alive())
            return;
        var now = m_targetObject.WorldRotation;
        var goal = Angles.FromEuler(m_curRotation.X, m_curRotation.Y, 0);
        // The dot product of two unit quaternions is the cosine of half the angle between them,
        // hence the factor 2. Abs treats q and -q as equal, and Min keeps Acos within its domain.
        var apart = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(now, goal)))) * 180 / MathF.PI;
        if (m_isDragging || apart > CloseEnough)
        {
            m_targetObject.WorldRotation = Quaternion.Slerp(now, goal, Math.Min(1, m_speed * GameTime.Delta));
            return;
        }
        // Reached with the finger up and at most 0.1 degrees left; clearing the flag ends the work
        // per frame until the next drag.
        m_isRotation = false;
        if (m_autoRotation is { Enabled: false })
            m_autoRotation.ApplyCurRotation();
    }
}

/// <summary>Lets the player turn a model by dragging it; a tap is a click. It may spring back.</summary>
public sealed class MeshDragRotater : Component, IPressable, IDraggable
{
    private const float RestoreSeconds = 0.5f;

    private Node? m_targetObject;
    private bool m_restoreRotation;
    private float m_speed = 0.5f;
    private bool m_isPressed, m_isDragging;
    private int m_touchId;
    /// <summary>
    /// Degrees about the vertical axis: at the start, now, and when the current press began.
    /// </summary>
    private float m_initAngle, m_angle, m_befAngle;

    /// <summary>A press that turned nothing.</summary>
    public Handlers m_onClick { get; } = new();

    public void Reset()
    {
        m_angle = m_initAngle;
        Turn();
    }

    /// <summary>
    /// Turns the model back over RestoreSeconds if m_restoreRotation is set; otherwise it stays as
    /// the drag left it. m_angle returns at once, so a press during the animation counts from the
    /// starting angle.
    /// </summary>
    public void Restore()
    {
        m_touchId = 0;
        if (!m_restoreRotation || !m_targetObject.Alive())
            return;
        m_angle = m_initAngle;
        OVTransform.RoationTo(m_targetObject, new Vector3(0, m_initAngle, 0), RestoreSeconds, "easeOutQuart", true);
    }

    void IPressable.OnPress(bool down)
    {
        // A repeated press or a release without a press changes nothing.
        if (!IsRunning || down == m_isPressed)
            return;
        m_isPressed = down;
        m_isDragging = false;
        if (down)
        {
            (m_befAngle, m_touchId) = (m_angle, Pointer.CurrentId);
            return;
        }
        // An unchanged angle makes the release a click. This must come before Restore, which may
        // reset m_angle.
        if (m_angle == m_befAngle)
            m_onClick.Call(Node);
        Restore();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        // Follows the pointer that made the press, so a second finger cannot turn the model.
        if (!m_isPressed || !IsRunning || Pointer.CurrentId != m_touchId)
            return;
        // The first movement just marks the drag and is dropped, so a press with a single small
        // movement still counts as a click.
        if (!m_isDragging)
        {
            m_isDragging = true;
            return;
        }
        // At speed 0.5, a movement of 20 to the right lowers the angle by 10 degrees.
        m_angle -= by.X * m_speed;
        Turn();
    }

    protected override void OnCreate() => m_initAngle = m_targetObject.OrNull()?.Euler.Y ?? 0;

    protected override void OnStart() => m_angle = m_initAngle;

    protected override void OnDisable()
    {
        // Cleared so that a release arriving after the component is enabled again is ignored and
        // makes no click.
        m_isPressed = false;
        Reset();
    }

    private void Turn()
    {
        // Sets the whole local rotation, so any pitch or roll of the target becomes 0.
        if (m_targetObject.Alive())
            m_targetObject.Rotation = Angles.FromEuler(0, m_angle, 0);
    }
}
