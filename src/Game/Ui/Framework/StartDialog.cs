namespace OVMod.UI;

/// <summary>The title screen: finds the servers and logs in when the player presses start.</summary>
public partial class StartDialog : Dialog
{
    /// <summary>Called once the player is in; the dialog then closes without its close callbacks.</summary>
    public void SetJoinToServerCallback(Action? callback) => NotBuilt.Yet();
}
