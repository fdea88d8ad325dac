using OVMod.Engine.Ui;

namespace OVMod.Cam;

/// <summary>Follows one finger that touched the screen outside all widgets, and reports its moves.</summary>
public sealed class TouchDelegater : Component
{
    /// <summary>
    /// Gets the finger's position and its movement since the last call, in pixels. If the callback for the start returns
    /// false, the finger is ignored.
    /// </summary>
    public delegate bool TouchCallback(Vector2 position, Vector2 delta);

    private TouchCallback? m_beganCallback, m_endCallback, m_moveCallback;
    private int m_fingerId = -1;
    private Vector2 m_befPosition;

    public void SetCallback(TouchCallback? began, TouchCallback? move, TouchCallback? end)
    {
        m_beganCallback += began;
        m_moveCallback += move;
        m_endCallback += end;
    }

    /// <summary>Ends the drag, because a disabled component does not notice when the finger lifts.</summary>
    protected override void OnDisable()
    {
        if (m_fingerId < 0)
            return;
        m_fingerId = -1;
        m_endCallback?.Invoke(m_befPosition, Vector2.Zero);
    }

    protected override void OnUpdate()
    {
        foreach (var touch in Pointer.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
            {
                if (m_fingerId >= 0 || OVUISystem.RayTest(new Vector3(touch.Position, 0)))
                    continue;
                if (m_beganCallback?.Invoke(touch.Position, Vector2.Zero) != false)
                    (m_fingerId, m_befPosition) = (touch.Id, touch.Position);
                return;
            }
            if (touch.Id != m_fingerId)
                continue;
            var delta = touch.Position - m_befPosition;
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
            {
                m_fingerId = -1;
                m_endCallback?.Invoke(touch.Position, delta);
                return;
            }
            m_moveCallback?.Invoke(touch.Position, delta);
            m_befPosition = touch.Position;
        }
    }
}
