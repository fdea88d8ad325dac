using OVMod.Data;

namespace OVMod.Scene;

/// <summary>A battle.</summary>
public abstract partial class Play : Scene
{
    /// <summary>The stage reserved for the next battle.</summary>
    public static Stage? Stage { get; set; }

    public static Stage? LastCompletedStage { get; set; }
}
