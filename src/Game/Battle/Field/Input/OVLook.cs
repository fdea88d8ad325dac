/// <summary>Turns its object so that it looks away from the place where it started.</summary>
public sealed class OVLook : Component
{
    private Vector3 m_befPosition;

    protected override void OnStart() => m_befPosition = Node.WorldPosition;

    protected override void OnUpdate()
    {
        if (Node.WorldPosition != m_befPosition)
            Node.Rotation = Angles.Looking(Node.WorldPosition - m_befPosition, Vector3.UnitY);
    }
}
