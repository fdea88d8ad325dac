/// <summary>Moves its object forwards, and accelerates if it is set to.</summary>
public sealed class OVMovement : Component
{
    public float m_speed = 1;
    public float m_accSpeed;
    public float m_maxAccSpeed = 10;

    private Vector3 m_initPosition;

    protected override void OnCreate() => m_initPosition = Node.Position;

    protected override void OnLateUpdate()
    {
        Node.Position += Node.Forward * (m_speed * GameTime.Delta);
        if (m_accSpeed > 0 && m_speed < m_maxAccSpeed)
            m_speed = Math.Min(m_speed + m_accSpeed * GameTime.Delta, m_maxAccSpeed);
    }

    /// <summary>Puts the object back to where it started.</summary>
    public void Reset(bool enable = true)
    {
        Enabled = enable;
        Node.Position = m_initPosition;
    }
}
