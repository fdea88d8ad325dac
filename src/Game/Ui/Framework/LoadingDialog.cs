namespace OVMod.UI;

/// <summary>Covers the change from one scene to the next.</summary>
public partial class LoadingDialog : Dialog
{
    /// <summary>The scene lies in the bundle's "/scenes", or without one in a bundle of its own name.</summary>
    public void SetTargetScene(string targetSceneName, string? bundleName) => NotBuilt.Yet();
}
