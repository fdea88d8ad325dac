namespace OVMod.Engine;

/// <summary>The place of a component class in each phase of a frame; lower runs earlier, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
