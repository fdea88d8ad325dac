using OVMod.Template;

namespace OVMod;

/// <summary>Sign-in and push messages.</summary>
public partial class FirebaseManager : SystemSingleton<FirebaseManager>
{
    /// <summary>Follows the player's choice about push messages.</summary>
    public void UpdateAllowNotification() => NotBuilt.Yet();
}
