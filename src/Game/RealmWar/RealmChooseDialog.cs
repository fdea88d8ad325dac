namespace OVMod.UI.RvR;

/// <summary>Lets a player without a realm join one.</summary>
public partial class RealmChooseDialog : Dialog
{
    /// <summary>Called once the server has let the player in.</summary>
    public void SetChooseCallback(Action? callback) => NotBuilt.Yet();
}
