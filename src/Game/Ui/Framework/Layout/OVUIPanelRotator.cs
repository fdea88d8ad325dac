namespace OVMod;

/// <summary>Rotates its node on the screen by the yaw of a node in the scene.</summary>
public sealed class OVUIPanelRotator : Component
{
    private Node? m_rotateSource;
    private float m_rotationSpeed = 1;

    public void SetRotateSource(Node? source) => m_rotateSource = source;

    protected override void OnUpdate()
    {
        if (!m_rotateSource.Alive())
            return;
        var goal = Angles.FromEuler(0, 0, Angles.ToEuler(m_rotateSource.WorldRotation).Y);
        Node.Rotation = Quaternion.Normalize(Quaternion.Lerp(Node.Rotation, goal, Math.Min(1, GameTime.Delta * m_rotationSpeed)));
    }
}
