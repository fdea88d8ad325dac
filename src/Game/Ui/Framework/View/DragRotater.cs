/*
 * Turns drag movements into a goal rotation, towards which OnUpdate moves the model a little each
 * frame. OnCreate registers the three drag handlers with the TouchDelegater. A drag switches the
 * automatic rotation off; once the finger is up and the model has nearly reached the goal,
 * OnUpdate calls its ApplyCurRotation.
 */
using OVMod.Cam;

namespace OVMod.UI;

/// <summary>Lets the player rotate a model by dragging outside all widgets. The model follows smoothly, and then its automatic rotation goes on.</summary>
public sealed class DragRotater : Component
{
    private const float MostPitch = 45, CloseEnough = 0.1f;

    private Node? m_targetObject;
    private float m_speed = 0.5f, m_speedFactor = 1;
    private Vector3 m_initRotation, m_curRotation;
    private OVRotation? m_autoRotation;
    /// <summary>
    /// m_isDragging lasts as long as the finger is down; m_isRotation outlasts it until the model
    /// has caught up.
    /// </summary>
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
        m_isDragging = m_isRotation = true;
        if (m_autoRotation.Alive())
            m_autoRotation.Enabled = false;
        if (!m_targetObject.Alive())
            return true;
        // Starts from where the model is now, since the automatic rotation may have moved it.
        m_curRotation = Angles.ToEuler(m_targetObject.WorldRotation);
        // Brings an angle such as 350 to -10 before the clamp, which would otherwise turn it into
        // 45.
        if (m_curRotation.X > MostPitch)
            m_curRotation.X -= 360;
        m_curRotation.X = Math.Clamp(m_curRotation.X, -MostPitch, MostPitch);
        return true;
    }

    public bool OnDragging(Vector2 position, Vector2 delta)
    {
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
        // The angle between the rotations in degrees: a dot product of 0.5 gives 2 * 60 = 120. Abs
        // is needed because q and -q are the same rotation, and Min because rounding above 1 would
        // make Acos return NaN.
        var apart = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(now, goal)))) * 180 / MathF.PI;
        if (m_isDragging || apart > CloseEnough)
        {
            // Covers a share of the remaining way: at speed 0.5 and a frame of 0.1 seconds, 5
            // percent. Min stops a long frame from overshooting.
            m_targetObject.WorldRotation = Quaternion.Slerp(now, goal, Math.Min(1, m_speed * GameTime.Delta));
            return;
        }
        m_isRotation = false;
        if (m_autoRotation is { Enabled: false })
            m_autoRotation.ApplyCurRotation();
    }
}
