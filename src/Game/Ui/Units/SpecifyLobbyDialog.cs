using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The lobby of another player.</summary>
public partial class SpecifyLobbyDialog : OVHQOtherDefaultDialog
{
    public void SetPlayer(SpecifiedPlayer player) => OnReceivedPlayerInfo(player);
}
