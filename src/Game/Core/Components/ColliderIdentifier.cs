namespace OVMod;

/// <summary>A number that scene logic gives to a collider.</summary>
public sealed class ColliderIdentifier : Component
{
    public int Id { get; set; }
}
