namespace OVMod.Entity;

/// <summary>Marks a place at which a battleship can be hit.</summary>
public sealed class HitPoint : Component;
