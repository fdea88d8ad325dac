/// <summary>A place at which spawners create their units.</summary>
public sealed class OVSpawnPoint : Component
{
    public Vector3 Position => Node.WorldPosition;
}
