namespace OVMod.UI;

/// <summary>Keeps its widget over a place of the scene.</summary>
public partial class Floater : Component
{
    public Node? Anchor { get; set; }

    public Vector3 Offset { get; set; }
}
