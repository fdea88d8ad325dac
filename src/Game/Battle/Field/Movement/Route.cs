namespace OVMod.AI;

/// <summary>Points of a stage, walked in order.</summary>
public partial class Route : Component
{
    /// <summary>The current point; none on an empty route.</summary>
    public Node? StartPoint => NotBuilt.Yet<Node?>(null);
}
