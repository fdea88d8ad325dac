using OVMod.Engine.Ui;

/// <summary>A free camera for looking round a scene: the keys move it, and the mouse turns it while the right button is held.</summary>
public sealed class FlyThroughCamera : Component
{
    /// <summary>Degrees for each unit of the mouse's axes, and metres a frame.</summary>
    public float m_lookSpeed = 1, m_moveSpeed = 1;

    private float m_rotationX, m_rotationY;

    protected override void OnUpdate()
    {
        if (Pointer.IsRightDown)
        {
            m_rotationX += InputAxes.MouseX * m_lookSpeed;
            m_rotationY = Math.Clamp(m_rotationY + InputAxes.MouseY * m_lookSpeed, -90, 90);
            Node.Rotation = Angles.FromEuler(-m_rotationY, m_rotationX, 0);
        }
        Node.WorldPosition += (Node.Forward * InputAxes.Vertical + Node.Right * InputAxes.Horizontal) * m_moveSpeed;
    }
}
