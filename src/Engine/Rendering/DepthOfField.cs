namespace OVMod.Engine.Rendering;

/// <summary>On a camera's object: blurs what is far away.</summary>
public sealed class DepthOfField : Component
{
    /// <summary>Up to this distance all is sharp.</summary>
    public float Sharp { get; set; } = 8;

    /// <summary>From this distance on all is soft.</summary>
    public float Soft { get; set; } = 14;
}
