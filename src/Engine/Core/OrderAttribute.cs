namespace OVMod.Engine;

/// <summary>The order of a component class among the others in each phase of a tick: lower numbers run earlier, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
