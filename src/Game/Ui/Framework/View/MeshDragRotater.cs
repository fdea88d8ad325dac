using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Lets the player rotate a model by dragging it. A press without a rotation counts as a click. With m_restoreRotation, the
/// model turns back when it is released.
/// </summary>
public sealed class MeshDragRotater : Component, IPressable, IDraggable
{
    private const float RestoreSeconds = 0.5f;

    private Node? m_targetObject;
    private bool m_restoreRotation;
    private float m_speed = 0.5f;
    private bool m_isPressed, m_isDragging;
    private int m_touchId;
    private float m_initAngle, m_angle, m_befAngle;

    /// <summary>Called after a press that did not rotate the model.</summary>
    public Handlers m_onClick { get; } = new();

    public void Reset()
    {
        m_angle = m_initAngle;
        Turn();
    }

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
        if (!IsRunning || down == m_isPressed)
            return;
        m_isPressed = down;
        m_isDragging = false;
        if (down)
        {
            if (m_targetObject.Alive())
            {
                Tween.Stop(m_targetObject, TweenKind.Rotate); // it may still turn back from the last drag
                m_angle = m_targetObject.Euler.Y;
            }
            (m_befAngle, m_touchId) = (m_angle, Pointer.CurrentId);
            return;
        }
        if (m_angle == m_befAngle)
            m_onClick.Call(Node);
        Restore();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        if (!m_isPressed || !IsRunning || Pointer.CurrentId != m_touchId)
            return;
        if (!m_isDragging)
        {
            m_isDragging = true;
            return;
        }
        m_angle -= by.X * m_speed;
        Turn();
    }

    protected override void OnCreate() => m_initAngle = m_targetObject.OrNull()?.Euler.Y ?? 0;

    protected override void OnStart() => m_angle = m_initAngle;

    protected override void OnDisable()
    {
        m_isPressed = false;
        Reset();
    }

    private void Turn()
    {
        if (m_targetObject.Alive())
            m_targetObject.Rotation = Angles.FromEuler(0, m_angle, 0);
    }
}
