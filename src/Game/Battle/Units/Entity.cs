namespace OVMod.Entity;

/// <summary>Everything that takes part in a battle.</summary>
public abstract partial class Entity : Component
{
    /// <summary>Plays an effect of the system's bundle on the object.</summary>
    public void FXGenerate(string templateName) => NotBuilt.Yet();
}
