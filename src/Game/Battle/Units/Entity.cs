namespace OVMod.Entity;

/// <summary>Everything that takes part in a battle.</summary>
public abstract partial class Entity : Component
{
    /// <summary>The radius that distances to this object leave out.</summary>
    public float m_collisionSize = 1;

    /// <summary>The numbers that battles tell their units apart by start anew.</summary>
    public static void ResetUniqueRefId() { }

    /// <summary>Plays an effect of the system's bundle on the object.</summary>
    public void FXGenerate(string templateName) => NotBuilt.Yet();

    public float CalculateDistanceToTarget(Entity target) =>
        Math.Max(0, Vector3.Distance(Node.WorldPosition, target.Node.WorldPosition) - target.m_collisionSize);
}
