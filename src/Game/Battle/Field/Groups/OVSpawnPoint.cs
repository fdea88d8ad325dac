/// <summary>A place where spawners bring their units in.</summary>
public sealed class OVSpawnPoint : Component
{
    public Vector3 Position => Node.WorldPosition;
}
