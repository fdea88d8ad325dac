namespace OVMod.UI;

/// <summary>The base of every screen.</summary>
public partial class Dialog : Component
{
    /// <summary>Runs when the dialog has closed.</summary>
    public Action? OnCloseCallback;

    public virtual void Close() => NotBuilt.Yet();
}
