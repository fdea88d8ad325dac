namespace OVMod.Server.State;

/// <summary>The name under which a state class is saved. Existing saves contain it, so it must stay the same when the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class StoredAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
