namespace OVMod;

/// <summary>Rotates its node at a constant speed. <see cref="Reset"/> restores the rotation that it began with.</summary>
public sealed class OVRotation : Component
{
    /// <summary>Degrees a second about each axis, at speed 1.</summary>
    public Vector3 m_rotationAxis = Vector3.UnitY;

    /// <summary>If set, the node never rotates.</summary>
    public bool m_initRandom;
    public float m_rotationSpeed = 1;
    public bool m_isLocal = true;

    private Vector3 m_initRotation;

    public Vector3 Angle
    {
        get => m_isLocal ? Node.Euler : Angles.ToEuler(Node.WorldRotation);
        set
        {
            if (m_isLocal)
                Node.Euler = value;
            else
                Node.WorldRotation = Angles.FromEuler(value);
        }
    }

    public void Reset(bool enable = true)
    {
        Enabled = enable;
        Angle = m_initRotation;
    }

    public void ApplyCurRotation()
    {
        m_initRotation = Node.Euler;
        Reset();
    }

    protected override void OnCreate() => m_initRotation = Node.Euler;

    protected override void OnStart() => Enabled &= !m_initRandom;

    protected override void OnLateUpdate()
    {
        if (m_initRandom)
            return;
        // Uses quaternions, because adding up angles gets stuck when the pitch reaches 90 degrees.
        var step = Angles.FromEuler(m_rotationAxis * (m_rotationSpeed * GameTime.Delta));
        if (m_isLocal)
            Node.Rotation = Quaternion.Normalize(Node.Rotation * step);
        else
            Node.WorldRotation = Quaternion.Normalize(step * Node.WorldRotation);
    }
}
