using OVMod.Engine.Ui;

/// <summary>Turns its object with the mouse.</summary>
public sealed class OVMouseLook : Component
{
    public enum RotationAxes { MouseXAndY = 0, MouseX = 1, MouseY = 2 }

    public RotationAxes m_axes;
    public float m_sensitivityX = 15, m_sensitivityY = 15;

    /// <summary>The lowest and the highest pitch, in degrees from the horizon.</summary>
    public float m_minimumY = -60, m_maximumY = 60;

    private float m_rotationY;

    protected override void OnUpdate()
    {
        var turn = m_axes == RotationAxes.MouseY ? 0 : InputAxes.MouseX * m_sensitivityX;
        if (m_axes == RotationAxes.MouseX)
        {
            Node.Rotation *= Angles.FromEuler(0, turn, 0);
            return;
        }
        m_rotationY = Math.Clamp(m_rotationY + InputAxes.MouseY * m_sensitivityY, m_minimumY, m_maximumY);
        Node.Euler = new Vector3(-m_rotationY, Node.Euler.Y + turn, 0);
    }
}
