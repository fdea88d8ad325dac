namespace OVMod.Engine.Rendering;

/// <summary>Beside a camera: what lies far behind the thing to look at goes soft.</summary>
public sealed class DepthOfField : Component
{
    /// <summary>Up to this distance all is sharp.</summary>
    public float Sharp { get; set; } = 8;

    /// <summary>From this distance on all is soft.</summary>
    public float Soft { get; set; } = 14;
}
